#include "battle/wall/main_battle.h"

#include "battle/course/result.h"
#include "battle/wall/scene.h"
#include "common/kit/toast.h"
#include "player/battle_bag.h"
#include "player/level_skip.h"
#include "tables/battle_copy.h"

namespace {

constexpr int32_t kCampaignMusic = 1011003;

/// None, with a word, where the tables don't have the stage.
const CopyBatCsv* copy_of_stage(int32_t stage) {
    const MainBatCsv* row = get_bat_main_data(stage);
    const CopyBatCsv* copy = row ? row->get_main_copy(stage) : nullptr;
    if (copy && copy->get_data_scene()) return copy;
    if (!row)
        show_tips_pop(3000, "主关卡配置异常");
    else if (!copy)
        show_tips_pop(3001, "主关卡副本配置异常");
    else
        show_tips_pop(3002, "主关卡场景配置异常");
    return nullptr;
}

QvBatArg battle_of_stage(int32_t stage, const CopyBatCsv& copy, const std::optional<LevelSkip>& known) {
    const StageStrength strength = get_bat_main_data(stage)->get_prop_coef(stage, get_battle_bag().main_power());
    QvBatArg battle{.mCopyID = copy.mCopyID,
                    .mStageID = stage,
                    .mBatSysID = BAT_KND_MAIN,
                    .mBatMode = BMODE_MAIN,
                    .mAtrCoef = known ? known->mRndDif : strength.mRndDif,
                    .mWavMsgT = copy.mWavMsgT,
                    .mSfxBack = kCampaignMusic,
                    .mSupCoef = strength.mSupp,
                    .mDifCfg = strength.mCfgDif};
    battle.mBatTitle = format_game_text(3025, "%s第 %d 关", {battle.mBatName + "   ", stage});
    battle.push_wave_config(copy.mCpyDiff, copy.mMonsterNum, copy.get_monster_wave("main/"));
    return battle;
}

class QvBatMain : public MainBattle, private BattleHost {
public:
    explicit QvBatMain(CampaignTab& campaign) : mAutoBAT(&campaign) { set_size(screen().whole()); }

    void set_inf_jump(const LevelSkip& next) override { mJumpInf = next; }

    void start_battle_main(const BatMsgSCStart& accepted) override {
        const int32_t stage = get_battle_bag().get_main_next_wave();
        const CopyBatCsv* copy = copy_of_stage(stage);
        if (!copy) return on_moveup_end();
        mBatCore = &add(make_node<QvBatSCN>(BattleOrder{battle_of_stage(stage, *copy, mJumpInf), *copy, this, {}}));
        mBatCore->start_main_battle_model(accepted, mJumpInf.value_or(LevelSkip()));
    }

private:
    /// The server puts the stage right if it judges otherwise.
    void on_battle_evn(const BattleNews& news) override {
        const auto* decided = std::get_if<FinishNews>(&news);
        if (!decided || decided->result == BATTLE_RESULT_ERR) return;
        pass_main_wave(decided->result == BATTLE_RESULT_WIN);
        if (mAutoBAT) attach_qv_auto(*mAutoBAT.get());
    }

    void on_moveup_end() override {
        if (CampaignTab* campaign = std::exchange(mAutoBAT, {}).get()) campaign->enable_auto_battle(true);
        if (mBatCore) mBatCore->destroy_battle_model();
        remove();
    }

    Weak<CampaignTab> mAutoBAT;
    Weak<QvBatSCN> mBatCore;
    std::optional<LevelSkip> mJumpInf;
};

}  // namespace

Owned<MainBattle> create_battle_main(CampaignTab& campaign) { return make_node<QvBatMain>(campaign); }
