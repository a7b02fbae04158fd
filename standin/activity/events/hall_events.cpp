// The colour-star plan, and what is counted for a week. Both begin anew every Monday.

#include <algorithm>

#include "protocol/small_activities.h"
#include "protocol/star_plan.h"
#include "protocol/tavern.h"
#include "standin/activity/event_tasks.h"
#include "standin/activity/events/events.h"
#include "standin/resets.h"
#include "tables/events/entries.h"
#include "tables/item_kinds.h"

namespace {

constexpr int32_t kPlanType = 1, kPointsAMission = 10;

/// Rewards for reaching so much of something.
template <class Row>
struct Ladder {
    std::set<int32_t> taken;

    std::map<int32_t, int32_t> states(int32_t kind, int64_t reached) const {
        std::map<int32_t, int32_t> all;
        for (const Row* row : table_of<Row>().group(kind)) {
            const RewardState open = reached >= row->mNeeded ? REWARD_READY : REWARD_NOT_YET;
            all[row->mNeeded] = taken.contains(row->mNeeded) ? REWARD_TAKEN : open;
        }
        return all;
    }

    Refusal take(StandIn& servers, int32_t kind, int64_t reached, const std::vector<int32_t>& steps, int32_t way) {
        for (const int32_t step : steps) {
            const Row* row = table_of<Row>().find(joined_key(kind, step));
            if (!row || reached < step) return NOT_REACHED;
            if (!taken.insert(step).second) return ALREADY_TAKEN;
            give(servers, row->mReward, way);
        }
        return GRANTED;
    }
};

struct PlanWeek {
    EventTasks missions;
    Ladder<CaiPlanBox> boxes;

    void begin() {
        *this = {};
        for (const QvCaiPlanCFG& row : table_of<QvCaiPlanCFG>().rows())
            missions.add({row.mMisID, row.mMisTy, static_cast<int64_t>(row.mParas)});
    }
    int32_t points() const {
        const std::vector<TaskProgress> all = missions.all();
        const auto open = std::ranges::count(all, REWARD_NOT_YET, &TaskProgress::mState);
        return static_cast<int32_t>(std::ssize(all) - open) * kPointsAMission;
    }
};

Refusal pay_missions(StandIn& servers, PlanWeek& plan, const std::vector<int32_t>& missions) {
    for (const int32_t mission : missions) {
        if (const Refusal why = plan.missions.claim(mission)) return why;
        give(servers, get_cai_mission(mission)->mPrzes, GETWAY_PLANSTAR);
    }
    return GRANTED;
}

void answer_star_plan(StandIn& servers) {
    PlanWeek& plan = servers.account.of<PlanWeek>();
    servers.for_newcomer([&] { plan.begin(); });
    servers.for_veteran([&] {
        plan.begin();
        for (const QvCaiPlanCFG& row : table_of<QvCaiPlanCFG>().rows()) {
            if (row.mMisLv == 1) plan.missions.raise_to(row.mMisTy, static_cast<int64_t>(row.mParas));
        }
    });
    on_new_week(servers, [&] { plan.begin(); });
    on_deed(servers, [&](const Done& done) {
        for (const TaskProgress& moved : plan.missions.count(done)) {
            if (moved.mState == REWARD_READY)
                servers.push(SCPCaiNTF{kPlanType, get_cai_mission(moved.mID)->mPlans, plan.points(), moved});
        }
    });

    servers.on([&](const CSPCAllSQ&) { return SCPCAllSQ{0, weekly_reset_in(), plan.missions.all(), 1}; });
    servers.on([&](const CSPlanCaiSQ& ask) {
        SCPlanCaiSQ group{0, ask.mPlanType, ask.mPlanId, plan.missions.all()};
        std::erase_if(group.mMissions,
                      [&](const TaskProgress& mission) { return get_cai_mission(mission.mID)->mPlans != ask.mPlanId; });
        return group;
    });
    servers.on([&](const CSPlanCaiJF&) {
        return SCPlanCaiJF{0, {{kPlanType, plan.points(), plan.boxes.states(kPlanType, plan.points())}}};
    });
    servers.on([&](const CSPlanCaiPz& ask) {
        return SCPlanCaiPz{pay_missions(servers, plan, ask.mTskAry), ask.mPlanType, ask.mPlanId, ask.mTskAry};
    });
    servers.on([&](const CSPCaiJfPz& ask) {
        const Refusal why = plan.boxes.take(servers, ask.mPlanType, plan.points(), ask.mPntAry, GETWAY_PLANSTAR);
        return SCPCaiJfPz{why, ask.mPlanType, ask.mPntAry};
    });
}

struct SpendWeek {
    int32_t line = RNK_TYPE_USE1;
    int64_t spent = 0;
    Ladder<SpendTier> tiers;

    bool counts(const Done& done) const {
        switch (line) {
            case RNK_TYPE_USE1: return done.deed == Deed::ItemSpent && done.what == ITM_MY_GEMS;
            case RNK_TYPE_USE2: return done.deed == Deed::Draw && done.what == PUB_CHERI;
            default: return done.deed == Deed::WishDraw;
        }
    }
};

void answer_spending(StandIn& servers) {
    SpendWeek& week = servers.account.of<SpendWeek>();
    servers.for_veteran([&] { week.spent = 1'800; });
    on_new_week(servers, [&] { week = {.line = week.line % RNK_TYPE_USE3 + 1}; });
    on_deed(servers, [&](const Done& done) {
        if (week.counts(done)) week.spent += done.times;
    });
    servers.on([&](const CSRnkUseGET&) {
        const auto monday = static_cast<int32_t>(now_seconds() + weekly_reset_in() - 7 * 86'400);
        return SCRnkUseGET{0, {week.line, monday, week.tiers.states(week.line, week.spent)}};
    });
    servers.on([&](const CSPickUsePrz& ask) {
        const Refusal why = ask.mRnkId != week.line
                                ? NOT_REACHED
                                : week.tiers.take(servers, week.line, week.spent, ask.mCosts, GETWAY_RANK_NEW_GIFT);
        return SCPickUsePrz{why, ask.mRnkId, ask.mCosts};
    });
}

}  // namespace

void answer_hall_events(StandIn& servers) {
    answer_star_plan(servers);
    answer_spending(servers);
}
