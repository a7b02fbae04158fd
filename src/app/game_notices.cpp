#include "app/game_notices.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "base/owner.h"
#include "base/times.h"
#include "player/popups.h"

namespace {

constexpr int32_t NOT_UI_MSGBOX = 1;   // the one form that this client shows
constexpr double kUsualDistance = 60;  // seconds

struct QvItmNotice {
    NetNotice notice;
    double mInter = kUsualDistance;  // from showing to showing
    double mNextTM = 0;              // when it is due
};

struct Notices {
    std::map<int32_t, QvItmNotice> items;  // by id
};

QvItmNotice schedule(const NetNotice& notice) {
    const double window = static_cast<double>(notice.mEndTime) - notice.mBeginTM;
    const double distance = notice.mPlayNum > 0 ? std::max(window / notice.mPlayNum, 1.0) : kUsualDistance;
    return {notice, distance, static_cast<double>(notice.mBeginTM)};
}

bool show(const NetNotice& notice) {
    if (notice.mNotUI != NOT_UI_MSGBOX) return false;
    popups().openTipBox({.title = notice.mTitle, .text = notice.mMsgMY, .buttons = {{}}});
    return true;
}

}  // namespace

void add_notice_items(const JxMsgNoticeSC& news) {
    auto& items = session().get<Notices>().items;
    for (const NetNotice& notice : news.mNotices) {
        const auto held = items.find(notice.mNotId);
        if (notice.mState == 0 || get_local_time() >= notice.mEndTime) {
            items.erase(notice.mNotId);
        } else if (held == items.end() || held->second.notice != notice) {  // the client asks after every break
            items[notice.mNotId] = schedule(notice);
        }
    }
}

bool is_notice_due() {
    const auto now = static_cast<double>(get_local_time());
    return std::ranges::any_of(session().get<Notices>().items,
                               [now](const auto& item) { return item.second.mNextTM <= now; });
}

void upadte_all_notice_items() {
    const auto now = static_cast<double>(get_local_time());
    auto& items = session().get<Notices>().items;
    std::erase_if(items, [&](const auto& item) { return now >= item.second.notice.mEndTime; });
    for (auto& [id, item] : items) {
        if (item.mNextTM > now) continue;
        const double missed = std::floor((now - item.mNextTM) / item.mInter);  // one box stands for all of them
        item.mNextTM += (missed + 1) * item.mInter;
        if (show(item.notice)) return;  // another one would take its place
    }
}
