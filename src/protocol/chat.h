#pragma once

#include "net/message.h"

// Chat: channels, private conversations, unread lines.

enum ChatChannel : int32_t { CHAT_WORLD = 1, CHAT_SYSTEM = 2, CHAT_GUILD = 3, CHAT_PRIVATE = 4, CHAT_KUAFU = 5 };

// A conversation's id is the other player's in private, the guild's in the guild, else 0.

inline constexpr int32_t MSG_CHAT_C2S_5001 = 5001;
struct JexMsgChatUnreadNumMsg {
    static constexpr int kId = MSG_CHAT_C2S_5001;
    static constexpr auto kName = "JexMsgChatUnreadNumMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_CHAT_S2C_5002 = 5002;
struct JexMsgChatUnreadNumMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5002;
    static constexpr auto kName = "JexMsgChatUnreadNumMsgAck";
    std::map<int32_t, int32_t> mList;  // by ChatChannel: lines that the player hasn't read
    void stream(Stream& s) { s(mList); }
};

struct ChatLine {
    int64_t mMsgID = 0, mSenderUid = 0;
    int32_t mMsgTime = 0;
    std::string mMsgStr;
    void stream(Stream& s) { s(mMsgID, mSenderUid, mMsgTime, mMsgStr); }
};

inline constexpr int32_t MSG_CHAT_C2S_5003 = 5003;
/// Asks for the newest so many lines, or with a negative count for so many that are older than this one.
struct JexMsgChatDataMsg {
    static constexpr int kId = MSG_CHAT_C2S_5003;
    static constexpr auto kName = "JexMsgChatDataMsg";
    static constexpr bool kGoesOn = true;
    ChatChannel mChatType = CHAT_WORLD;
    int64_t mMsgID = 0;
    int32_t mMsgCount = 0;
    void stream(Stream& s) { s(mChatType, mMsgID, mMsgCount); }
};

inline constexpr int32_t MSG_CHAT_S2C_5004 = 5004;
struct JexMsgChatDataMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5004;
    static constexpr auto kName = "JexMsgChatDataMsgAck";
    ChatChannel mChatType = CHAT_WORLD;
    int64_t mMsgID = 0;
    int32_t mMsgCount = 0;            // as asked for
    std::vector<ChatLine> mChatList;  // the newest first
    int32_t mState = 1;               // 1: there are no older ones
    void stream(Stream& s) { s(mChatType, mMsgID, mMsgCount, mChatList, mState); }
};

inline constexpr int32_t MSG_CHAT_C2S_5005 = 5005;
/// Ends a private conversation.
struct JexMsgChatPrivateRemMsg {
    static constexpr int kId = MSG_CHAT_C2S_5005;
    static constexpr auto kName = "JexMsgChatPrivateRemMsg";
    int64_t mPlayerUid = 0;
    void stream(Stream& s) { s(mPlayerUid); }
};

inline constexpr int32_t MSG_CHAT_S2C_5006 = 5006;
struct JexMsgChatPrivateRemMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5006;
    static constexpr auto kName = "JexMsgChatPrivateRemMsgAck";
    int64_t mPlayerUid = 0;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mPlayerUid, mRet); }
};

inline constexpr int32_t MSG_CHAT_S2C_5008 = 5008;
/// New lines. In a private conversation the id can be the player's own: it is then the sender's that counts.
struct JexMsgChatGetMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5008;
    static constexpr auto kName = "JexMsgChatGetMsgAck";
    ChatChannel mChatType = CHAT_WORLD;
    int64_t mTalkID = 0;
    std::vector<ChatLine> mChatList;  // the oldest first
    void stream(Stream& s) { s(mChatType, mTalkID, mChatList); }
};

inline constexpr int32_t MSG_CHAT_C2S_5009 = 5009;
struct JexMsgChatSendMsg {
    static constexpr int kId = MSG_CHAT_C2S_5009;
    static constexpr auto kName = "JexMsgChatSendMsg";
    ChatChannel mChatType = CHAT_WORLD;
    int64_t mTalkID = 0;
    int32_t mShareF = 0;  // 1: the line shows a hero
    std::string mMsgStr;
    void stream(Stream& s) { s(mChatType, mTalkID, mShareF, mMsgStr); }
};

inline constexpr int32_t MSG_CHAT_S2C_5010 = 5010;
struct JexMsgChatSendMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5010;
    static constexpr auto kName = "JexMsgChatSendMsgAck";
    int32_t mRet = 0;
    ChatChannel mChatType = CHAT_WORLD;
    int64_t mMsgID = 0;
    void stream(Stream& s) { s(mRet, mChatType, mMsgID); }
};

inline constexpr int32_t MSG_CHAT_C2S_5011 = 5011;
/// The player has read everything there.
struct JexMsgChatReadNoticeMsg {
    static constexpr int kId = MSG_CHAT_C2S_5011;
    static constexpr auto kName = "JexMsgChatReadNoticeMsg";
    ChatChannel mChatType = CHAT_WORLD;
    int64_t mTalkID = 0;
    void stream(Stream& s) { s(mChatType, mTalkID); }
};

inline constexpr int32_t MSG_CHAT_S2C_5012 = 5012;
struct JexMsgChatReadNoticeMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5012;
    static constexpr auto kName = "JexMsgChatReadNoticeMsgAck";
    int32_t mRet = 0;
    ChatChannel mChatType = CHAT_WORLD;
    int64_t mTalkID = 0;
    void stream(Stream& s) { s(mRet, mChatType, mTalkID); }
};

inline constexpr int32_t MSG_CHAT_C2S_5013 = 5013;
struct JexMsgChatPrivateListMsg {
    static constexpr int kId = MSG_CHAT_C2S_5013;
    static constexpr auto kName = "JexMsgChatPrivateListMsg";
    void stream(Stream&) {}
};

struct ChatTalk {
    int64_t mTalkID = 0;
    int32_t mMsgCount = 0;  // unread
    void stream(Stream& s) { s(mTalkID, mMsgCount); }
};

inline constexpr int32_t MSG_CHAT_S2C_5014 = 5014;
struct JexMsgChatPrivateListMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5014;
    static constexpr auto kName = "JexMsgChatPrivateListMsgAck";
    int32_t mRet = 0;
    std::vector<ChatTalk> mTalkList;
    void stream(Stream& s) { s(mRet, mTalkList); }
};

inline constexpr int32_t MSG_CHAT_C2S_5015 = 5015;
struct JexMsgChatPrivateDataMsg {
    static constexpr int kId = MSG_CHAT_C2S_5015;
    static constexpr auto kName = "JexMsgChatPrivateDataMsg";
    static constexpr bool kGoesOn = true;
    int64_t mTalkID = 0, mMsgID = 0;
    int32_t mMsgCount = 0;
    void stream(Stream& s) { s(mTalkID, mMsgID, mMsgCount); }
};

inline constexpr int32_t MSG_CHAT_S2C_5016 = 5016;
struct JexMsgChatPrivateDataMsgAck {
    static constexpr int kId = MSG_CHAT_S2C_5016;
    static constexpr auto kName = "JexMsgChatPrivateDataMsgAck";
    int64_t mTalkID = 0;
    int64_t mMsgID = 0;
    int32_t mMsgCount = 0;
    std::vector<ChatLine> mChatList;
    int32_t mState = 1;
    void stream(Stream& s) { s(mTalkID, mMsgID, mMsgCount, mChatList, mState); }
};
