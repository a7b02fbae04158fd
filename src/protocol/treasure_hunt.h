#pragma once

#include "net/message.h"

// Two daily activities: the treasure hunt under 36 cards a floor, and the exchange of what activities bring.

inline constexpr int32_t MSG_XUNBAO_C2S_1061 = 1061;
struct JexMsgTreasureDataMsg {
    static constexpr int kId = MSG_XUNBAO_C2S_1061;
    static constexpr auto kName = "JexMsgTreasureDataMsg";
    int32_t mActID = 0;
    void stream(Stream& s) { s(mActID); }
};

inline constexpr int32_t MSG_XUNBAO_S2C_1062 = 1062;
struct JexMsgTreasureDataMsgAck {
    static constexpr int kId = MSG_XUNBAO_S2C_1062;
    static constexpr auto kName = "JexMsgTreasureDataMsgAck";
    int32_t mRet = 0;
    int32_t mActID = 0;
    int32_t mLevel = 0;                    // the floor
    std::vector<int32_t> mItemList;        // the three treasures that the player wants here; empty: not chosen yet
    std::vector<int32_t> mSelList;         // what each card showed: 0 nothing yet, above 100000 a treasure, else coins
    std::map<int32_t, int32_t> mGiftList;  // by gift of the event's offers: how many have been bought
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mLevel, mItemList, mSelList, mGiftList);
    }
};

inline constexpr int32_t MSG_XUNBAO_C2S_1063 = 1063;
/// Chooses the three treasures of a floor.
struct JexMsgTreasureSelMsg {
    static constexpr int kId = MSG_XUNBAO_C2S_1063;
    static constexpr auto kName = "JexMsgTreasureSelMsg";
    int32_t mActID = 0;
    std::vector<int32_t> mSelList;
    void stream(Stream& s) { s(mActID, mSelList); }
};

inline constexpr int32_t MSG_XUNBAO_S2C_1064 = 1064;
struct JexMsgTreasureSelMsgAck {
    static constexpr int kId = MSG_XUNBAO_S2C_1064;
    static constexpr auto kName = "JexMsgTreasureSelMsgAck";
    int32_t mRet = 0, mActID = 0;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID);
    }
};

inline constexpr int32_t MSG_XUNBAO_C2S_1065 = 1065;
/// Turns a card.
struct JexMsgTreasureOpenMsg {
    static constexpr int kId = MSG_XUNBAO_C2S_1065;
    static constexpr auto kName = "JexMsgTreasureOpenMsg";
    int32_t mActID = 0;
    int32_t mIdx = 0;  // from 0
    void stream(Stream& s) { s(mActID, mIdx); }
};

inline constexpr int32_t MSG_XUNBAO_S2C_1066 = 1066;
struct JexMsgTreasureOpenMsgAck {
    static constexpr int kId = MSG_XUNBAO_S2C_1066;
    static constexpr auto kName = "JexMsgTreasureOpenMsgAck";
    int32_t mRet = 0, mActID = 0, mIdx = 0, mItemID = 0, mItemNum = 0;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mIdx, mItemID, mItemNum);
    }
};

enum TreasureGate : int32_t { TREASURE_STAY = 0, TREASURE_NEXT_FLOOR = 1 };

inline constexpr int32_t MSG_XUNBAO_C2S_1067 = 1067;
/// Answers a gate that was under a card.
struct JexMsgTreasureGoMsg {
    static constexpr int kId = MSG_XUNBAO_C2S_1067;
    static constexpr auto kName = "JexMsgTreasureGoMsg";
    int32_t mActID = 0;
    TreasureGate mOp = TREASURE_STAY;
    void stream(Stream& s) { s(mActID, mOp); }
};

inline constexpr int32_t MSG_XUNBAO_S2C_1068 = 1068;
struct JexMsgTreasureGoMsgAck {
    static constexpr int kId = MSG_XUNBAO_S2C_1068;
    static constexpr auto kName = "JexMsgTreasureGoMsgAck";
    int32_t mRet = 0, mActID = 0;
    TreasureGate mOp = TREASURE_STAY;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mOp);
    }
};

inline constexpr int32_t MSG_DUI_HUAN_C2S_1069 = 1069;
struct JexMsgActDuiHuanDataMsg {
    static constexpr int kId = MSG_DUI_HUAN_C2S_1069;
    static constexpr auto kName = "JexMsgActDuiHuanDataMsg";
    int32_t mActID = 0;
    void stream(Stream& s) { s(mActID); }
};

inline constexpr int32_t MSG_DUI_HUAN_S2C_1070 = 1070;
struct JexMsgActDuiHuanDataMsgAck {
    static constexpr int kId = MSG_DUI_HUAN_S2C_1070;
    static constexpr auto kName = "JexMsgActDuiHuanDataMsgAck";
    int32_t mRet = 0;
    int32_t mActID = 0;
    std::map<int32_t, int32_t> mItemList;  // by entry: how often it has been exchanged
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mItemList);
    }
};

inline constexpr int32_t MSG_DUI_HUAN_C2S_1071 = 1071;
struct JexMsgActDuiHuanGetMsg {
    static constexpr int kId = MSG_DUI_HUAN_C2S_1071;
    static constexpr auto kName = "JexMsgActDuiHuanGetMsg";
    int32_t mActID = 0, mItemID = 0, mNum = 0;
    void stream(Stream& s) { s(mActID, mItemID, mNum); }
};

inline constexpr int32_t MSG_DUI_HUAN_S2C_1072 = 1072;
struct JexMsgActDuiHuanGetMsgAck {
    static constexpr int kId = MSG_DUI_HUAN_S2C_1072;
    static constexpr auto kName = "JexMsgActDuiHuanGetMsgAck";
    int32_t mRet = 0, mActID = 0, mItemID = 0, mNum = 0;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mItemID, mNum);
    }
};
