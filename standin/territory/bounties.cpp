// The bounty board: what it offers, who is sent, and what they bring back.

#include "tables/territory/bounties.h"

#include <algorithm>

#include "base/random.h"
#include "protocol/item_get_way.h"
#include "standin/activity/membership.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/double_reward/double_reward.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/territory/land.h"
#include "tables/constant.h"
#include "tables/double_reward/ids.h"
#include "tables/territory/cities.h"
#include "tables/territory/ids.h"
#include "tables/territory/prerogative.h"
#include "tables/territory/sites.h"
#include "tables/unit.h"

namespace {

using Bounty = BountyBoard::Bounty;

int32_t warrants_of(const Account& account) {
    return static_cast<int32_t>(count_held(account, get_const_whole(DO_TASK_CONST_ID)));
}

int32_t free_refreshes(const Account& account) {
    const auto a_day =
        static_cast<int32_t>(privilege_of(account, PRIVILEGE_FREE_BOUNTIES)) + (is_member(account) ? 2 : 0);
    return std::max(0, 1 + a_day - account.of<BountyBoard>().refreshes_today);
}

const JXRwdTaskCsv& row_of_bounty(const Bounty& bounty) { return *get_cfg_rwd_task_data(bounty.task.mRewardID); }

int64_t time_left(const Bounty& bounty) {
    return bounty.task.mTaskTime + row_of_bounty(bounty).seconds() - now_seconds();
}

Bounty* find_bounty(Account& account, int64_t id, BountyState state) {
    for (Bounty& bounty : account.of<BountyBoard>().bounties) {
        if (bounty.task.mLogicID == id && bounty.task.mIsTaskEnd == state) return &bounty;
    }
    return nullptr;
}

/// In place of those that nobody has taken on.
void post_bounties(Account& account) {
    const auto castles = std::ranges::count_if(account.of<Land>().cities, [](const auto& city) {
        const auto* site = get_territory_data(city.first);
        const auto* kind = site ? get_cfg_city_data(site->mTerrConfigId) : nullptr;
        return kind && kind->mCityType == CITY_TYPE_CASTLE;
    });
    const JXRwdLvCsv* level = get_rwd_lv_cfg(get_rwd_lv(static_cast<int32_t>(castles)));
    std::vector<int32_t> choice;
    for (const JXRwdTaskCsv& task : table_of<JXRwdTaskCsv>().rows()) {
        if (level && std::ranges::count(level->mRwdTaskTable, task.mRwdTaskColor) > 0)
            choice.push_back(task.mRwdTaskID);
    }
    std::vector<Bounty>& bounties = account.of<BountyBoard>().bounties;
    std::erase_if(bounties, [](const Bounty& bounty) { return bounty.task.mIsTaskEnd == BOUNTY_OFFERED; });
    Random dice(static_cast<uint64_t>(account.next_id));
    auto wanted = get_const_value(CIDEnum::acceptRwdCountMax) + privilege_of(account, PRIVILEGE_MORE_BOUNTIES);
    for (; wanted > 0 && !choice.empty() && std::ssize(bounties) < get_const_value(LAND_TASK_MAX_NUM); --wanted) {
        const auto drawn = choice.begin() + dice.between(0, std::ssize(choice) - 1);
        bounties.push_back({{account.next_id++, *drawn}});
        choice.erase(drawn);
    }
}

void set_away(StandIn& servers, const Bounty& bounty, bool away) {
    for (const int64_t id : bounty.party) {
        HeroBagRecord* hero = find_hero(servers.account, id);
        if (!hero) continue;
        hero->mTerrtask = away;
        tell_hero_change(servers, id, away ? HERO_PRO_TERRTASK : HERO_PRO_CLEAR_TERRTASKID, HeroBusy{away});
    }
}

/// Whether any has just been done.
bool look_at_clock(Account& account) {
    bool any = false;
    for (Bounty& bounty : account.of<BountyBoard>().bounties) {
        if (bounty.task.mIsTaskEnd == BOUNTY_RUNS && time_left(bounty) <= 0)
            bounty.task.mIsTaskEnd = BOUNTY_DONE, any = true;
    }
    return any;
}

JxGetTotalTaskMsgAck whole_board(Account& account) {
    look_at_clock(account);
    JxGetTotalTaskMsgAck board{warrants_of(account), free_refreshes(account), {}, 1};
    for (const Bounty& bounty : account.of<BountyBoard>().bounties) board.mTaskList.push_back(bounty.task);
    return board;
}

/// Each gives the reply's body, or changes nothing and says why.
struct BountyOrder {
    StandIn& servers;
    JxOptTaskMsgAck& reply;

    Refusal operator()(std::monostate) const { return REFUSED; }

