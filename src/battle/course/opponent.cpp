#include "battle/course/opponent.h"

#include "app/events.h"
#include "base/log.h"
#include "battle/course/start_request.h"
#include "common/kit/toast.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/robot/robot.h"

namespace {

constexpr double kOpponentSilence = 9;  // seconds; slow servers answer within eight

QvBagHERO unit_of_robot(const QvRobotDT::Unit& record, TeamMemberType group) {
    QvBagHERO unit(record.mCfgID, record.mCfgID, false);
    if (group != TEAM_TYPE_HERO) {
        unit.init_other_from_net(record.mHeroLv, record.mLeaderLv);
        return unit;
    }
    UserHeroRecord hero{.mHeroLv = record.mHeroLv, .mColor = record.mColor};
    for (const int32_t item : record.mEquip) hero.mEquip.push_back({.mCfgID = item});
    hero.mEquip.push_back({.mEqType = ETYPE_ARTIFACT, .mCfgID = record.mArtifact, .mArtiLv = record.mArtiLv});
    unit.init_from_msg_446(hero);
    return unit;
}

}  // namespace

// Who he is -----------------------------------------------------------------------------------------------------------

bool QvPlayerTeam::init_robot_player(int32_t battle_kind, int32_t robot, int64_t player) {
    mPlyID = player;
    mRobotId = robot;
    const QvRobotDT* row = get_robot_data(robot);
    if (!row) return false;
    mArchLv = row->mArchLv;
    mCastleLv = row->mCastleLv;
    mFrameId = row->mFrameId;
    mHeadId = row->mHeadId;
    mRobotLv = row->mRobotLv;
    mRobotName = row->mRobotName;
    mCurPower = cal_robot_team_power(robot);

    QvBatTeam team;
    team.init_team_from_net(
        {.mTeamID = 1, .mKindID = battle_kind, .mstrName = mRobotName, .mTeamType = TEAM_FOR_DEFEN});
    const std::pair<TeamMemberType, const QvRobotDT::Group&> groups[] = {{TEAM_TYPE_HERO, row->mHeros},
                                                                         {TEAM_TYPE_EXFORCE, row->mArmys},
                                                                         {TEAM_TYPE_LEAD, row->mLead},
                                                                         {TEAM_TYPE_BUILD, row->mBuilds}};
    for (const auto& [type, group] : groups) {
        for (size_t i = 0; i < group.units.size(); ++i) {
            const auto& unit = group.units[i];
            if (unit) add_player_hero(unit_of_robot(*unit, type));
            if (!unit || i >= group.places.size()) continue;
            const auto [slot, x, y] = group.places[i];
            team.push_team_member(type, {slot, unit->mCfgID, unit->mCfgID, unit->mHeroLv, unit->mColor, x, y});
        }
    }
    mArryT.clear();
    push_one_team(std::move(team));
    return true;
}

std::vector<QvBagHERO> make_bag_robot_heros(const QvRobotDT& robot) {
    std::vector<QvBagHERO> heroes;
    for (const auto& hero : robot.mHeros.units) {
        if (hero) heroes.push_back(unit_of_robot(*hero, TEAM_TYPE_HERO));
    }
    return heroes;
}

void QvPlayerTeam::use_local_props() {
    const ArcherInfo archers = get_archer_obj_inf();
    mArchLv = archers.mCount > 0 ? archers.mCurLv : 0;
    mCastleLv = get_battle_bag().get_castle_level();
}

void QvPlayerTeam::push_one_team(QvBatTeam team) {
    team.close_safe_test();
    team.clear_mbr_dirtys();  // nothing of it ever goes to the server
    mArryT.push_back(std::move(team));
}

const QvBatTeam* QvPlayerTeam::get_player_team(int32_t purpose, int32_t kind) const {
    for (const QvBatTeam& team : mArryT) {
        if (is_real_player() && team.mType == purpose && team.mKindID == kind) return &team;
    }
    return get_team_of(purpose);
}

const QvBatTeam* QvPlayerTeam::get_team_of(int32_t purpose) const {
    const auto found = std::ranges::find(mArryT, purpose, &QvBatTeam::mType);
    return found == mArryT.end() ? nullptr : &*found;
}

void QvPlayerTeam::add_player_hero(QvBagHERO unit) {
    const int64_t id = unit.get_db_id();
    mHeroBag.insert_or_assign(id, std::move(unit));
}

const QvBagHERO* QvPlayerTeam::get_player_hero(int64_t unit) const {
    const auto found = mHeroBag.find(unit);
    return found == mHeroBag.end() ? nullptr : &found->second;
}

bool QvPlayerTeam::ref_member_heros(int64_t player, const std::vector<UserHeroRecord>& heroes) {
    if (player != mPlyID) return false;
    for (const UserHeroRecord& record : heroes) {
        QvBagHERO hero(record.mDbID, record.mCfgID, false);
        hero.init_from_msg_446(record);
        add_player_hero(std::move(hero));
    }
    return true;
}

void QvPlayerTeam::ref_member_training(TrainingType kind, const std::vector<TrainingEntity>& units) {
    for (const TrainingEntity& record : units) {
        QvBagHERO unit(record.mEntityID, record.mEntityID, false);
        unit.init_other_from_net(record.mLv, kind == TrainingType::LEAD ? record.mLeaderLv : 1);
        add_player_hero(std::move(unit));
    }
}

