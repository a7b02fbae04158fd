#pragma once

#include <map>
#include <optional>
#include <set>
#include <utility>

#include "base/event.h"
#include "net/message_node.h"
#include "protocol/building.h"
#include "protocol/formation.h"
#include "protocol/hero.h"
#include "protocol/training.h"

/// Another player whom this one is about to fight: his formations, and every unit of the one that defends.
struct QvPlayerTeam {
    JxTeamGetRst teams;
    std::map<int64_t, UserHeroRecord> heroes;           // by id
    std::map<int32_t, TrainingEntity> trained;          // leaders and armies by unit
    std::map<int32_t, JexBuildDetailMsgAck> buildings;  // by unit
};
inline constexpr EventKey<QvPlayerTeam> PVP_TEAM_EVENT{"PVP_TEAM_EVENT"};  // he is complete
/// Another player's heroes, for whoever has asked for them outside an arena.
inline constexpr EventKey<JexUserHeroGetRst> HERO_INFO_DETAIL{"HERO_INFO_DETAIL"};

/// An arena asks for an opponent's formations (JxTeamGetReq); this asks for the units in them, one after the other, and
/// raises PVP_TEAM_EVENT when nothing is missing any more. One opponent at a time: others are ignored meanwhile.
class OpponentCollector {
public:
    OpponentCollector();
    const QvPlayerTeam* get_cur_pvp_player() const {
        return mCurPlyTm ? &*mCurPlyTm : nullptr;
    }                             // as far as he has come
    void clear_cur_pvp_player();  // the player has left the arena

private:
    using Awaited = std::pair<int, int64_t>;  // a kind of reply, and whose

    void ask_for(const QvTeamDT& team);
    void take_trained(int64_t player, const std::vector<TrainingEntity>& units);
    void got(const Awaited& reply);
    bool is_about_him(int64_t player) const { return mCurPlyTm && mCurPlyTm->teams.mPlyID == player; }

    QvMsgNode node_;
    Subscription breaks_;
    std::optional<QvPlayerTeam> mCurPlyTm;
    std::set<Awaited> awaited_;
};
inline OpponentCollector& opponent_collector() { return session().get<OpponentCollector>(); }
inline void clear_pk_battle_player() { opponent_collector().clear_cur_pvp_player(); }
