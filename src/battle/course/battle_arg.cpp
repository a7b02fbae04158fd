#include "battle/course/battle_arg.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "tables/battle/ids.h"
#include "tables/battle_copy.h"
#include "tables/constant.h"
#include "tables/unit.h"

namespace {

/// The hero with the largest share of its side's damage; of equals the first.
int32_t best_hero(const std::vector<QvBatInf>& side) {
    const QvBatInf* best = nullptr;
    for (const QvBatInf& unit : side) {
        const JXUnitDT* row = get_unit_data(unit.mUnitID);
        if (row && row->get_unit_kind() == OBJT_HERO && (!best || unit.mfPer > best->mfPer)) best = &unit;
    }
    return best ? best->mUnitID : 0;
}

}  // namespace

const CopyBatCsv* QvBatArg::get_copy_cfg() const { return get_bat_copy_data(mCopyID); }

BattleStartArg create_bat_start_msg_arg(const QvBatArg& battle) {
    if (battle.mStarArg) return *battle.mStarArg;
    const int32_t stage = battle.mStageID;
    switch (const BattleCopy type = get_msg_copy_type(battle.mBatSysID)) {
        case eBATTLE_COPY_MAIN: return QvBatMainStartMsgArg{stage};
        case eBATTLE_COPY_TERR: return QvBatLordStartMsgArg{stage};
        case eBATTLE_COPY_TOWER: return QvBatTowerStartMsgArg{stage};
        case eBATTLE_COPY_CLUB: return QvBatClubStartMsgArg{get_battle_bag().mUnionId};
        case eBATTLE_COPY_TRIAL: return QvBatTrialStartMsgArg{stage};
        case eBATTLE_COPY_TD: return QVBatTdStartMsgArg{stage};
        default: return start_arg(type);
    }
}

BattleOverArg create_bat_over_msg_arg(const QvBatArg& battle, const BattleTally& tally) {
    if (battle.make_over_arg) return battle.make_over_arg(tally);
    const int32_t kind = battle.mBatSysID, stage = battle.mStageID;
    switch (const BattleCopy type = get_msg_copy_type(kind)) {
        case eBATTLE_COPY_MAIN: return QvBatMainOverMsgArg{stage, get_battle_bag().mBatCount};
        case eBATTLE_COPY_TERR: return QvBatLordOverMsgArg{stage};
        case eBATTLE_COPY_TOWER: return QvBatTowerOverMsgArg{stage};
        case eBATTLE_COPY_CLUB:
            return QvBatClubOverMsgArg{get_battle_bag().mUnionId, guild_battle_result(kind, tally.mOthers, 0)};
        case eBATTLE_COPY_TRIAL: return QvBatTrialOverMsgArg{stage};
        case eBATTLE_COPY_CHALLEN: return day_challenge_result(kind, tally.mOthers);
        case eBATTLE_COPY_DRAGON:
        case eBATTLE_COPY_ACT: return QvBatHarmOverMsgArg{tally.mOthers.mBosOut};
        case eBATTLE_COPY_PVP2: return QvBatSCNOverMsgArg{best_hero(tally.mBatInfA), best_hero(tally.mBatInfB)};
        case eBATTLE_COPY_TD: return QvBatTdOverMsgArg{stage, 0};
        default: return over_arg(type);
    }
}

WaveStart cal_wave_inf(int32_t reached, std::optional<int32_t> back) {
    const int32_t last = reached - std::max(back ? *back : get_const_whole(UID_WAVE_DEF), 0);
    return {last, std::max(last, 1), std::max(last - 1, 0)};
}
