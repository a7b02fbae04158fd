#include "battle/course/course.h"

#include <algorithm>
#include <map>

#include "app/in_battle.h"
#include "app/in_game.h"
#include "app/shared_values.h"
#include "app/sounds.h"
#include "base/json.h"
#include "battle/course/reports.h"
#include "battle/course/result.h"
#include "battle/course/start_request.h"
#include "battle/world/world.h"
#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/popups/message_box.h"
#include "device/web_service.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/profile.h"

namespace {

struct ScenesByWorld {
    std::map<std::string, Weak<BattleCourse>> scenes;
};

struct NoHost final : BattleHost {};

void announce_battle(bool runs) {
    set_battle_run(runs);
    events().raise(EVN_BAT_SCENE, !runs);
}

bool is_under_way(BattlePhase phase) { return phase == BattlePhase::Accepted || phase == BattlePhase::Running; }

std::vector<QvBatInf> records_of(const BattleWorld& world, bool own) {
    std::vector<QvBatInf> units;
    for (int32_t i = 1; i <= world.get_batinf_count(own); ++i) units.push_back(world.get_batinf_data(i, own));
    return units;
}

void send_msg_over(const BatMsgCSOver& over) {
    JexSendMsgToS(over);
    post_to_report(over);
    if (over.mIdOfSys == BAT_KND_MAIN) send_get_bat_rank(RANK_TYPE1);
}

}  // namespace

BattleCourse::BattleCourse(QvBatArg battle, std::string world, BattleHost* host, BattleEndCall on_end)
    : arg_(std::move(battle)), mNameBAT(std::move(world)), mQvCall(host), mCallEnd(std::move(on_end)) {
    if (arg_.mSfxBack == 0) arg_.mSfxBack = playing_music();
    if (host) host_life_ = host->host_life();
    Weak<BattleCourse>& known = session().get<ScenesByWorld>().scenes[mNameBAT];
    if (known) known->destroy_battle_model();
    if (known) known->remove();  // it is in the middle of that, and its end callback has begun this one
    known = this;

    world_ = CreateBattleWorld(arg_.mBatSysID, mNameBAT, arg_.mBatMode);
    world_->attach_event_call([this](const BattleNews& news) { hear(news); });
    listen(EVN_REPEAT_EVN, [this] {  // it stands for good: a box leads to the login
        hold(hold_still());
        if (phase_ == BattlePhase::Running) phase_ = BattlePhase::Accepted;
    });
    // Two presses on a slow line are two starts, and the server only knows the later one.
    on_message(*this, [this](const BatMsgSCStart& later) {
        const bool accepted = later.mCode == BATTLE_RET_SUCCESS && later.mIdOfSys == arg_.mBatSysID;
        if (accepted && is_under_way(phase_)) arg_.mBatUID = later.mBatUID;
    });
    every(0, [this](double) {
        const bool wants_player = is_text_box_open() || get_guide_instance().g_guide_show();
        if (wants_player != static_cast<bool>(question_)) question_ = wants_player ? hold_still() : Subscription();
    });
}

BattleWorld* BattleCourse::get_cpp_world() const {
    return world_ && GetBattleWorld(mNameBAT) == world_ ? world_ : nullptr;
}

BattleHost& BattleCourse::host() const {
    static NoHost nobody;
    return host_life_.expired() ? nobody : *mQvCall;
}

// The start -----------------------------------------------------------------------------------------------------------

void BattleCourse::ask_to_start(BattleStartRequest& request) {
    if (phase_ != BattlePhase::Preparing || mbLeave || request.waits()) return;
    arg_.mBatUID = 0;
    int32_t number = 0;
    change_team([&](QvBatTeam& team) {
        team.clear_lost_members();
        team.update_team_on_battle();
        number = team.get_team_id();
    });
    const auto accepted = [this](const BatMsgSCStart& reply) {
        if (apply_msg_3002(reply)) on_accepted();
    };
    request.send(arg_, number, accepted, {}, [this] { back_out(); });
}

bool BattleCourse::apply_msg_3002(const BatMsgSCStart& reply) {
    if (reply.mIdOfSys != arg_.mBatSysID || phase_ != BattlePhase::Preparing || mbLeave) return false;
    phase_ = BattlePhase::Accepted;
    arg_.mBatUID = reply.mBatUID;
    announce_battle(true);
    change_team([](QvBatTeam& fights) {
        const bool locked = fights.is_send_lock();
        fights.lock_send_to(false);  // the store's formations are never locked
        fights.send_team_to_server();
        fights.send_to_report();
        set_bat_team(fights);
        fights.lock_send_to(locked);
    });
    if (arg_.mBatSysID == BAT_KND_MAIN) send_get_bat_rank(RANK_TYPE1);
    return true;
}

WorldSetup BattleCourse::world_setup() {
    arg_.safe_prop_coef();
    return {.ends = arg_.mEndType,
            .clock = arg_.mClockSec,
            .players = arg_.mbPlyPK,
            .challenge = arg_.mbChall,
            .favoured = {arg_.mRaceId, arg_.mHurtAdd},
            .strength = arg_.mAtrCoef,
            .waves = arg_.mGuaiAry,
            .boss = {arg_.mBossCfg, arg_.mBehvCfg, arg_.mBossRND, arg_.mBossArg},
            .stage = arg_.mStageID};
}

bool BattleCourse::start_world() {
    BattleWorld* world = get_cpp_world();
    if (!world || phase_ != BattlePhase::Accepted) return false;
    if (!in_game().on) {
        announce_battle(false);  // a server that has closed meanwhile waits for that with its box
        return false;
    }
    phase_ = BattlePhase::Running;
    world->start_battle_world();
    return true;
}

