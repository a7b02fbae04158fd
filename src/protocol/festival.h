#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The festival event: its two shops and its voucher fragments. Its gifts are in good_gift.h, its card in week_card.h.

/// What the festival's replies say, also those with a mRet. Other codes are failures.
enum FestivalCode : int32_t { FESTIVAL_RUNS = 0, FESTIVAL_OVER = 4, FESTIVAL_NOT_YET = 5 };

struct FestivalShop {
    int32_t mCode = 0;
    std::map<int32_t, int32_t> mGifts;  // by gift: how many the player may still buy
    void stream(Stream& s) { s(mCode, mGifts); }
};

inline constexpr int32_t MSG_C2S_1213 = 1213;
struct CSLumOneYREQ {
    static constexpr int kId = MSG_C2S_1213;
    static constexpr auto kName = "CSLumOneYREQ";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_S2C_1214 = 1214;
struct SCLumOneYREQ : FestivalShop {
    static constexpr int kId = MSG_S2C_1214;
    static constexpr auto kName = "SCLumOneYREQ";
};

inline constexpr int32_t MSG_C2S_1215 = 1215;
struct CSLumGMShopREQ {
    static constexpr int kId = MSG_C2S_1215;
    static constexpr auto kName = "CSLumGMShopREQ";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_S2C_1216 = 1216;
struct SCLumGMShopREQ : FestivalShop {
    static constexpr int kId = MSG_S2C_1216;
    static constexpr auto kName = "SCLumGMShopREQ";
};

inline constexpr int32_t MSG_C2S_1217 = 1217;
struct CSLumGMShopBuy {
    static constexpr int kId = MSG_C2S_1217;
    static constexpr auto kName = "CSLumGMShopBuy";
    int32_t mGoodId = 0;
    void stream(Stream& s) { s(mGoodId); }
};

inline constexpr int32_t MSG_S2C_1218 = 1218;
struct SCLumGMShopBuy {
    static constexpr int kId = MSG_S2C_1218;
    static constexpr auto kName = "SCLumGMShopBuy";
    int32_t mCode = 0, mGoodId = 0;
    int32_t mLeftN = 0;  // how many the player may still buy
    void stream(Stream& s) { s(mCode, mGoodId, mLeftN); }
};

enum VoucherOpt : int32_t { DJQ_OPT_HEC = 1, DJQ_OPT_USE = 2 };  // combines them, uses them

inline constexpr int32_t MSG_C2S_1219 = 1219;
struct CSLumDjqOpt {
    static constexpr int kId = MSG_C2S_1219;
    static constexpr auto kName = "CSLumDjqOpt";
    VoucherOpt mDjqOpt = DJQ_OPT_HEC;
    std::vector<CfgCountPair> mCashs;
    void stream(Stream& s) { s(mDjqOpt, mCashs); }
};

inline constexpr int32_t MSG_S2C_1220 = 1220;
struct SCLumDjqOpt {
    static constexpr int kId = MSG_S2C_1220;
    static constexpr auto kName = "SCLumDjqOpt";
    int32_t mCode = 0;
    VoucherOpt mDjqOpt = DJQ_OPT_HEC;
    void stream(Stream& s) { s(mCode, mDjqOpt); }
};

enum FestivalUses : int32_t { NUM_DJQ_USE = 1 };

inline constexpr int32_t MSG_C2S_1221 = 1221;
/// Asks how often something may still be used.
struct CSLumNumGET {
    static constexpr int kId = MSG_C2S_1221;
    static constexpr auto kName = "CSLumNumGET";
    FestivalUses mNumOpt = NUM_DJQ_USE;
    void stream(Stream& s) { s(mNumOpt); }
};

inline constexpr int32_t MSG_S2C_1222 = 1222;
struct SCLumNumGET {
    static constexpr int kId = MSG_S2C_1222;
    static constexpr auto kName = "SCLumNumGET";
    int32_t mCode = 0;
    FestivalUses mNumOpt = NUM_DJQ_USE;
    int32_t mLeftN = 0, mMaxCn = 0;
    void stream(Stream& s) { s(mCode, mNumOpt, mLeftN, mMaxCn); }
};
