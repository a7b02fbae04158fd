#include "standin/desk.h"

#include <algorithm>
#include <ranges>

#include "protocol/building.h"
#include "protocol/celebration.h"
#include "protocol/friends.h"
#include "protocol/gift.h"
#include "protocol/good_gift.h"
#include "protocol/guild_life.h"
#include "protocol/hero.h"
#include "protocol/idle_reward.h"
#include "protocol/mail.h"
#include "protocol/mall.h"
#include "protocol/mine.h"
#include "protocol/opening_chest.h"
#include "protocol/opening_week.h"
#include "protocol/pass_card.h"
#include "protocol/patrol.h"
#include "protocol/point.h"
#include "protocol/recharge.h"
#include "protocol/small_activities.h"
#include "protocol/star_plan.h"
#include "protocol/statue.h"
#include "protocol/tarot.h"
#include "protocol/task.h"
#include "protocol/tower.h"
#include "protocol/turntable.h"
#include "protocol/week_card.h"
#include "protocol/welfare.h"
#include "standin/heroes.h"
#include "standin/instances/instances.h"
#include "standin/red_dots/red_dots.h"
#include "standin/server.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"
#include "tables/building_tech.h"
#include "tables/constant.h"
#include "tables/events/draws.h"
#include "tables/events/entries.h"
#include "tables/events/patrol.h"
#include "tables/gifts/daily_gift.h"
#include "tables/hero_grade.h"
#include "tables/instances/daily.h"
#include "tables/instances/ids.h"
#include "tables/item.h"
#include "tables/special_items.h"
#include "tables/task.h"
#include "tables/unit.h"

namespace {

constexpr size_t kLineUp = 5;
constexpr int32_t kOthersLag = 10;  // levels behind

/// Growth is paid with these, or a single one is enough for something; of one gift a step is due.
constexpr int32_t kUsedUp[] = {EQUIP_COIN_1, EQUIP_COIN_2, EQUIP_COIN_3, SUMMON_ITEM, ITEM_ACTCOIN1, 100011,
                               100012,       100013,       100014,       102003,      102100,        104009,
                               104010,       104011,       107000,       108007,      108008,        108011,
                               108012,       108013,       108014,       108023,      112001,        120004};

/// The player's client in the hours before. What can't be had is refused, so it just asks for everything.
class Morning {
public:
    explicit Morning(StandIn& servers) : servers_(servers) {}

    void take_gifts() const;
    void take_event_gifts() const;
    void go_round_town() const;
    void go_round_territory() const;

private:
    template <Message M>
    void ask(const M& request) const {
        servers_.answer({.id = M::kId, .body = encode(request)});
    }

