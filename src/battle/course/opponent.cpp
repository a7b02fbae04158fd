#include "battle/course/opponent.h"

#include "player/battle_team.h"
#include "player/events.h"

OpponentCollector::OpponentCollector() {
    breaks_ = events().on(EVN_RECONNECTED, [this] { clear_cur_pvp_player(); });  // the answers won't come any more
    node_.on([this](const JxTeamGetRst& teams) {
        if (mCurPlyTm) return;
        mCurPlyTm = QvPlayerTeam{.teams = teams};
        for (const QvTeamDT& team : teams.mTeams) {
            if (team.mTeamType == TEAM_FOR_DEFEN) ask_for(team);
        }
        got({});
    });
    node_.on([this](const JexUserHeroGetRst& reply) {
        if (!mCurPlyTm) return events().raise(HERO_INFO_DETAIL, reply);
        if (!is_about_him(reply.mUid)) return;
        for (const UserHeroRecord& hero : reply.mHeros) mCurPlyTm->heroes[hero.mDbID] = hero;
        got({HMSG_STC_446, 0});
    });
    node_.on([this](const JexRltTrainEntityXSC& reply) { take_trained(reply.mUid, reply.mEntityList); });
    node_.on([this](const JexGetTrainingEntityMsgAck& reply) { take_trained(reply.mUid, reply.mEntityList); });
    node_.on([this](const JexBuildDetailMsgAck& building) {
        if (!is_about_him(building.mUid)) return;
        mCurPlyTm->buildings[building.mBuildingID] = building;
        got({GET_BUILD_DETIAL_MSG_ACK, building.mBuildingID});
    });
}

void OpponentCollector::ask_for(const QvTeamDT& team) {
    const int64_t player = mCurPlyTm->teams.mPlyID;
    JexUserHeroGetReq heroes{.mUid = player};
    for (const auto& [slot, hero] : team_member_parser(team.mstrHero)) heroes.heroIds.push_back(hero.mDbID);
    if (!heroes.heroIds.empty()) {
        awaited_.insert({HMSG_STC_446, 0});
        JexSendMsgToS(heroes);
    }
    for (const auto& [slot, building] : team_member_parser(team.mstrBuild)) {
        awaited_.insert({GET_BUILD_DETIAL_MSG_ACK, building.mCfgID});
        JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = building.mCfgID, .mUid = player});
    }
    for (const auto& [type, members] :
         {std::pair{TrainingType::LEAD, &team.mstrCenturion}, std::pair{TrainingType::ARMY, &team.mstrExforce}}) {
        for (const auto& [slot, unit] : team_member_parser(*members)) {
            awaited_.insert({MSG_DEF_S2C_526, unit.mCfgID});
            JexSendMsgToS(JexGetTrainEntityXCS{player, type, unit.mCfgID});
        }
    }
}

void OpponentCollector::take_trained(int64_t player, const std::vector<TrainingEntity>& units) {
    if (!is_about_him(player)) return;
    for (const TrainingEntity& unit : units) {
        mCurPlyTm->trained[unit.mEntityID] = unit;
        awaited_.erase({MSG_DEF_S2C_526, unit.mEntityID});
    }
    got({});  // only now: whoever is complete is gone
}

void OpponentCollector::got(const Awaited& reply) {
    awaited_.erase(reply);
    if (!awaited_.empty() || !mCurPlyTm) return;
    const QvPlayerTeam complete = *std::exchange(mCurPlyTm, std::nullopt);
    events().raise(PVP_TEAM_EVENT, complete);
}

void OpponentCollector::clear_cur_pvp_player() {
    mCurPlyTm.reset();
    awaited_.clear();
}
