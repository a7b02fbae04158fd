#pragma once

#include <optional>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/arena.h"
#include "protocol/records.h"

class QvMsgNode;
struct ArenSCJump;

inline constexpr EventKey<> ARENA_BRIEF_UPDATE{"ARENA_BRIEF_UPDATE"};  // rank, season, the week's count
inline constexpr EventKey<> ARENA_NOR_UPDATE{"ARENA_NOR_UPDATE"};      // anything
inline constexpr EventKey<> NOR_PLAYER_UPDATE{"NOR_PLAYER_UPDATE"};    // the opponents
inline constexpr EventKey<> ITEM_NUM_UPDATE{"ITEM_NUM_UPDATE"};        // tickets were bought
inline constexpr EventKey<> RANK_LIST_UPDATE{"RANK_LIST_UPDATE"};      // the ranking has told the player's rank

/// The player in the arena: his score, his tries, and whom he may challenge.
class ArenaModel {
public:
    void hear(QvMsgNode& world);

    bool is_asked_for() const;  // and the answer is on its way
    int32_t get_areNScore() const { return areNScore; }
    int32_t get_join_count() const { return mAreJoin; }    // challenges ever,
    int32_t get_areNNum() const { return areNNum; }        // this week,
    int32_t get_areFreeNum() const { return areFreeNum; }  // and free ones left today
    int32_t get_sesEndTime() const { return sesEndTime; }
    int32_t get_rankId() const { return rankId; }  // 0: none
    int32_t get_mBatCnt() const { return mBatCnt; }
    const std::vector<ArenaUser>& get_arePlayers() const { return arePlayers; }  // the highest score first
    std::optional<RewardState> getBoxDataById(int32_t chest) const;

    void set_rankId(int32_t rank);

    void sendArenaReq() const;
    void sendABriefReq() const;
    void ask_after_challenge() const;  // for all that a challenge changes

private:
    void take(const JxMsgArenaRst& arena);
    void take(const JxMsgABriefRst& brief);
    void take(const ArenSCJump& quick) const;
    void take_opponents(std::vector<ArenaUser> players);

    int32_t areNScore = 0, mAreJoin = 0, areNNum = 0, areFreeNum = 0;
    int32_t sesEndTime = 0, rankId = 0, mBatCnt = 0;
    std::vector<ArenaUser> arePlayers;
};
inline ArenaModel& arena_model() { return session().get<ArenaModel>(); }

int32_t weekly_goal();  // of challenges