    Refusal operator()(const BountyFresh&) const {
        ItemCount gems = get_const_price(CIDEnum::rwdRefreshDiaNum);
        if (reward_factor(ACT_DOUBLE_ID2) > 1) gems.mCount = (gems.mCount + 1) / 2;
        if (free_refreshes(servers.account) == 0 && !pay(servers, {get_const_price(CIDEnum::rwdRefreshDiaNum2)})) {
            if (const Refusal why = take_price(servers, {gems}, GETWAY_TERR_RWDTASK)) return why;
        }
        ++servers.account.of<BountyBoard>().refreshes_today;
        post_bounties(servers.account);
        reply.mOptResp = BountyFresh{};
        return GRANTED;
    }

    Refusal operator()(const BountyDispatch& order) const {
        Bounty* bounty = find_bounty(servers.account, order.mLogicID, BOUNTY_OFFERED);
        std::vector<BountyHero> party;
        for (const int64_t id : std::set(order.pList.begin(), order.pList.end())) {
            const HeroBagRecord* hero = find_hero(servers.account, id);
            if (!hero || hero->mTerrtask > 0) return REFUSED;
            party.push_back({get_unit_data(hero->mHeroId)->get_unit_race(), hero->mColor});
        }
        if (!bounty || !row_of_bounty(*bounty).is_met_by(party)) return NOT_REACHED;
        if (const Refusal why = take_price(servers, {get_const_price(DO_TASK_CONST_ID)}, GETWAY_TERR_RWDTASK))
            return why;
        bounty->party = order.pList;
        bounty->task.mIsTaskEnd = BOUNTY_RUNS;
        bounty->task.mTaskTime = static_cast<int32_t>(now_seconds());
        set_away(servers, *bounty, true);
        did(servers, Deed::BountySent);
        reply.mOptResp = BountyDispatched{warrants_of(servers.account), bounty->task};
        return GRANTED;
    }

    Refusal operator()(const BountySpeedUp& order) const {
        Bounty* bounty = find_bounty(servers.account, order.mLogicID, BOUNTY_RUNS);
        if (!bounty) return REFUSED;
        const ItemCount price{get_const_whole(SPEED_TASK_CONST), get_speed_up_price(time_left(*bounty))};
        if (const Refusal why = take_price(servers, {price}, GETWAY_TERR_RWDTASK)) return why;
        bounty->task.mIsTaskEnd = BOUNTY_DONE;
        reply.mOptResp = BountySpedUp{bounty->task};
        return GRANTED;
    }

    Refusal operator()(const BountyTake& order) const {
        BountyTaken taken;
        std::vector<ItemCount> rewards;
        for (const int64_t id : order.pList) {
            Bounty* bounty = find_bounty(servers.account, id, BOUNTY_DONE);
            if (!bounty) continue;
            bounty->task.mIsTaskEnd = BOUNTY_TAKEN;
            taken.mTasks.push_back(bounty->task);
            const JXRwdTaskCsv& row = row_of_bounty(*bounty);
            rewards.push_back({row.mRewardID, int64_t{row.mRewardNum} * reward_factor(ACT_DOUBLE_ID2)});
            set_away(servers, *bounty, false);
        }
        if (rewards.empty()) return NOT_REACHED;
        std::erase_if(servers.account.of<BountyBoard>().bounties,
                      [](const Bounty& bounty) { return bounty.task.mIsTaskEnd == BOUNTY_TAKEN; });
        give(servers, rewards, GETWAY_TERR_RWDTASK);
        servers.account.of<Peerage>().bounties_done += static_cast<int32_t>(rewards.size());
        did(servers, Deed::BountyDone, std::ssize(rewards));
        reply.mOptResp = taken;
        return GRANTED;
    }
};

}  // namespace

void answer_bounties(StandIn& servers) {
    Account& account = servers.account;
    servers.for_newcomer([&] { post_bounties(account); });
    servers.for_veteran([&] {
        account.items[get_const_whole(DO_TASK_CONST_ID)] = 12'600;
        const auto now = static_cast<int32_t>(now_seconds());
        account.of<BountyBoard>().bounties = {{{account.next_id++, 303, now - 5 * 3600, BOUNTY_DONE}},
                                              {{account.next_id++, 401, now - 3600, BOUNTY_RUNS}}};
        post_bounties(account);
    });
    on_new_day(servers, [&] {
        account.of<BountyBoard>().refreshes_today = 0;
        post_bounties(account);
    });
    on_tick(servers, [&] {
        if (look_at_clock(account)) servers.push(whole_board(account));
    });
    servers.on([&](const JxGetTotalTaskMsg&) { return whole_board(account); });
    servers.on([&](const JxOptTaskMsg& ask) {
        look_at_clock(account);
        JxOptTaskMsgAck reply{.mOpt = ask.mOpt};
        reply.mRet = std::visit(BountyOrder{servers, reply}, ask.mOptPara);
        servers.push(reply);
        if (reply.mRet == GRANTED && ask.mOpt == BOUNTY_FRESH) servers.push(whole_board(account));
    });
}
