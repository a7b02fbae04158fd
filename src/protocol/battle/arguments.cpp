#include "protocol/battle/arguments.h"

#include <algorithm>

namespace {

constexpr int32_t kDemonHunt = 11103, kFirstDayChallenge = 20301;

struct KindRange {
    int32_t first, last;
    BattleCopy type;
};

constexpr KindRange kRanges[] = {
    {30200, 30200, eBATTLE_COPY_MAIN},   {20700, 20700, eBATTLE_COPY_TERR},  {20101, 20119, eBATTLE_COPY_TOWER},
    {11101, 11129, eBATTLE_COPY_CLUB},   {20401, 20419, eBATTLE_COPY_TRIAL}, {20301, 20349, eBATTLE_COPY_CHALLEN},
    {20601, 20619, eBATTLE_COPY_DRAGON}, {20200, 20219, eBATTLE_COPY_YIJI},  {20220, 20229, eBATTLE_COPY_CONVEY},
    {20801, 20801, eBATTLE_COPY_PVP1},   {21301, 21301, eBATTLE_COPY_PVP2},  {50401, 50409, eBATTLE_COPY_ACT},
    {21900, 21909, eBATTLE_COPY_TD},
};

}  // namespace

BattleCopy get_msg_copy_type(int32_t kind) {
    const auto* range =
        std::ranges::find_if(kRanges, [&](const KindRange& r) { return kind >= r.first && kind <= r.last; });
    return range == std::end(kRanges) ? eBATTLE_COPY_DEFAULT : range->type;
}

BattleStartArg start_arg(BattleCopy type) {
    switch (type) {
        case eBATTLE_COPY_MAIN: return QvBatMainStartMsgArg{};
        case eBATTLE_COPY_TERR: return QvBatLordStartMsgArg{};
        case eBATTLE_COPY_TOWER: return QvBatTowerStartMsgArg{};
        case eBATTLE_COPY_CLUB: return QvBatClubStartMsgArg{};
        case eBATTLE_COPY_TRIAL: return QvBatTrialStartMsgArg{};
        case eBATTLE_COPY_YIJI: return QvBatYJiStartMsgArg{};
        case eBATTLE_COPY_PVP1: return QVBatArenaStartMsgArg{};
        case eBATTLE_COPY_PVP2: return QVBatScoreStartMsgArg{};
        case eBATTLE_COPY_TD: return QVBatTdStartMsgArg{};
        default: return {};
    }
}

BattleOverArg over_arg(BattleCopy type) {
    switch (type) {
        case eBATTLE_COPY_MAIN: return QvBatMainOverMsgArg{};
        case eBATTLE_COPY_TERR: return QvBatLordOverMsgArg{};
        case eBATTLE_COPY_TOWER: return QvBatTowerOverMsgArg{};
        case eBATTLE_COPY_CLUB: return QvBatClubOverMsgArg{};
        case eBATTLE_COPY_TRIAL: return QvBatTrialOverMsgArg{};
        case eBATTLE_COPY_CHALLEN: return QvBatDayChalOverMsgArg{};
        case eBATTLE_COPY_DRAGON:
        case eBATTLE_COPY_ACT: return QvBatHarmOverMsgArg{};
        case eBATTLE_COPY_YIJI: return QvBatYJiOverMsgArg{};
        case eBATTLE_COPY_PVP2: return QvBatSCNOverMsgArg{};
        case eBATTLE_COPY_TD: return QvBatTdOverMsgArg{};
        default: return {};
    }
}

int64_t guild_battle_result(int32_t kind, const BattleCounts& counts, int32_t first_wave) {
    if (kind == kDemonHunt) return counts.mBosOut;
    return first_wave + std::max(counts.mWaveRND - 1, 0);  // the last wave isn't won
}

QvBatDayChalOverMsgArg day_challenge_result(int32_t kind, const BattleCounts& counts) {
    return {.mHarm = counts.mBosOut > 0 ? counts.mBosOut : counts.mHarmGu,
            .mRound = kind == kFirstDayChallenge ? counts.mBossRND : counts.mWaveRND};
}
