#include "hall/menu_news.h"

#include <algorithm>
#include <functional>
#include <set>

#include "base/clock.h"
#include "base/times.h"
#include "common/server_day.h"
#include "net/message_node.h"
#include "player/events.h"
#include "protocol/welfare.h"
#include "tables/module_rules.h"
#include "tables/system_ids.h"
#include "tables/table.h"

namespace {

constexpr double kGrace = 600;  // seconds after the end in which the last reward can still be taken

struct OnlineStage {
    int32_t mNumber = 0;
    int32_t mDelayTime = 0;  // seconds after the stage before

    static constexpr std::string_view kFile = "tables/gift/Config_OnlineRewards.csv";
    int32_t key() const { return mNumber; }
    bool valid() const { return mNumber > 0; }
    void read(const CsvRow& row) {
        mNumber = row.integer("SerialNum");
        mDelayTime = row.integer("OnlineTime");
    }
};

struct Question {
    int32_t system;
    void (*ask)();
};
template <Message M>
void ask() {
    JexSendMsgToS(M{});
}
constexpr Question kQuestions[] = {
    {SID_SCHD, ask<JexMsgRechargeGiftDataMsg>},
    {SID_SXLB, ask<JexMsgLimitGiftDataMsg>},
    {SID_ACT_7DAY, ask<JexMsgActSevenDayGiftMsg>},
    {G_ZSJL_SYS_ID, ask<JexMsgOnlineDataMsg>},
    {G_SLZX_SYS_ID, ask<JexMsgSLZXDataMsg>},
    {F_FULI_ID, ask<JexMsgActSignInDataMsg>},
    {ACT_KFQH_ID, [] { JexSendMsgToS(JexMsgActKFQHOpMsg{.mActID = ACT_KFQH_ID}); }},
};

struct Asked {
    int32_t day = 0;
    std::set<int32_t> systems;
};

/// A refusal leaves what was known before, with its clock.
template <class Reply>
void keep(QvMsgNode& world, std::optional<Reply> MenuNews::*place, double MenuNews::*since = nullptr) {
    world.on([=](const Reply& reply) {
        if (reply.mRet != 0) return;
        menu_news().*place = reply;
        if (since) menu_news().*since = game_clock().steady();
        events().raise(EVN_CITY_MENU);
    });
}

}  // namespace

MenuNews& menu_news() { return session().get<MenuNews>(); }

void hear_menu_news(QvMsgNode& world) {
    table_of<OnlineStage>().load();
    keep(world, &MenuNews::first_recharge);
    keep(world, &MenuNews::limited, &MenuNews::limited_at);
    keep(world, &MenuNews::ten_draws);
    keep(world, &MenuNews::online, &MenuNews::online_at);
    keep(world, &MenuNews::seven_days);
    keep(world, &MenuNews::hundred_draws);
}

void ask_menu_news() {
    auto& asked = session().get<Asked>();
    if (const int32_t today = get_server_day(); asked.day != today) asked = {today, {}};
    for (const Question& question : kQuestions) {
        if (get_modoule_openSt(question.system) && asked.systems.insert(question.system).second) question.ask();
    }
}

double get_limit_gift_left() {
    const MenuNews& news = menu_news();
    if (!news.limited) return -1;
    double soonest = -1;
    for (const LimitGift& gift : news.limited->mItemList) {
        const double left = news.limited_at + gift.mEndTime - game_clock().steady();
        if (gift.mID > 0 && gift.mState == 0 && left >= 0 && (soonest < 0 || left < soonest)) soonest = left;
    }
    return soonest;
}

std::optional<double> get_online_wait() {
    const MenuNews& news = menu_news();
    if (!news.online) return {};
    const bool over = news.online->mActEndTime > 0 && get_local_time() > news.online->mActEndTime + kGrace;
    if (over) return {};
    const double online = news.online->mOnlineTime + game_clock().steady() - news.online_at;
    double needed = 0;
    for (const OnlineStage& stage : table_of<OnlineStage>().rows()) {
        needed += stage.mDelayTime;
        if (std::ranges::find(news.online->mGotList, stage.mNumber) == news.online->mGotList.end()) {
            return std::max(needed - online, 0.0);
        }
    }
    return {};
}
