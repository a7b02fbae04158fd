#pragma once

#include <map>
#include <optional>
#include <set>
#include <utility>

#include "base/event.h"
#include "net/message_node.h"
#include "player/bag_hero.h"
#include "player/battle_team.h"
#include "player/bonus_source.h"
#include "protocol/building.h"
#include "protocol/hero.h"
#include "protocol/training.h"

struct QvRobotDT;

/// The other side of a duel, a player or a robot: his formations, their units, his castle and archers. His temple,
/// statues and gems aren't known, and add nothing.
struct QvPlayerTeam : BonusSource {
    std::optional<int32_t> mRobotId;
    int64_t mPlyID = 0;
    std::vector<QvBatTeam> mArryT;
    int32_t mArchLv = 0, mCastleLv = 0;     // 0: he has none
    std::map<int64_t, QvBagHERO> mHeroBag;  // by db id, which is the unit's for all but a player's heroes
    int32_t mCurKind = 0;
    int64_t mCurPower = 0;

    // Robots only
    int32_t mFrameId = 0, mHeadId = 0, mRobotLv = 0;
    std::string mRobotName;

    /// False, and nobody to fight, where the table has no such robot.
    bool init_robot_player(int32_t battle_kind, int32_t robot, int64_t player);
    void use_local_props();  // castle and archers like the player's own
    bool is_real_player() const { return !mRobotId; }

    void push_one_team(QvBatTeam team);
    /// The one for this kind of battle, else any for that purpose.
    const QvBatTeam* get_player_team(int32_t purpose, int32_t kind) const;
    const QvBatTeam* get_team_of(int32_t purpose) const;

    void add_player_hero(QvBagHERO unit);
    const QvBagHERO* get_player_hero(int64_t unit) const;
    bool ref_member_heros(int64_t player, const std::vector<UserHeroRecord>& heroes);  // false: they aren't his
    void ref_member_training(TrainingType kind, const std::vector<TrainingEntity>& units);
    void ref_member_building(const JexBuildDetailMsgAck& building);

    int64_t get_pk_team_power() const { return mCurPower; }
    void set_pk_team_power(int64_t power) { mCurPower = power; }
};

/// A robot's heroes, for its card.
std::vector<QvBagHERO> make_bag_robot_heros(const QvRobotDT& robot);

inline constexpr EventKey<QvPlayerTeam> PVP_TEAM_EVENT{"PVP_TEAM_EVENT"};  // he is complete
/// He won't be: the server has refused or kept silent. The player has been told. It carries his id.
inline constexpr EventKey<int64_t> PVP_TEAM_FAILED{"PVP_TEAM_FAILED"};

/// Fetches another player's formations, then the units that defend him. One of the two events above follows.
///
///     listen(PVP_TEAM_EVENT, [this](const QvPlayerTeam& him) { challenge(him); });
///     opponent_collector().fetch({.mUid = player, .mKindID = BAT_KND_PvP1});
class OpponentCollector {
public:
    OpponentCollector();

    void fetch(const JxTeamGetReq& ask);  // in place of whoever was awaited
    /// The same for a caller who asks the server in another way.
    void expect(int64_t player, int32_t battle_kind);
    const QvPlayerTeam* get_cur_pvp_player() const { return mCurPlyTm ? &*mCurPlyTm : nullptr; }  // so far
    void clear_cur_pvp_player();  // the player has left the arena; no event follows

private:
    using Awaited = std::pair<int, int64_t>;  // a kind of reply, and whose
    struct Expected {
        int64_t player = 0;
        int32_t kind = 0;
    };

    void take_teams(const JxTeamGetRst& reply);
    void req_team_member_data(const QvBatTeam& team);
    void take_trained(int64_t player, TrainingType kind, const std::vector<TrainingEntity>& units);
    void got(const Awaited& reply);
    void be_patient();  // anew with each answer: there are a dozen
    void give_up();
    bool is_about_him(int64_t player) const { return mCurPlyTm && mCurPlyTm->mPlyID == player; }

    QvMsgNode node_;
    Subscription breaks_, patience_;
    std::optional<Expected> expected_;
    std::optional<QvPlayerTeam> mCurPlyTm;
    std::set<Awaited> mMsgRun;
};
inline OpponentCollector& opponent_collector() { return session().get<OpponentCollector>(); }
inline void clear_pk_battle_player() { opponent_collector().clear_cur_pvp_player(); }
