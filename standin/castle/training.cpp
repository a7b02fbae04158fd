// Leaders, armies and archers, whom the player trains.

#include "protocol/training.h"

#include "standin/server.h"

void answer_training(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexGetTrainingEntityMsg& ask) {
        return JexGetTrainingEntityMsgAck{ask.mUid, ask.mEntityType, account.trained[ask.mEntityType]};
    });
    servers.on([&](const JexTrainingOpMsg& ask) {
        JexTrainingOpMsgAck done{ask.mUid, ask.mOptType, ask.mEntityType, ask.mEntityID, 0, 1};
        for (TrainingEntity& entity : account.trained[ask.mEntityType]) {
            if (entity.mEntityID != ask.mEntityID) continue;
            int32_t& level = ask.mOptType == TrainingOpType::LEADUP ? entity.mLeaderLv : entity.mLv;
            done.mOptEndLv = ++level;
            done.mRet = 0;
        }
        return done;
    });
}
