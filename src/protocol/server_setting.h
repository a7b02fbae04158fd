#pragma once

#include "net/message.h"

// Settings that follow the player from device to device.

inline constexpr int32_t MSG_SETTING_C2S_427 = 427;
struct JexMsgSettingDataMsg {
    static constexpr int kId = MSG_SETTING_C2S_427;
    static constexpr auto kName = "JexMsgSettingDataMsg";
    void stream(Stream&) {}
};

struct ServerSetting {
    int32_t mType = 0, mVal = 0;
    void stream(Stream& s) { s(mType, mVal); }
};

inline constexpr int32_t MSG_SETTING_S2S_428 = 428;
struct JexMsgSettingDataMsgAck {
    static constexpr int kId = MSG_SETTING_S2S_428;
    static constexpr auto kName = "JexMsgSettingDataMsgAck";
    int32_t mRet = 0;
    std::vector<ServerSetting> mStateList;  // of two with the same type the later one counts
    void stream(Stream& s) { s(mRet, mStateList); }
};

inline constexpr int32_t MSG_SETTING_C2S_429 = 429;
struct JexMsgSettingSaveMsg {
    static constexpr int kId = MSG_SETTING_C2S_429;
    static constexpr auto kName = "JexMsgSettingSaveMsg";
    int32_t mType = 0, mVal = 0;
    void stream(Stream& s) { s(mType, mVal); }
};

inline constexpr int32_t MSG_SETTING_S2S_430 = 430;
struct JexMsgSettingSaveMsgAck {
    static constexpr int kId = MSG_SETTING_S2S_430;
    static constexpr auto kName = "JexMsgSettingSaveMsgAck";
    int32_t mRet = 0, mType = 0, mVal = 0;
    void stream(Stream& s) { s(mRet, mType, mVal); }
};
