#pragma once

#include "net/message.h"

// When this server was opened. Many events count their days from there.

inline constexpr int32_t MSG_SERCER_KF_C2S_967 = 967;
struct JexMsgServerKFDataMsg {
    static constexpr int kId = MSG_SERCER_KF_C2S_967;
    static constexpr auto kName = "JexMsgServerKFDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_SERCER_KF_S2C_968 = 968;
struct JexMsgServerKFDataMsgAck {
    static constexpr int kId = MSG_SERCER_KF_S2C_968;
    static constexpr auto kName = "JexMsgServerKFDataMsgAck";
    int32_t mServerTime = 0;  // server time; a day of the server begins at four in the morning
    int32_t mServerDay = 0;   // today, from 0
    void stream(Stream& s) { s(mServerTime, mServerDay); }
};
