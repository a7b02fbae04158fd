#pragma once

#include "net/message.h"

// The way into the game: the login server (101 to 106), then the game server (201, 202) and what it has to announce.

inline constexpr int32_t LGNSVR_CS_LOGIN = 101;
struct JxMsgLoginCS {
    static constexpr int kId = LGNSVR_CS_LOGIN;
    static constexpr auto kName = "LoginCS";
    std::string mTokenStr;  // from the web service
    int64_t mUid = 0;       // the account's id
    void stream(Stream& s) { s(mTokenStr, mUid); }
};

inline constexpr int32_t LGNSVR_SC_ENTER = 102;
struct JxMsgLoginSC {
    static constexpr int kId = LGNSVR_SC_ENTER;
    static constexpr auto kName = "LoginSC";
    int8_t mRet = 0;  // 1: welcome
    int64_t mUid = 0;
    std::string mTokenStr;  // the game server asks for this one
    void stream(Stream& s) { s(mRet, mUid, mTokenStr); }
};

inline constexpr int32_t SELECET_SERVICE_MSG = 103;
struct JxMsgSelectServiceCS {
    static constexpr int kId = SELECET_SERVICE_MSG;
    static constexpr auto kName = "SelectServiceCS";
    int64_t mUid = 0;
    int32_t mWholdId = 0;  // the server that the player chose
    void stream(Stream& s) { s(mUid, mWholdId); }
};

inline constexpr int32_t SELECET_SERVICE_MSG_ACK = 104;
struct JxMsgSelectServiceSC {
    static constexpr int kId = SELECET_SERVICE_MSG_ACK;
    static constexpr auto kName = "SelectServiceSC";
    int8_t mRet = 0;
    int64_t mUid = 0, mRoleId = 0;
    int32_t mWholdId = 0;
    std::string mIpStr;  // where the game server is
    int32_t mPort = 0;
    void stream(Stream& s) { s(mRet, mUid, mRoleId, mWholdId, mIpStr, mPort); }
};

inline constexpr int32_t MY_SERVER_CS_MSG = 105;
struct JxMsgHistorySvrCS {
    static constexpr int kId = MY_SERVER_CS_MSG;
    static constexpr auto kName = "HistorySvrCS";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

/// A server on which the account has a role.
struct QvMySvrInf {
    int32_t mSvrID = 0;
    int32_t mLevel = 1;
    std::string mNick;
    void stream(Stream& s) { s(mSvrID, mLevel, mNick); }
};

inline constexpr int32_t MY_SERVER_SC_MSG = 106;
struct JxMsgHistorySvrSC {
    static constexpr int kId = MY_SERVER_SC_MSG;
    static constexpr auto kName = "HistorySvrSC";
    int64_t mUid = 0;
    std::vector<QvMySvrInf> mMySvrInf;
    void stream(Stream& s) { s(mUid, mMySvrInf); }
};

inline constexpr int32_t MSG_SC_200 = 200;
/// The server ends the game for this player.
struct MsgRepeatAcSC {
    static constexpr int kId = MSG_SC_200;
    static constexpr auto kName = "RepeatAcSC";
    int32_t mReloginTM = 0;
    int32_t mTypeOP = 0;  // 0: somebody logged in elsewhere, 1: the server closes
    void stream(Stream& s) { s(mReloginTM, mTypeOP); }
};

inline constexpr int32_t get_login_version() { return 155; }

inline constexpr int32_t BLOCK_CS_LOGIN = 201;
struct JxMsgLgnBlockCS {
    static constexpr int kId = BLOCK_CS_LOGIN;
    static constexpr auto kName = "LoginCS";
    static constexpr bool kWatched = false, kResent = false;
    std::string mTokenStr;
    int64_t mUid = 0, mRoleId = 0;
    int32_t mCurVer = get_login_version();
    void stream(Stream& s) { s(mTokenStr, mUid, mRoleId, mCurVer); }
};

inline constexpr int32_t BLOCK_CS_QUIT = 1503;  // no message has it: a client leaves by hanging up

inline constexpr int32_t BLOCK_SC_ENTER = 202;
struct JxMsgLgnBlockSC {
    static constexpr int kId = BLOCK_SC_ENTER;
    static constexpr auto kName = "LoginSC";
    static constexpr bool kToast = false;  // a refusal gets a box of its own
    int8_t mRet = 0;                       // 1: welcome, -2: the account is disabled, -3: the client is too old
    std::string mNickName;                 // "": a new role that wants a name
    int32_t mRegist = 0;
    std::string mPIcom;   // the head picture's id, "" for none
    int32_t mRoleTM = 0;  // when the role was made
    void stream(Stream& s) { s(mRet, mNickName, mRegist, mPIcom, mRoleTM); }
};

inline constexpr int32_t MSG_DEF_C2S_211 = 211;
struct JxMsgNoticeCS {
    static constexpr int kId = MSG_DEF_C2S_211;
    static constexpr auto kName = "NoticeCS";
    void stream(Stream&) {}
};

struct NetNotice {
    int32_t mNotId = 0;
    int32_t mState = 0;    // 0: withdrawn
    int32_t mPlayNum = 0;  // so often between begin and end; 0: every minute
    int32_t mBeginTM = 0, mEndTime = 0;
    std::string mTitle, mMsgMY;
    int32_t mNotUI = 0;
    void stream(Stream& s) { s(mNotId, mState, mPlayNum, mBeginTM, mEndTime, mTitle, mMsgMY, mNotUI); }
    bool operator==(const NetNotice&) const = default;
};

inline constexpr int32_t MSG_DEF_S2C_212 = 212;
struct JxMsgNoticeSC {
    static constexpr int kId = MSG_DEF_S2C_212;
    static constexpr auto kName = "NoticeSC";
    std::vector<NetNotice> mNotices;
    void stream(Stream& s) { s(mNotices); }
};
