#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The destiny tarot: cards drawn for coins that its tasks bring.

inline constexpr int32_t MSG_TAROT_C2S_1157 = 1157;
struct JexMsgActTarotDataMsg {
    static constexpr int kId = MSG_TAROT_C2S_1157;
    static constexpr auto kName = "JexMsgActTarotDataMsg";
    void stream(Stream&) {}
};

struct TarotCard {
    int32_t mRewID = 0;
    int32_t mState = 0;  // 1: drawn
    void stream(Stream& s) { s(mRewID, mState); }
};

inline constexpr int32_t MSG_TAROT_S2C_1158 = 1158;
struct JexMsgActTarotDataMsgAck {
    static constexpr int kId = MSG_TAROT_S2C_1158;
    static constexpr auto kName = "JexMsgActTarotDataMsgAck";
    int32_t mRet = 0;
    int32_t mDay = 0;                      // of the event, from 1
    std::vector<TarotCard> mRewList;       // of this round
    std::map<int32_t, int32_t> mGiftList;  // by gift: how many have been bought today
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s(mRet, mDay, mRewList, mGiftList, mTaskList); }
};

inline constexpr int32_t MSG_TAROT_C2S_1159 = 1159;
/// Draws a card.
struct JexMsgActTarotOpMsg {
    static constexpr int kId = MSG_TAROT_C2S_1159;
    static constexpr auto kName = "JexMsgActTarotOpMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_TAROT_S2C_1160 = 1160;
struct JexMsgActTarotOpMsgAck {
    static constexpr int kId = MSG_TAROT_S2C_1160;
    static constexpr auto kName = "JexMsgActTarotOpMsgAck";
    int32_t mRet = 0, mRewID = 0;
    void stream(Stream& s) { s(mRet, mRewID); }
};

inline constexpr int32_t MSG_TAROT_C2S_1161 = 1161;
struct JexMsgActTarotTaskMsg {
    static constexpr int kId = MSG_TAROT_C2S_1161;
    static constexpr auto kName = "JexMsgActTarotTaskMsg";
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mTaskList); }
};

inline constexpr int32_t MSG_TAROT_S2C_1162 = 1162;
struct JexMsgActTarotTaskMsgAck {
    static constexpr int kId = MSG_TAROT_S2C_1162;
    static constexpr auto kName = "JexMsgActTarotTaskMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mRet, mTaskList); }
};
