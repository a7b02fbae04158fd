#include "arena/ladder/duel.h"

#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "arena/score/model.h"
#include "arena/score/stages.h"
#include "battle/course/entry.h"
#include "battle/course/opponent.h"
#include "battle/course/result.h"
#include "battle/placement/placement.h"
#include "common/kit/locks.h"
#include "player/battle_bag.h"
#include "tables/arena/ids.h"
#include "tables/constant.h"
#include "tables/robot/robot.h"

namespace {

constexpr int32_t kShowCopy = 15000;

QvBatArg duel_in(int32_t arena) {
    const bool scored = arena == BAT_SKND_PvP1;
    const std::string name = scored ? get_game_text(59000023, "积分竞技场") : get_game_text(1240, "PvP竞技场");
    return {.mCopyID = copy_of_arena(arena),
            .mBatMode = scored ? BMODE_PvP2 : BMODE_PvP1,
            .mbPlyPK = true,
            .mBatName = name,
            .mBatDesc = name};
}

void come_back() {
    show_arena_views(true);
    events().raise(BACK_FROM_FIELD);
}

void end_duel(int32_t arena, BattleOutcome result) {
    const bool broken = result == BATTLE_RESULT_ERR;
    if (arena == BAT_SKND_PvP1 && !broken) return;  // its views come back when the result closes
    come_back();
    if (!broken) arena_model().ask_after_challenge();
}

ArenaResultScores both_sides(const ArenaUser& opponent, const ArenaSide& own, const ArenaSide& other) {
    return {.own = {get_battle_bag().mNick, own_head(), own.mScore, own.mDelScore},
            .other = {opponent.mName, head_of(opponent.mHead, opponent.mFrame), other.mScore, other.mDelScore}};
}

ArenaResultScores scores_with_heroes(const ArenaUser& opponent, const JxMsgScoreOver& over) {
    const auto side = [](const ScoreSide& one) { return ArenaSide{one.mUid, one.mScore, one.mDelScore()}; };
    ArenaResultScores scores = both_sides(opponent, side(over.myInfo), side(over.otherInfo));
    for (const auto [unit, change] : over.myInfo.heros) {
        scores.heros.push_back({best_of_unit(unit), score_model().getHeroPointByCfgID(unit).value_or(0), change});
    }
    const int32_t points = over.myInfo.mScore;
    const StageSpan span = stage_span(points);
    scores.stage = {getScoreStageName(points), getScoreStageImg(points), span.begin, span.next};
    return scores;
}

}  // namespace

int32_t copy_of_arena(int32_t arena) { return get_const_whole(arena == BAT_SKND_PvP1 ? PVP_COPY2 : PVP_COPY1); }

int64_t power_of_opponent(const ArenaUser& opponent) {
    return opponent.mRobotId != 0 ? cal_robot_team_power(opponent.mRobotId) : opponent.mBatVal;
}

ArenaDuels::ArenaDuels() {
    teams_ = events().on(PVP_TEAM_EVENT, [this](const QvPlayerTeam& team) { take_team(team); });
    failures_ = events().on(PVP_TEAM_FAILED, [this](int64_t player) {
        if (!awaited_ || awaited_->opponent.mUid != player) return;
        awaited_.reset();
        events().raise(DUEL_FAILED);
    });
}

void ArenaDuels::hear(QvMsgNode& world) {
    world.on([this](const BatANOverPVP& over) {
        if (over.mRet == 0) show_qvbat_players_info(both_sides(batPlayer, over.myInfo, over.otherInfo));
    });
    world.on([this](const JxMsgScoreOver& over) {
        if (over.mRet == 0) show_qvbat_players_info(scores_with_heroes(batPlayer, over));
    });
}

void ArenaDuels::challenge(int32_t arena, ArenaUser opponent) {
    forget();
    const bool scored = arena == BAT_SKND_PvP1;
    if (opponent.mRobotId == 0) {
        awaited_ = Awaited{arena, opponent, {}};
        if (!scored) {  // there the search has a window of its own, which the player may close
            lock_global_touch(TouchLock::Battle);
            awaited_->wait = when_ended([] { free_global_touch(TouchLock::Battle); });
        }
        return opponent_collector().fetch({.mUid = opponent.mUid, .mTeamID = scored ? 1 : 2, .mKindID = arena});
    }
    QvPlayerTeam robot;
    robot.init_robot_player(scored ? BAT_SPvP_BEGIN : BAT_PvP_BEGIN, opponent.mRobotId, opponent.mUid);
    onStart(arena, opponent, std::move(robot));
}

void ArenaDuels::forget() {
    awaited_.reset();
    clear_pk_battle_player();
}

void ArenaDuels::take_team(const QvPlayerTeam& team) {
    if (!awaited_ || awaited_->opponent.mUid != team.mPlyID) return;
    Awaited fight = *std::exchange(awaited_, {});
    fight.wait.end();
    onStart(fight.arena, fight.opponent, team);
}

void ArenaDuels::onStart(int32_t arena, const ArenaUser& opponent, QvPlayerTeam team) {
    batPlayer = opponent;  // before the event, with which the caller may go
    events().raise(DUEL_OPENS);
    const auto ended = [arena](BattleOutcome result, auto&&...) { end_duel(arena, result); };
    PlacementScene* scene = get_pvp_scene(run_pvp_battle(duel_in(arena), this, ended));
    if (!scene) return;
    scene->hide_pause_button();
    team.set_pk_team_power(power_of_opponent(batPlayer));
    scene->set_pk_player(std::move(team));
    scene->init_pk_player();
    show_arena_views(false);
}

void ArenaDuels::edit_defence(int32_t arena) {
    forget();
    if (edit_copy_Team({.mCopyID = copy_of_arena(arena)}, this, [](auto&&...) { come_back(); }))
        show_arena_views(false);
}

void ArenaDuels::edit_champion_team() {
    if (edit_copy_Team_cp({.mCopyID = copy_of_arena(BAT_KND_PvP1)}, this, [](auto&&...) { come_back(); }))
        show_arena_views(false);
}

void ArenaDuels::look_at(QvPlayerTeam team) {
    QvBatArg show = duel_in(BAT_KND_PvP1);
    show.mCopyID = kShowCopy;
    show.mbPlyPK = show.mbOver = false;
    show.mbGodMod = true;
    PlacementScene* scene = get_pvp_scene(run_pvp_battle(show, this, [](auto&&...) { come_back(); }));
    if (!scene) return;
    scene->set_pk_player(std::move(team));
    scene->init_pk_player();
    show_arena_views(false);
}