void QvPlayerTeam::ref_member_building(const JexBuildDetailMsgAck& building) {
    QvBagHERO unit(building.mBuildingID, building.mBuildingID, false);
    unit.update_build_base(building.mLevel, building.mStrTechInfo);
    add_player_hero(std::move(unit));
}

// How he is fetched ---------------------------------------------------------------------------------------------------

OpponentCollector::OpponentCollector() {
    breaks_ = events().on(EVN_RECONNECTED, [this] { give_up(); });  // the answers won't come any more
    node_.on([this](const JxTeamGetRst& reply) { take_teams(reply); });
    node_.on([this](const JexUserHeroGetRst& reply) {
        if (!mCurPlyTm) return events().raise(HERO_INFO_DETAIL, reply);
        if (mCurPlyTm->ref_member_heros(reply.mUid, reply.mHeros)) got({HMSG_STC_446, 0});
    });
    const auto trained = [this](const auto& reply) { take_trained(reply.mUid, reply.mEntityType, reply.mEntityList); };
    node_.on([trained](const JexRltTrainEntityXSC& reply) { trained(reply); });
    node_.on([trained](const JexGetTrainingEntityMsgAck& reply) { trained(reply); });
    node_.on([this](const JexBuildDetailMsgAck& building) {
        if (!is_about_him(building.mUid)) return;
        if (building.mRet != 0) return give_up();
        mCurPlyTm->ref_member_building(building);
        got({GET_BUILD_DETIAL_MSG_ACK, building.mBuildingID});
    });
}

void OpponentCollector::fetch(const JxTeamGetReq& ask) {
    expect(ask.mUid, ask.mKindID);
    JexSendMsgToS(ask);
}

void OpponentCollector::expect(int64_t player, int32_t battle_kind) {
    clear_cur_pvp_player();
    expected_ = {player, battle_kind};
    be_patient();
}

void OpponentCollector::be_patient() {
    if (expected_) patience_ = battle_deadline(kOpponentSilence, [this] { give_up(); });
}

void OpponentCollector::take_teams(const JxTeamGetRst& reply) {
    if (mCurPlyTm || !expected_ || expected_->player != reply.mPlyID) return;
    QvPlayerTeam& him = mCurPlyTm.emplace();
    him.mPlyID = reply.mPlyID;
    him.mCurKind = reply.mCurKind;
    him.mArchLv = reply.mArchLv;
    him.mCastleLv = reply.mCastleLv;
    for (const QvTeamDT& record : reply.mTeams) {
        if (QvBatTeam team; team.init_team_from_net(record)) him.push_one_team(std::move(team));
    }
    if (const QvBatTeam* defence = him.get_player_team(TEAM_FOR_DEFEN, expected_->kind)) req_team_member_data(*defence);
    got({});
}

void OpponentCollector::req_team_member_data(const QvBatTeam& team) {
    const int64_t player = mCurPlyTm->mPlyID;
    std::set<int64_t> seen;
    const auto ids_of = [&](TeamMemberType type) {
        std::vector<int64_t> ids;
        team.get_member_ids(type, ids, seen);
        if (type != TEAM_TYPE_HERO) std::erase_if(ids, [](int64_t id) { return !std::in_range<int32_t>(id); });
        return ids;
    };
    if (std::vector<int64_t> heroes = ids_of(TEAM_TYPE_HERO); !heroes.empty()) {
        mMsgRun.insert({HMSG_STC_446, 0});
        JexSendMsgToS(JexUserHeroGetReq{player, std::move(heroes)});
    }
    for (const int64_t building : ids_of(TEAM_TYPE_BUILD)) {
        mMsgRun.insert({GET_BUILD_DETIAL_MSG_ACK, building});
        JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = static_cast<int32_t>(building), .mUid = player});
    }
    for (const auto& [group, kind] :
         {std::pair{TEAM_TYPE_LEAD, TrainingType::LEAD}, std::pair{TEAM_TYPE_EXFORCE, TrainingType::ARMY}}) {
        for (const int64_t unit : ids_of(group)) {
            mMsgRun.insert({MSG_DEF_S2C_526, unit});
            JexSendMsgToS(JexGetTrainEntityXCS{player, kind, static_cast<int32_t>(unit)});
        }
    }
}

void OpponentCollector::take_trained(int64_t player, TrainingType kind, const std::vector<TrainingEntity>& units) {
    if (!is_about_him(player)) return;
    mCurPlyTm->ref_member_training(kind, units);
    for (const TrainingEntity& unit : units) mMsgRun.erase({MSG_DEF_S2C_526, unit.mEntityID});
    got({});  // only now: whoever is complete is gone
}

void OpponentCollector::got(const Awaited& reply) {
    mMsgRun.erase(reply);
    if (!mMsgRun.empty() || !mCurPlyTm) return be_patient();
    const QvPlayerTeam complete = std::move(*mCurPlyTm);
    clear_cur_pvp_player();
    events().raise(PVP_TEAM_EVENT, complete);
}

void OpponentCollector::give_up() {
    if (!expected_) return;
    const int64_t player = expected_->player;
    log_line("Opponent", {{"Uid", player}}, "incomplete");
    clear_cur_pvp_player();
    show_tips_pop(3029, "进入战斗失败，请稍后再试");
    events().raise(PVP_TEAM_FAILED, player);
}

void OpponentCollector::clear_cur_pvp_player() {
    expected_.reset();
    mCurPlyTm.reset();
    mMsgRun.clear();
    patience_.end();
}
