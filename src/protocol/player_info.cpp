#include "protocol/player_info.h"

#include <algorithm>

namespace {

constexpr size_t kMostCards = 100;

/// Power needs more room than the rest.
void stream_value(Stream& s, PLAYER_OP_TYPE_EX type, int64_t& value) {
    if (type == PLAYER_OP_TYPE_EX::POWER) return s(value);
    auto small = static_cast<int32_t>(value);
    s(small);
    value = small;
}

}  // namespace

void JexMsgPlayerInfoOP::stream(Stream& s) {
    s(mUid, mOpType);
    stream_value(s, mOpType, mPara);
    s(mSystemStr);
}

void JexMsgPlayerInfoOPACK::stream(Stream& s) {
    s(mUid, mOpType);
    stream_value(s, mOpType, mPara);
}

void JexMsgPlayerListInfo::stream(Stream& s) {
    std::vector<int64_t> some(mUidList.begin(),
                              mUidList.begin() + static_cast<long>(std::min(mUidList.size(), kMostCards)));
    s(mType, some, mExtra);
    if (s.reading()) mUidList = std::move(some);
}

void add_player_info_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgPlayerListInfo, JexMsgHeadFrameReq, JexMsgPlayerInfo>();
    all.add<JxMsgOpPlayerInfo, JxMsgOpPlayerInfoACK, JexMsgPlayerInfoACK, JexMsgPlayerInfoOP, JexMsgPlayerInfoOPACK,
            JexMsgPlayerListInfoACK, JexMsgHeadFrameRet>();
}
