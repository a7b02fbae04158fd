#include "protocol/guild_chest.h"

#include <algorithm>

#include "base/game_text.h"
#include "base/times.h"

namespace {

GuildChestState state_at(const KaoBxInf& chest, int64_t now) {
    return chest.mBxState == CHEST_READY && chest.mExpired <= now ? CHEST_EXPIRED : chest.mBxState;
}

}  // namespace

bool is_out_expired(const KaoBxInf& chest, int64_t now) { return state_at(chest, now) != CHEST_READY; }

std::string get_sta_tips(const KaoBxInf& chest, int64_t now) {
    switch (state_at(chest, now)) {
        case CHEST_READY: return "";
        case CHEST_TAKEN: return get_game_text(1901, "已领取");
        case CHEST_EXPIRED: return chest.mExpired <= now ? "已过期" : "";
        case CHEST_INVALID: break;
    }
    return "已无效";
}

std::string get_left_times(const KaoBxInf& chest, int64_t now) {
    if (is_out_expired(chest, now)) return "";
    return format_time_seconds(static_cast<double>(chest.mExpired - now)) + " 后过期";
}

void MsgSCKaoSHInit::stream(Stream& s) {
    s(mCodes, mClubID, mSuperPNT, mSuperBox);
    if (mClubID > 0) {
        s(mDatas);
    } else {
        int32_t none = 0;  // nobody owns chests without a guild
        s(none);
    }
    s(mEnd);
}

void MsgSCKaoSHRef::stream(Stream& s) {
    s(mClubID, mSuperPNT, mSuperBox, mDatas);
    if (!s.reading()) return;
    mSuperPNT = std::max(mSuperPNT, 0);
    mSuperBox = std::max(mSuperBox, 0);
}

void add_guild_chest_messages(MessageCatalogue& all) {
    all.add<MsgCSKaoSHInit, MsgSCKaoSHInit, MsgSCKaoSHRef, MsgCSKaoSHGet, MsgSCKaoSHGet>();
}
