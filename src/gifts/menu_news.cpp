#include "gifts/menu_news.h"

#include <algorithm>

#include "base/clock.h"
#include "base/times.h"
#include "net/message_node.h"
#include "protocol/good_gift.h"
#include "protocol/welfare.h"
#include "tables/module_rules.h"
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

/// A second less than the server counts: it must never find the player too early.
double seconds_online() { return menu_news().online->mOnlineTime - 1 + game_clock().steady() - menu_news().online_at; }

bool is_taken(int32_t stage) {
    const auto& taken = menu_news().online->mGotList;
    return std::ranges::find(taken, stage) != taken.end();
}

}  // namespace

MenuNews& menu_news() { return session().get<MenuNews>(); }

void hear_menu_news(QvMsgNode& world) {
    table_of<OnlineStage>().load();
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
        case ACT_HLXZ_ID: JexSendMsgToS(JexMsgActGoodGiftDataMsg{}); break;
        case ACT_KFQH_ID: JexSendMsgToS(JexMsgActKFQHOpMsg{.mActID = ACT_KFQH_ID}); break;
        default: break;
    }
}

double get_limit_gift_left() {
    if (!menu_news().limited) return -1;
    double soonest = -1;
    for (const LimitGift& gift : menu_news().limited->mItemList) {
        const double left = seconds_left(gift);
        if (left >= 0 && (soonest < 0 || left < soonest)) soonest = left;
    }
    return soonest;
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

double get_online_wait() {
    if (!menu_news().online) return 0;
    double needed = 0;
    for (const OnlineStage& stage : table_of<OnlineStage>().rows()) {
        needed += stage.mDelayTime;
        if (!is_taken(stage.mNumber)) break;
    }
    return std::max(needed - seconds_online(), 0.0);
}

double getOnlineGiftActTime() {
    const auto& online = menu_news().online;
    if (!online) return 0;
    if (online->mActEndTime > 0) return static_cast<double>(online->mActEndTime - get_local_time()) + kGrace;
    double all = 0;
    for (const OnlineStage& stage : table_of<OnlineStage>().rows()) all += stage.mDelayTime;
    return all + kGrace - seconds_online();
}

bool is_last_online_gift_taken() {
    return menu_news().online && is_taken(static_cast<int32_t>(table_of<OnlineStage>().rows().size()));
}

void take_last_online_gifts() { JexSendMsgToS(JexMsgOnlineGetMsg{1}); }

bool getActOpenState() { return std::ranges::any_of(kActivityKinds, is_open_and_not_closed); }
