#include "protocol/battle.h"

void BatMsgCSStart::stream(Stream& s) {
    s(mUid, mTeamID, mSvrBat, mIdOfSys);
    s.body(mStarArg, start_arg(mSvrBat));
}

void BatMsgCSOver::stream(Stream& s) {
    s(mUid, mBatUID, mSvrBat, mIdOfSys, mRewType, mVictory, mTotalNum, mKillNum);
    s.body(mOverArg, over_arg(mSvrBat));
}

void add_battle_messages(MessageCatalogue& all) {
    all.add_questions<BatMsgCSRank>();
    all.add<BatMsgCSStart, BatMsgSCStart, BatMsgCSOver, BatMsgSCOver, BatANOverPVP, BatMsgSCRank, BatMsgCSJump,
            BatMsgSCJump, ArenCSJump, ArenSCJump>();
}
