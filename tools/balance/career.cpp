#include "career.h"

#include <algorithm>

#include "protocol/battle.h"
#include "protocol/building.h"
#include "protocol/hero_change.h"
#include "protocol/idle_reward.h"
#include "protocol/journey.h"
#include "protocol/task.h"
#include "protocol/tavern.h"
#include "protocol/training.h"
#include "standin/resets.h"
#include "tables/battle_config.h"
#include "tables/building.h"
#include "tables/castle.h"
#include "tables/unit.h"

namespace {

constexpr int32_t kByThemselves = 10;         // the stage from which heroes use their skills without a touch
constexpr int kSitting = 20, kSeconds = 120;  // fights without a break, and how long each takes with all around it
constexpr int kAway = 10 * 3'600;
constexpr double kGlance = 0.7, kCalmGlance = 2.5;         // seconds of a fight from one look at it to the next
constexpr size_t kPlaces[MAX_GUARD] = {2, 3, 4, 1, 5, 6};  // on the wall, in the order in which he fills them

std::vector<int32_t> ready(const std::vector<TaskItem>& tasks) {
    std::vector<int32_t> ids;
    for (const TaskItem& task : tasks) {
        if (task.mStatus == REWARD_READY) ids.push_back(task.mId);
    }
    return ids;
}

}  // namespace

Career::Career(uint64_t seed, Habit habit) : habit_(habit), random_(seed) {
    account_.make_newcomer();
    servers_.open_account();
    account_.formations.clear();  // he has his own
}

template <Message Reply, Message Request>
Reply Career::ask(const Request& request) {
    Reply reply;
    for (const Packet& packet : servers_.answer({.id = Request::kId, .body = encode(request)})) {
        if (packet.id == Reply::kId) decode(packet.body, reply);
    }
    return reply;
}

Career::Fight Career::fight() {
    pass_time(servers_, fights_ % kSitting == kSitting - 1 ? kAway : kSeconds);
    if (fights_++ > 0) {
        take_rewards();
        follow_guide();
        if (habit_.curious) draw_all();
        for (int i = 0; i < habit_.raises; ++i) raise_something();
    }

    const int32_t stage = account_.main_stage + 1;
    const BattleTeam team = line_up();
    Battle battle;
    battle.setup.seed = random_.next();
    const bool in_time = habit_.casts == Habit::in_time;
    const bool by_hand = habit_.casts == Habit::by_hand && stage < kByThemselves;
    battle.auto_skills = !in_time && stage >= kByThemselves;
    place_team(battle, OWN_SIDE, team);
    prepare_stage(battle, stage, power_of(team));
    double next_look = 0, lowest = 1;
    const MatchOutcome outcome = play_to_end(battle, &team, [&] {
        lowest = std::min(lowest, battle.castle_share(OWN_SIDE));
        if (!(in_time || by_hand) || battle.seconds() < next_look) return;
        if (in_time) {
            release_in_time(battle);
        } else {
            release_one(battle);
        }
        next_look = battle.seconds() + (in_time ? kGlance : kCalmGlance);
    });
    const auto begun = ask<BatMsgSCStart>(
        BatMsgCSStart{.mSvrBat = eBATTLE_COPY_MAIN, .mIdOfSys = BAT_KND_MAIN, .mStarArg = QvBatMainStartMsgArg{stage}});
    ask<BatMsgSCOver>(BatMsgCSOver{.mBatUID = begun.mBatUID,
                                   .mSvrBat = eBATTLE_COPY_MAIN,
                                   .mIdOfSys = BAT_KND_MAIN,
                                   .mVictory = outcome.won() ? BATTLE_RESULT_WIN : BATTLE_RESULT_LOSE});
    const auto idle = std::ranges::count_if(outcome.records, [](const BattleRecord& record) {
        return get_unit_data(record.unit)->is_kind_of(OBJT_HERO) && record.damage() + record.healing == 0;
    });
    return {stage, outcome.won(), lowest, power_of(team) / power_of_stage(stage), static_cast<int>(idle)};
}

