#pragma once

#include "net/message.h"

// The mail box. What the server's own mails say stands in a table; players' mails bring their words along.

/// A mail is known by its type and its number.
enum MailType : int32_t { MT_SYSTEM = 1, MT_USER = 2 };

enum MailState : int32_t { M_UNREAD = 0, M_READ = 1, M_Got = 2 };  // M_Got: what was attached is taken

struct MailName {
    int32_t mMailId = 0;
    MailType mMailType = MT_SYSTEM;
    void stream(Stream& s) { s(mMailId, mMailType); }
};

/// Something attached: its kind (GITYPE_*), its number, and what else the kind needs, in the order of the mail table.
struct MailItem {
    std::vector<int32_t> mPara;
    void stream(Stream& s) { s(mPara); }
};

struct SystemMail {
    int32_t mMailId = 0, mCfgID = 0;
    MailState mState = M_UNREAD;
    int32_t mTime = 0;
    std::vector<std::string> mConPara;  // words for the table's text
    std::vector<MailItem> mItems;       // beside those of the table
    void stream(Stream& s) { s(mMailId, mCfgID, mState, mTime, mConPara, mItems); }
};

struct PlayerMail {
    int32_t mMailId = 0;
    MailState mState = M_UNREAD;
    int32_t mTime = 0;
    int32_t mFPV = 0;  // seconds that it is kept
    int64_t mSenderId = 0;
    std::string mSenderName, mTitle, mContent;
    std::vector<MailItem> mItems;
    void stream(Stream& s) { s(mMailId, mState, mTime, mFPV, mSenderId, mSenderName, mTitle, mContent, mItems); }
};

inline constexpr int32_t MAIL_LIST_SEND = 601;
/// Asks for more mails: of each sort the smallest number that the client holds, 0 where it has none.
struct JexMsgMailListSend {
    static constexpr int kId = MAIL_LIST_SEND;
    static constexpr auto kName = "JexMsgMailListSend";
    static constexpr bool kGoesOn = true;
    int32_t mSysTimeId = 0, mDefTimeId = 0;  // unread or not taken: the server's, players'
    int32_t mSysReadId = 0, mDefReadId = 0;  // done with
    void stream(Stream& s) { s(mSysTimeId, mDefTimeId, mSysReadId, mDefReadId); }
};

enum MailPart : int32_t { MAIL_MORE = 1, MAIL_LAST = 2, MAIL_NO_MORE = 3 };  // MAIL_LAST: of this request

inline constexpr int32_t MAIL_LIST_RESULT = 602;
struct JexMsgMailListResult {
    static constexpr int kId = MAIL_LIST_RESULT;
    static constexpr auto kName = "JexMsgMailListResult";
    int32_t mRet = 0;
    MailPart isEnd = MAIL_NO_MORE;
    std::vector<SystemMail> mSystemMails;
    std::vector<PlayerMail> mPlayerMails;
    void stream(Stream& s) { s(mRet, isEnd, mSystemMails, mPlayerMails); }
    bool isLast() const { return isEnd >= MAIL_LAST; }
};

inline constexpr int32_t MAIL_READ_SEND = 603;
struct JexMsgMailReadSend {
    static constexpr int kId = MAIL_READ_SEND;
    static constexpr auto kName = "JexMsgMailReadSend";
    int32_t mMailId = 0;
    MailType mMailType = MT_SYSTEM;
    void stream(Stream& s) { s(mMailId, mMailType); }
};

inline constexpr int32_t MAIL_READ_RESULT = 604;
struct JexMsgMailReadResult {
    static constexpr int kId = MAIL_READ_RESULT;
    static constexpr auto kName = "JexMsgMailReadResult";
    int32_t mRet = 0, mMailId = 0;
    MailType mMailType = MT_SYSTEM;
    std::string mContent, mSender;
    void stream(Stream& s) { s(mRet, mMailId, mMailType, mContent, mSender); }
};

inline constexpr int32_t MAIL_GET_605 = 605;
/// Takes what is attached to one mail.
struct JexMsgMailGetSinge {
    static constexpr int kId = MAIL_GET_605;
    static constexpr auto kName = "JexMsgMailGetSinge";
    int32_t mMailId = 0;
    MailType mMailType = MT_SYSTEM;
    void stream(Stream& s) { s(mMailId, mMailType); }
};

inline constexpr int32_t MAIL_GET_606 = 606;
struct JexMsgMailGetSingeRst {
    static constexpr int kId = MAIL_GET_606;
    static constexpr auto kName = "JexMsgMailGetSingeRst";
    int32_t mRet = 0, mMailId = 0;
    MailType mMailType = MT_SYSTEM;
    void stream(Stream& s) { s(mRet, mMailId, mMailType); }
};

inline constexpr int32_t MAIL_DELETE_607 = 607;
struct JexMsgMailDelSinge {
    static constexpr int kId = MAIL_DELETE_607;
    static constexpr auto kName = "JexMsgMailDelSinge";
    int32_t mMailId = 0;
    MailType mMailType = MT_SYSTEM;
    void stream(Stream& s) { s(mMailId, mMailType); }
};

inline constexpr int32_t MAIL_DELETE_608 = 608;
struct JexMsgMailDelSingeRst {
    static constexpr int kId = MAIL_DELETE_608;
    static constexpr auto kName = "JexMsgMailDelSingeRst";
    int32_t mRet = 0, mMailId = 0;
    MailType mMailType = MT_SYSTEM;
    void stream(Stream& s) { s(mRet, mMailId, mMailType); }
};

inline constexpr int32_t MAIL_GET_SEND = 611;
/// Takes what is attached to these mails; to all when none is named.
struct JexMsgMailGetSend {
    static constexpr int kId = MAIL_GET_SEND;
    static constexpr auto kName = "JexMsgMailGetSend";
    std::vector<MailName> mMailList;
    void stream(Stream& s) { s(mMailList); }
};

inline constexpr int32_t MIAL_GET_RESULT = 612;
struct JexMsgMailGetResult {
    static constexpr int kId = MIAL_GET_RESULT;
    static constexpr auto kName = "JexMsgMailGetResult";
    int32_t mRet = 0;
    std::vector<MailName> mSucList, mFailList;
    void stream(Stream& s) { s(mRet, mSucList, mFailList); }
};

inline constexpr int32_t MAIL_DELETE_SEND = 613;
/// Deletes all mails that the player is done with.
struct JexMsgMailDeleteSend {
    static constexpr int kId = MAIL_DELETE_SEND;
    static constexpr auto kName = "JexMsgMailDeleteSend";
    void stream(Stream&) {}
};

inline constexpr int32_t MIAL_DELETE_RESULT = 614;
struct JexMsgMailDeleteResult {
    static constexpr int kId = MIAL_DELETE_RESULT;
    static constexpr auto kName = "JexMsgMailDeleteResult";
    int32_t mRet = 0;
    std::vector<MailName> mDelList;
    void stream(Stream& s) { s(mRet, mDelList); }
};
