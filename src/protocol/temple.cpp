#include "protocol/temple.h"

void JexOpHeroMsg::stream(Stream& s) {
    s(mOpType);
    switch (mOpType) {
        case E_HT_TYPE::UNLOCK: s(mUnlockType, mUnlockNum); break;
        case E_HT_TYPE::ADDHERO: s(mPos, mHeroID); break;
        case E_HT_TYPE::REMOVEHERO: s(mPos, mUnloadEquip); break;
        case E_HT_TYPE::UNCD:
        case E_HT_TYPE::REFRESHCELL: s(mPos); break;
        case E_HT_TYPE::LIMIT:
        case E_HT_TYPE::LVUP: break;
    }
}

void JexHeroInfoChangeAck::stream(Stream& s) {
    s(mProType);
    const Data kinds[] = {{}, TempleCells{}, TemplePriests{}, TempleLevel{}};
    s.body(mProData, mProType >= 1 && mProType <= 3 ? kinds[mProType] : Data{});
    s(mReason, mIsEnd);
}

void TempleStarItem::stream(Stream& s, int32_t kind) {
    s(mStarID, mPhase, mLv);
    if (!s.reading()) return;
    if (mStarID <= 0 && kind >= 1 && kind <= 5) mStarID = kind * 100 + 1;
    if (mPhase <= 0) mPhase = 1;
}

void JexGetStarTempleMsgAck::stream(Stream& s) {
    for (int32_t kind = 1; kind <= 5; ++kind) starTempleList[kind - 1].stream(s, kind);
}

void add_temple_messages(MessageCatalogue& all) {
    all.add_questions<JexGetHeroTempleMsg, JexGetStarTempleMsg>();
    all.add<JexGetHeroTempleMsgAck, JexOpHeroMsg, JexOpHeroMsgAck, JexHeroInfoChangeAck, JexGetStarTempleMsgAck,
            JexLightStarMsg, JexLightStarMsgAck>();
}
