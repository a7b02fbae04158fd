#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Chests that members of a guild share with each other.

enum GuildChestOpt : int32_t { GUILD_CHESTS_ASK = 0, GUILD_CHESTS_CLEAR = 1 };  // all but those still to be taken

inline constexpr int32_t MSG_C2S_4033 = 4033;
struct MsgCSKaoSHInit {
    static constexpr int kId = MSG_C2S_4033;
    static constexpr auto kName = "CSKaoSHInit";
    int64_t mClubID = 0;
    GuildChestOpt mOptType = GUILD_CHESTS_ASK;
    void stream(Stream& s) { s(mClubID, mOptType); }
};

enum GuildChestState : int32_t { CHEST_INVALID = 0, CHEST_READY = 1, CHEST_TAKEN = 2, CHEST_EXPIRED = 3 };

struct KaoBxInf {
    int64_t mLogicId = 0;
    std::string mNickfrm;  // who shared it
    std::vector<CfgCountPair> mItms;
    int32_t mBobId = 0;
    int32_t mExpired = 0;  // server time
    GuildChestState mBxState = CHEST_INVALID;
    void stream(Stream& s) { s(mLogicId, mNickfrm, mItms, mBobId, mExpired, mBxState); }
};

// What the chest shows at a time of the server.
bool is_out_expired(const KaoBxInf& chest, int64_t now);  // can't be taken any more
std::string get_sta_tips(const KaoBxInf& chest, int64_t now);
std::string get_left_times(const KaoBxInf& chest, int64_t now);

inline constexpr int32_t MSG_S2C_4034 = 4034;
struct MsgSCKaoSHInit {
    static constexpr int kId = MSG_S2C_4034;
    static constexpr auto kName = "SCKaoSHInit";
    int32_t mCodes = 0;
    int64_t mClubID = 0;
    int32_t mSuperPNT = 0, mSuperBox = 0;  // points, chests that they bring
    std::vector<KaoBxInf> mDatas;
    int32_t mEnd = 1;
    void stream(Stream& s);
    bool isLast() const { return mEnd == 1; }
};

inline constexpr int32_t MSG_S2C_4036 = 4036;
struct MsgSCKaoSHRef {
    static constexpr int kId = MSG_S2C_4036;
    static constexpr auto kName = "SCKaoSHRef";
    int64_t mClubID = 0;
    int32_t mSuperPNT = 0, mSuperBox = 0;
    std::vector<KaoBxInf> mDatas;
    void stream(Stream& s);
};

inline constexpr int32_t MSG_C2S_4037 = 4037;
struct MsgCSKaoSHGet {
    static constexpr int kId = MSG_C2S_4037;
    static constexpr auto kName = "CSKaoSHGet";
    int64_t mClubID = 0, mLgicId = 0;
    void stream(Stream& s) { s(mClubID, mLgicId); }
};

inline constexpr int32_t MSG_S2C_4038 = 4038;
struct MsgSCKaoSHGet {
    static constexpr int kId = MSG_S2C_4038;
    static constexpr auto kName = "SCKaoSHGet";
    int32_t mCodes = 0;
    int64_t mClubID = 0, mLgicId = 0;
    void stream(Stream& s) { s(mCodes, mClubID, mLgicId); }
};