void Career::release_one(Battle& battle) {
    const auto glows = [](const Fighter& fighter) {
        return fighter.fights() && fighter.side == OWN_SIDE && fighter.wall > 0 && can_cast_active(fighter);
    };
    const auto hero = std::ranges::find_if(battle.field.fighters, glows);
    if (hero != battle.field.fighters.end()) battle.release(hero->id);
}

/// As heroes do by themselves, but for one: while a boss is there, somebody who can strike him waits for the moment at
/// which he gets ready for his blow.
void Career::release_in_time(Battle& battle) {
    const BattleField& field = battle.field;
    bool boss = false, prepares = false;
    std::vector<int32_t> strikers;
    for (const Fighter& fighter : field.fighters) {
        if (!fighter.fights()) continue;
        if (fighter.side == FOE_SIDE && fighter.has(BOF_BOSS)) {
            boss = true;
            prepares |= prepares_blow(field, fighter);
        }
        if (fighter.side != OWN_SIDE || fighter.wall == 0 || !can_cast_active(fighter)) continue;
        if (!field.book.skill_plan(fighter.active.plan).for_friends()) {
            strikers.push_back(fighter.id);
        } else if (battle.castle_share(OWN_SIDE) < BatRule::kMendBelow) {
            battle.release(fighter.id);
        }
    }
    if (boss && !prepares && !strikers.empty()) strikers.pop_back();
    for (const int32_t striker : strikers) battle.release(striker);
}

void Career::take_rewards() {
    ask<GJMsgSCPick>(GJMsgCSPick{});
    const auto claim = [&](TaskKind kind, const std::vector<TaskItem>& tasks) {
        ask<JexMsgTaskRewardGetMsgAck>(JexMsgTaskRewardGetMsg{kind, ready(tasks)});
    };
    claim(TASK_MAIN_TYPE, ask<JexMsgMainTaskDataMsgAck>(JexMsgMainTaskDataMsg{}).mMainTaskList);
    claim(TASK_DAILY_TYPE, ask<JexMsgCommonTaskDataMsgAck>(JexMsgCommonTaskDataMsg{}).mDailyTaskList);
    const auto milestones = ask<JexMsgMainTaskMsgAck>(JexMsgMainTaskMsg{}).mTaskList;
    ask<JexMsgMainTaskGetMsgAck>(JexMsgMainTaskGetMsg{ready(milestones)});
    const auto journey = ask<AdvnMsgSCGet>(AdvnMsgCSGet{});
    for (const TaskProgress& task : journey.mTasks)
        ask<AdvnMsgSCPick>(AdvnMsgCSPick{GUIDETASK_RWD_NOMAL, journey.mChapter, task.mID});
    ask<AdvnMsgSCPick>(AdvnMsgCSPick{GUIDETASK_RWD_CHAPTER, journey.mChapter});
}

void Career::follow_guide() {
    const int32_t passed = account_.main_stage;
    const auto train = [&](TrainingType type, int32_t unit) {
        ask<JexTrainingOpMsgAck>(JexTrainingOpMsg{account_.role_id, TrainingOpType::UNLOCK, type, unit});
    };
    if (HeroBagRecord& first = account_.heroes.front(); first.mHeroLv == 1) raise(first);
    if (passed >= 2 && account_.heroes.size() < 4) draw(PUB_HIGH);
    if (passed >= 6) train(TrainingType::LEAD, 2001);
    if (passed >= 7 && account_.castle_level == 1) ask<JexCastleUpMsgAck>(JexCastleUpMsg{});
    if (passed >= 7 && account_.buildings[8001] == 0) ask<JexBuildUpMsgAck>(JexBuildUpMsg{8001});
    if (passed >= 14) train(TrainingType::ARMY, 4001);
}