    StandIn& servers_;
};

void Morning::take_gifts() const {
    ask(JexMsgActSignInGetMsg{});
    ask(JexMsgMCardRewardGetMsg{MONTH_CARD_PLAIN});
    ask(JexMsgActKFQHOpMsg{ACT_KFQH_ID, OPT_TAKE});
    for (int32_t level = 1; level <= servers_.account.level; ++level) {
        ask(JexMsgLevelGiftGetMsg{level});
        ask(JexMsgVipGetRewMsg{level});
        ask(JexMsgPassCardGetRewMsg{level});
        ask(JexMsgKFKHGetMsg{level});
    }
    for (const GiftCsvDailyRed& pack : table_of<GiftCsvDailyRed>().rows())
        ask(JexMsgGiftMallBuyMsg{static_cast<GiftPage>(pack.mType), pack.mID});
}

void Morning::take_event_gifts() const {
    for (int32_t day = 0; day <= 7; ++day) {
        ask(JexMsgLCHLGetMsg{day});
        ask(JexMsgActSevenDayGiftGetMsg{day});
        ask(JexMsgActGoodGiftGetMsg{day});
        ask(CSLumGiveGiftGet{day});
        for (const WeekCardType card : {WEEK_CRD_T1, WEEK_CRD_T2, WEEK_CRD_T3}) {
            ask(JexMsgActZKGetMsg{{card, day, WEEK_CARD_FREE}});
            ask(CSLumZKGet{{card, day, WEEK_CARD_FREE}});
        }
    }
    for (const auto& task : table_of<ActCsvSthOfferReward>().rows()) ask(JexMsgActSthRewardGetMsg{task.mTaskID});
    for (const auto& task : table_of<ActCsvHeroHelp>().rows()) ask(JexMsgActHeroHelpTaskGetMsg{task.mID});
    for (const auto& task : table_of<ActCsvTarotTask>().rows()) ask(JexMsgActTarotTaskMsg{{task.mTaskID}});
    for (const auto& tier : table_of<ActCsvXunShiTH>().rows()) ask(JexMsgActXunShiTHGetMsg{tier.mID});
    if (const ActCsvTreasureGift* box = get_free_treasure_box())
        ask(JexMsgActTurntableBuyMsg{ACT_YJTH_ID, box->mGiftID});
    for (const auto& task : table_of<QvCaiPlanCFG>().rows()) ask(CSPlanCaiPz{1, task.mPlans, {task.mMisID}});
    for (const auto& box : table_of<CaiPlanBox>().rows()) ask(CSPCaiJfPz{1, {box.mNeeded}});
    for (const auto& tier : table_of<SpendTier>().rows()) ask(CSPickUsePrz{RNK_TYPE_USE1, {tier.mNeeded}});
}

void Morning::go_round_town() const {
    ask(JexMsgCashCowMsg{OPT_TAKE});
    ask(FastMsgCSUseReq{});
    ask(JexMsgUnOPTExSend{.mBody = GuildDaily{}});
    ask(JexMsgMailGetSend{});
    ask(JxOneKeyFriendsShipMsg{});
    ask(JexMineCoinGet{});
    ask(CSShxPick{});
    ask(JexMsgHeroDrawingsGet{});
    for (const JXUnitDT* hero : get_unit_kind_data(OBJT_HERO)) {
        for (const REWARD_TYPE what : {HERO_UNLOCK, HEAD_CLIKED}) ask(JexMsgSendGetRequest{what, hero->mUnitID});
    }
    for (const PointCsv* reward : get_point_data_with_kind(PKIND_T)) ask(JexAwardSend{PKIND_T, {reward->mRewardID}});
    for (const JXBldTchCsv& talent : table_of<JXBldTchCsv>().rows()) ask(JexTalentUpMsg{talent.mBldID, talent.mTechID});
    for (const TaskCsvMain& task : table_of<TaskCsvMain>().rows())
        ask(JexMsgTaskRewardGetMsg{TASK_MAIN_TYPE, {task.mMainID}});
    for (const commonTask& task : table_of<commonTask>().rows()) {
        if (task.mTaskKind != TASK_DAILY_TYPE)
            ask(JexMsgTaskRewardGetMsg{static_cast<TaskKind>(task.mTaskKind), {task.mTaskID}});
    }
}

void Morning::go_round_territory() const {
    Instances& all = servers_.account.of<Instances>();
    for (auto& [kind, tower] : all.towers) {
        ask(JexGetTowerRewardMsg{kind, TOWER_DAILY});
        for (int32_t floor = 1; floor <= tower.floor; ++floor) ask(JexGetTowerRewardMsg{kind, TOWER_EXTRA, {floor}});
    }
    for (const DailyCsvTrial& stage : table_of<DailyCsvTrial>().rows()) {
        Instances::Trial& trial = all.trials[stage.mTrialType];
        if (stage.mUnlockLv <= servers_.account.main_stage) trial.stage = std::max(trial.stage, stage.mTrialNum);
        trial.sweeps = get_const_whole(TRIAL_FREE);
    }
}

/// The weaker ones have gone into the better ones, and nobody has a free place for what is left in the bags.
void look_after_heroes(StandIn& servers) {
    constexpr int32_t kPlainGear = 500010, kSlotStep = 1000;
    Account& account = servers.account;
    std::vector<int64_t> used;
    for (const HeroBagRecord& hero : account.heroes | std::views::drop(kLineUp)) {
        if (hero.mColor <= HGID_6) used.push_back(hero.mLogicId);
    }
    use_up(servers, used);
    for (HeroBagRecord& hero : account.heroes) {
        if (hero.mColor == HGID_8) hero.mColor = HGID_9;  // so they have risen
        for (int32_t place = 0; place < 4; ++place) {
            int32_t& worn = worn_by(hero, ETYPE_COMMON, place).mCfgID;
            if (worn == 0) worn = kPlainGear + (place + 1) * kSlotStep;
        }
    }
    for (HeroBagRecord& hero : account.heroes | std::views::drop(kLineUp))
        hero.mHeroLv = std::max(hero.mHeroLv - kOthersLag, 1);
    std::erase_if(account.items, [](const auto& held) {
        const JXItemCsv* row = get_item_of(held.first);
        return row && row->is_equip_item();
    });
    std::erase_if(account.artifacts, [](const NetArtifact& artifact) { return artifact.mHeroId == 0; });
    account.relics.clear();
}

}  // namespace

void settle_down(StandIn& servers) {
    look_after_heroes(servers);
    const Morning morning(servers);
    morning.go_round_town();
    morning.go_round_territory();
    morning.take_gifts();
    morning.take_event_gifts();

    Account& account = servers.account;
    account.of<RedNews>().systems.clear();
    for (auto& [item, count] : account.items) {
        const JXItemCsv* row = get_item_of(item);
        if (row && row->mItemPos > 0) count = std::min<int64_t>(count, 2 + item * 5 % 9);
    }
    for (const int32_t item : kUsedUp) account.items.erase(item);
}
