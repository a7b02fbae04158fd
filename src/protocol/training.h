#pragma once

#include "net/message.h"

// The training ground with the player's leaders, archers and expedition armies. A unit's id there is its unit's id in
// the tables.

/// Kinds of units that train, numbered like all units.
enum class TrainingType : int32_t { LEAD = 2, ARMY = 4, ARCHER = 7 };
bool can_train(TrainingType type);

enum class TrainingOpType : int32_t { UNLOCK = 1, LVUP = 2, LEADUP = 3 };

struct TrainingEntity {
    int32_t mLv = 0, mEntityID = 0;
    int32_t mLeaderLv = 0;  // how many a leader commands; leaders only
};

inline constexpr int32_t GET_TRAINING_ENTITY_MSG = 521;
struct JexGetTrainingEntityMsg {
    static constexpr int kId = GET_TRAINING_ENTITY_MSG;
    static constexpr auto kName = "JexGetTrainingEntityMsg";
    int64_t mUid = 0;
    TrainingType mEntityType = {};
    void stream(Stream& s) { s(mUid, mEntityType); }
};

inline constexpr int32_t GET_TRAINING_ENTITY_MSG_ACK = 522;
/// All units of one kind, the player's own or another's.
struct JexGetTrainingEntityMsgAck {
    static constexpr int kId = GET_TRAINING_ENTITY_MSG_ACK;
    static constexpr auto kName = "JexGetTrainingEntityMsgAck";
    int64_t mUid = 0;
    TrainingType mEntityType = {};
    std::vector<TrainingEntity> mEntityList;
    void stream(Stream& s);
};

inline constexpr int32_t TRAINING_ENTITY_OP_MSG = 523;
struct JexTrainingOpMsg {
    static constexpr int kId = TRAINING_ENTITY_OP_MSG;
    static constexpr auto kName = "JexTrainingOpMsg";
    int64_t mUid = 0;
    TrainingOpType mOptType = {};
    TrainingType mEntityType = {};
    int32_t mEntityID = 0;
    void stream(Stream& s) { s(mUid, mOptType, mEntityType, mEntityID); }
};

inline constexpr int32_t TRAINING_ENTITY_OP_MSG_ACK = 524;
struct JexTrainingOpMsgAck {
    static constexpr int kId = TRAINING_ENTITY_OP_MSG_ACK;
    static constexpr auto kName = "JexTrainingOpMsgAck";
    int64_t mUid = 0;
    TrainingOpType mOptType = {};
    TrainingType mEntityType = {};
    int32_t mEntityID = 0;
    int32_t mOptEndLv = 0;  // the new level, for LEADUP that of command
    int32_t mRet = 0;
    void stream(Stream& s) { s(mUid, mOptType, mEntityType, mEntityID, mOptEndLv, mRet); }
};

inline constexpr int32_t MSG_DEF_C2S_525 = 525;
struct JexGetTrainEntityXCS {
    static constexpr int kId = MSG_DEF_C2S_525;
    static constexpr auto kName = "GetTrainEntityXCS";
    int64_t mUid = 0;
    TrainingType mEntityType = {};
    int32_t mEntityID = 0;
    void stream(Stream& s) { s(mUid, mEntityType, mEntityID); }
};

inline constexpr int32_t MSG_DEF_S2C_526 = 526;
/// One unit; none where its kind is unknown.
struct JexRltTrainEntityXSC {
    static constexpr int kId = MSG_DEF_S2C_526;
    static constexpr auto kName = "RltTrainEntityXSC";
    int64_t mUid = 0;
    TrainingType mEntityType = {};
    std::vector<TrainingEntity> mEntityList;
    void stream(Stream& s);
};