void Career::draw_all() {
    for (const int32_t pool : {PUB_NORMAL, PUB_HIGH}) {
        for (size_t before = 0; before != account_.heroes.size(); draw(pool)) before = account_.heroes.size();
    }
}

void Career::draw(int32_t pool) { ask<JexMsgRecruitBack>(JexMsgRecruit{.mPubId = pool, .mRecruitNum = 1}); }

void Career::raise(const HeroBagRecord& hero) {
    ask<JexMsgHeroOPTBack>(JexMsgHeroSendOPT{
        .mLogicId = hero.mLogicId, .mOptType = HERO_PRO_LVUP, .mBody = HeroLvUpOpt{hero.mHeroLv, hero.mHeroLv + 1}});
}

void Career::raise_something() {
    const auto before = account_.items;
    for (int touch = 0; touch < 30 && account_.items == before; ++touch) touch_something();
}

void Career::touch_something() {
    const auto any = [&](const auto& of) -> const auto& { return of[random_.next() % of.size()]; };
    const auto train = [&](TrainingType type) {
        const int32_t unit = any(get_unit_kind_data(static_cast<int32_t>(type)))->mUnitID;
        for (const auto step : {TrainingOpType::UNLOCK, TrainingOpType::LVUP})
            ask<JexTrainingOpMsgAck>(JexTrainingOpMsg{account_.role_id, step, type, unit});
    };
    switch (random_.next() % 8) {
        case 0: ask<JexCastleUpMsgAck>(JexCastleUpMsg{}); break;
        case 1: train(TrainingType::ARCHER); break;
        case 2: train(TrainingType::LEAD); break;
        case 3: train(TrainingType::ARMY); break;
        case 4: ask<JexBuildUpMsgAck>(JexBuildUpMsg{any(table_of<JXBuildCsv>().rows()).mBuildID}); break;
        case 5:
            for (const int32_t pool : {PUB_NORMAL, PUB_HIGH}) draw(pool);
            break;
        default: raise(any(account_.heroes));
    }
}

void Career::place_newcomer() {
    const auto stands = [&](const HeroBagRecord& hero) { return std::ranges::count(wall_, hero.mLogicId) > 0; };
    const auto newcomer = std::ranges::find_if_not(account_.heroes, stands);
    const auto place = std::ranges::find_if(kPlaces, [&](size_t slot) { return wall_[slot - 1] == 0; });
    if (newcomer != account_.heroes.end() && place != std::end(kPlaces)) wall_[*place - 1] = newcomer->mLogicId;
}

BattleTeam Career::line_up() {
    // One newcomer at a time, as players get to know theirs; but the guide brings two before the second fight.
    const int newcomers = habit_.curious && fights_ > 3 ? MAX_GUARD : fights_ == 2 ? 2 : 1;
    for (int i = 0; i < newcomers; ++i) place_newcomer();

    BattleTeam team{.castle_level = account_.castle_level};
    for (const int64_t id : wall_) {
        const auto hero = std::ranges::find(account_.heroes, id, &HeroBagRecord::mLogicId);
        const bool there = hero != account_.heroes.end();
        team.heroes.push_back(there ? BattleTeam::Member{hero->mHeroId, hero->mHeroLv, hero->mColor}
                                    : BattleTeam::Member{0});
    }
    for (const TrainingEntity& archers : account_.trained[TrainingType::ARCHER]) team.archer_level = archers.mLv;
    team.archers = archers_at(team.archer_level);
    for (const TrainingEntity& leader : account_.trained[TrainingType::LEAD]) {
        team.leader = {leader.mEntityID, leader.mLv};
        team.command = leader.mLeaderLv;
    }
    for (const TrainingEntity& army : account_.trained[TrainingType::ARMY]) {
        if (team.armies.size() < MAX_ARMY) team.armies.push_back({army.mEntityID, army.mLv});
    }
    for (const auto& [building, level] : account_.buildings) {
        if (level > 0 && team.buildings.size() < MAX_BUILD) team.buildings.push_back({building, level});
    }
    return team;
}
