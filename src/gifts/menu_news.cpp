#include "gifts/menu_news.h"

#include <algorithm>

#include "base/clock.h"
#include "base/times.h"
#include "net/message_node.h"
#include "protocol/welfare.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"
#include "tables/module_rules.h"

namespace {

constexpr double kGrace = 600;  // seconds after the end in which the last reward can still be taken

/// A refusal leaves what was known before, with its clock.
template <class Reply>
void keep(QvMsgNode& world, int32_t system, std::optional<Reply> MenuNews::*place, double MenuNews::*since = nullptr) {
    world.on([=](const Reply& reply) {
        if (reply.mRet == 0) {
            menu_news().*place = reply;
            if (since) menu_news().*since = game_clock().steady();
        }
        update_left_menu_gift(system);
    });
}

/// Below 0 once it has ended or is bought.
double seconds_left(const LimitGift& gift) {
    if (gift.mID <= 0 || gift.mEndTime <= 0 || gift.mState != 0) return -1;
    return menu_news().limited_at + gift.mEndTime - game_clock().steady();
}

/// The expiry of the online rewards for which the last claim has been tried: the server's end time, or 0 for none.
struct OnlineExpiry {
    std::optional<int32_t> tried;
};

}  // namespace

MenuNews& menu_news() { return session().get<MenuNews>(); }

void hear_menu_news(QvMsgNode& world) {
    keep(world, SID_SCHD, &MenuNews::first_recharge);
    keep(world, SID_SXLB, &MenuNews::limited, &MenuNews::limited_at);
    keep(world, G_SLZX_SYS_ID, &MenuNews::ten_draws);
    keep(world, G_ZSJL_SYS_ID, &MenuNews::online, &MenuNews::online_at);
    keep(world, SID_ACT_7DAY, &MenuNews::seven_days);
    keep(world, ACT_KFQH_ID, &MenuNews::hundred_draws);
    world.on([](const JexMsgOnlineGetMsgAck& taken) {
        if (taken.mRet == 0) ask_menu_news(G_ZSJL_SYS_ID);
    });
}

void ask_menu_news(int32_t system) {
    switch (system) {
        case SID_SCHD: JexSendMsgToS(JexMsgRechargeGiftDataMsg{}); break;
        case G_MRCZ_SYS_ID: JexSendMsgToS(JexMsgDailyRechargeDataMsg{RECH_TYPE_DAILY}); break;
        case SID_SXLB: JexSendMsgToS(JexMsgLimitGiftDataMsg{}); break;
        case G_SLZX_SYS_ID: JexSendMsgToS(JexMsgSLZXDataMsg{}); break;
        case G_ZSJL_SYS_ID: JexSendMsgToS(JexMsgOnlineDataMsg{}); break;
        case SID_ACT_7DAY: JexSendMsgToS(JexMsgActSevenDayGiftMsg{}); break;
        case F_FULI_ID: JexSendMsgToS(JexMsgActSignInDataMsg{}); break;
        case ACT_KFQH_ID: JexSendMsgToS(JexMsgActKFQHOpMsg{.mActID = ACT_KFQH_ID}); break;
        default: break;
    }
}

std::vector<RunningGift> get_limit_gifts() {
    std::vector<RunningGift> gifts;
    if (!menu_news().limited) return gifts;
    for (const LimitGift& gift : menu_news().limited->mItemList) {
        if (const double left = seconds_left(gift); left >= 0) gifts.push_back({left, gift.mID});
    }
    std::ranges::sort(gifts);
    return gifts;
}

double get_limit_gift_left() {
    const auto gifts = get_limit_gifts();
    return gifts.empty() ? -1 : gifts.front().left;
}

void close_limit_gift(int32_t id) {
    if (!menu_news().limited) return;
    for (LimitGift& gift : menu_news().limited->mItemList) gift.mState |= gift.mID == id;
    update_left_menu_gift(SID_SXLB);
}

bool see_limit_gifts() {
    MenuNews& news = menu_news();
    if (!news.limited) return false;
    const size_t seen = news.seen_gifts.size();
    for (const LimitGift& gift : news.limited->mItemList) {
        if (seconds_left(gift) >= 0) news.seen_gifts.insert(gift.mID);
    }
    return news.seen_gifts.size() > seen;
}

/// A second less than the server counts: it must never find the player too early.
double get_seconds_online() {
    const MenuNews& news = menu_news();
    return news.online ? news.online->mOnlineTime - 1 + game_clock().steady() - news.online_at : 0;
}

bool checkOnlineGiftGetState(size_t step) {
    return menu_news().online && std::ranges::count(menu_news().online->mGotList, static_cast<int32_t>(step)) > 0;
}

double get_online_wait() {
    if (!menu_news().online) return 0;
    size_t step = 1;
    while (step < cfg_gift_online().size() && checkOnlineGiftGetState(step)) ++step;
    return std::max(get_online_step_time(step) - get_seconds_online(), 0.0);
}

bool is_online_gift_ready() {
    if (!menu_news().online) return false;
    for (size_t step = count_online_steps(get_seconds_online()); step >= 1; --step) {
        if (!checkOnlineGiftGetState(step)) return true;
    }
    return false;
}

double getOnlineGiftActTime() {
    const auto& online = menu_news().online;
    if (!online) return 0;
    if (online->mActEndTime > 0) return static_cast<double>(online->mActEndTime - get_local_time()) + kGrace;
    return get_online_step_time(cfg_gift_online().size()) + kGrace - get_seconds_online();
}

bool is_last_online_gift_taken() { return checkOnlineGiftGetState(cfg_gift_online().size()); }

void take_last_online_gifts() {
    const int32_t expiry = menu_news().online->mActEndTime;
    if (std::exchange(session().get<OnlineExpiry>().tried, expiry) != expiry) JexSendMsgToS(JexMsgOnlineGetMsg{1});
}

bool getActOpenState() { return std::ranges::any_of(kActivityKinds, is_open_and_not_closed); }