void BattleCourse::restart_world() {
    BattleWorld* world = get_cpp_world();
    if (!world || !is_under_way(phase_)) return;
    phase_ = BattlePhase::Accepted;
    tally_ = {};
    world->resart_battle_world();
}

// While it runs -------------------------------------------------------------------------------------------------------

Subscription BattleCourse::hold_still() const {
    BattleWorld* world = get_cpp_world();
    return world ? world->hold_still() : Subscription();
}

void BattleCourse::leave_battle() {
    if (phase_ != BattlePhase::Running) return;
    mbLeave = true;
    host().recv_leave_battle();
    if (BattleWorld* world = get_cpp_world()) world->stop_battle_world();
}

void BattleCourse::hear(const BattleNews& news) {
    if (std::holds_alternative<RecordsNews>(news)) take_records();
    if (const auto* decided = std::get_if<FinishNews>(&news)) finish(decided->result, decided->totals);
    if (std::holds_alternative<ShowOverNews>(news)) played_out();
    if (phase_ == BattlePhase::Gone) return;  // the end callback has begun the next battle
    on_world_event(news);
    if (std::holds_alternative<EndNews>(news)) {
        phase_ = BattlePhase::Cleared;
        on_cleared();
    }
    host().on_battle_evn(news);
}

// The end -------------------------------------------------------------------------------------------------------------

void BattleCourse::take_records() {
    tally_.mBatInfA = records_of(*world_, true);
    tally_.mBatInfB = records_of(*world_, false);
    copy_battle_inf(world_->get_run_time(), tally_.mBatInfA);
}

void BattleCourse::finish(BattleOutcome result, const BattleTotals& totals) {
    if (!is_under_way(phase_)) return;
    phase_ = BattlePhase::Finished;
    tally_.mBatRlt = result;
    tally_.mOthers = totals;
    lock_world_touch();
    set_battle_run(false);
    try_show_connect_wait();
    on_decided();

    const int32_t kind = arg_.mBatSysID;
    if (kind == BAT_KND_PvP1 || kind == BAT_SKND_PvP1)
        post_battle_detail(arg_.mBatUID, battle_inf_json(tally_.mBatInfA), battle_inf_json(tally_.mBatInfB));
    const BatMsgCSOver over{.mUid = get_role_id(),
                            .mBatUID = arg_.mBatUID,
                            .mSvrBat = get_msg_copy_type(kind),
                            .mIdOfSys = kind,
                            .mVictory = result,
                            .mTotalNum = tally_.mOthers.mTotals,
                            .mKillNum = tally_.mOthers.mMyKill,
                            .mOverArg = create_bat_over_msg_arg(arg_, tally_)};
    attach_data_to_qvbat_over(make_sheet(over.mOverArg), arg_.mBatUID);
    send_msg_over(over);
    announce_battle(false);
}

std::optional<BattleResultSheet> BattleCourse::make_sheet(const BattleOverArg& over) {
    if (!arg_.mbOver) return {};
    BattleResultSheet sheet{.kind = arg_.mBatSysID,
                            .mSfxBack = arg_.mSfxBack,
                            .mInfOther = tally_.mOthers,
                            .mInfAll1 = make_battle_out_inf(tally_.mBatInfA)};
    if (arg_.mBatMode >= BMODE_CPYP && arg_.mBatMode <= BMODE_PvPE) {  // two teams have met
        to_pvp_battle_out_inf(*sheet.mInfAll1, sheet.mInfAll2.emplace(make_battle_out_inf(tally_.mBatInfB)));
        sheet.hero_rows = false;
    }
    if (const auto* guild = std::get_if<QvBatClubOverMsgArg>(&over))
        sheet.line = guild_boss_line(sheet.kind, guild->mExtern);
    if (const auto* defence = std::get_if<QvBatTdOverMsgArg>(&over)) {
        sheet.mStar = defence->mStars;
        sheet.statistics = false;
    }
    describe_result(sheet);
    return sheet;
}

/// In this order, so that the result lies over what the caller shows again.
void BattleCourse::played_out() {
    run_end_callback();
    show_qvbat_over();
}

void BattleCourse::run_end_callback() {
    const BattleEndCall callback = std::exchange(mCallEnd, nullptr);
    if (callback && !(mQvCall && host_life_.expired())) callback(tally_.mBatRlt, arg_, *this);
}

void BattleCourse::back_out() {
    if (phase_ != BattlePhase::Preparing) return;
    mbLeave = true;
    exit_battle();
    run_end_callback();
}

void BattleCourse::exit_battle() {
    after(
        0, [this] { destroy_battle_model(); }, "exit");
}

void BattleCourse::destroy_battle_model() {
    if (phase_ == BattlePhase::Gone) return;
    finish(BATTLE_RESULT_ERR, {});
    const bool reported = std::exchange(phase_, BattlePhase::Gone) != BattlePhase::Preparing;
    if (mbLeave) play_sfx_audio(arg_.mSfxBack);
    if (reported) {
        played_out();
    } else {
        run_end_callback();
    }
    remove();
    EndWaitLock();
}

void BattleCourse::onCleanup() {
    const bool cut_off = is_under_way(std::exchange(phase_, BattlePhase::Gone));
    if (cut_off && get_dororu_scene()) announce_battle(false);
    if (BattleWorld* world = get_cpp_world()) world->destroy_battle_world();
    world_ = nullptr;
}

bool is_other_battle_open(int32_t kind) {
    return std::ranges::any_of(session().get<ScenesByWorld>().scenes, [kind](const auto& known) {
        const BattleCourse* scene = known.second.get();
        return scene && scene->phase() != BattlePhase::Gone && scene->get_battle_arg().mBatSysID != kind;
    });
}
