#include "protocol/guild_life.h"

namespace {

/// Request and reply have bodies of their own for the same deeds.
template <class Contribution, class Daily, class DamageReward>
void stream_deed(Stream& s, GuildDeed deed, std::variant<std::monostate, Contribution, Daily, DamageReward>& body) {
    switch (deed) {
        case MOPT_EX_CONTRI: return s.body(body, {Contribution{}});
        case MOPT_EX_DAILY: return s.body(body, {Daily{}});
        case MOPT_EX_MW_AWARD: return s.body(body, {DamageReward{}});
    }
    s.body(body, {std::monostate{}});
}

}  // namespace

void JexMsgUnOPTExSend::stream(Stream& s) {
    s(mUid, mUnionId, mOptType);
    stream_deed(s, mOptType, mBody);
}

void JexMsgUnOPTExGet::stream(Stream& s) {
    s(mUnionId, mOptType, mRet);
    stream_deed(s, mOptType, mBody);
    s(mULv, mUContri);
}

void add_guild_life_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgMeSubInfoSend, JexMsgLogSend, JexMsgURankHurtReq, JexMsgPRankHurtReq>();
    all.add<JexMsgMeSubInfoGet, JexMsgUnOPTExSend, JexMsgUnOPTExGet, JexMsgDuneSend, JexMsgDuneGet, JexMsgLogGet,
            JexMsgURankHurtRet, JexMsgPRankHurtRet>();
}
