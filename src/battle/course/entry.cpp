#include "battle/course/entry.h"

#include <algorithm>
#include <map>

#include "app/layers.h"
#include "battle/sim/waves.h"
#include "common/kit/toast.h"
#include "tables/arena/ids.h"
#include "tables/battle_copy.h"

namespace {

struct BattleSceneMakers {
    std::map<BattleSceneUse, std::function<Owned<BattleCourse>(BattleOrder)>> by_use;
};

/// What an entry adds to what its caller has said.
struct EntryRule {
    BattleSceneUse use;
    std::optional<BattleMode> mode;
    std::optional<std::string_view> waves;  // the copy's own, out of this folder
    std::optional<int32_t> kind;            // in place of the copy's
};

/// Enemies that can't be read would count as beaten.
bool has_enemies(const QvBatArg& battle) {
    return !battle.mBossCfg.empty() || std::ranges::any_of(battle.mGuaiAry, [](const BattleWaveGroup& group) {
        return !read_wave_file(group.mGuaiFile).empty();
    });
}

BattleCourse* enter_battle(const EntryRule& rule, QvBatArg battle, BattleHost* host, BattleEndCall on_end) {
    const CopyBatCsv* copy = battle.get_copy_cfg();
    if (!copy_safe_test(copy)) return nullptr;
    battle.mBatSysID = rule.kind.value_or(copy->mBatKind);
    battle.mBatMode = rule.mode.value_or(battle.mBatMode);
    battle.mWavMsgT = copy->mWavMsgT;
    if (rule.mode == BMODE_CPYP) battle.mbVieawT = false;
    if (rule.waves) battle.push_wave_config(copy->mCpyDiff, copy->mMonsterNum, copy->get_monster_wave(*rule.waves));

    const bool against_enemies = rule.use == BattleSceneUse::Wall || rule.use == BattleSceneUse::FreeCopy;
    if (against_enemies && !has_enemies(battle)) {
        show_tips_pop(3003, "副本配置异常, 无法启动副本战斗");
        return nullptr;
    }
    const auto& make = session().get<BattleSceneMakers>().by_use[rule.use];
    return make ? add_to_main_center(make({std::move(battle), *copy, host, std::move(on_end)})) : nullptr;
}

}  // namespace

void add_battle_scene(BattleSceneUse use, std::function<Owned<BattleCourse>(BattleOrder)> make) {
    session().get<BattleSceneMakers>().by_use[use] = std::move(make);
}

const ScnBatCsv* copy_safe_test(const CopyBatCsv* copy) {
    const ScnBatCsv* scene = copy ? copy->get_data_scene() : nullptr;
    if (!copy) show_tips_pop(3003, "副本配置异常, 无法启动副本战斗");
    if (copy && !scene) show_tips_pop(3004, "副本场景配置异常, 无法进入副本战斗");
    return scene;
}

bool run_copy_battle(QvBatArg battle, BattleHost* host, BattleEndCall on_end, std::string_view folder) {
    const CopyBatCsv* copy = battle.get_copy_cfg();
    const auto run = copy && copy->cpy_is_pvp_mode() ? run_pvp_copy : run_com_copy;
    return run(std::move(battle), host, std::move(on_end), folder);
}

bool run_com_copy(QvBatArg battle, BattleHost* host, BattleEndCall on_end, std::string_view folder) {
    return enter_battle({BattleSceneUse::Wall, BMODE_COPY, folder, {}}, std::move(battle), host, std::move(on_end));
}

bool run_pvp_copy(QvBatArg battle, BattleHost* host, BattleEndCall on_end, std::string_view folder) {
    return enter_battle({BattleSceneUse::FreeCopy, BMODE_CPYP, folder, {}}, std::move(battle), host, std::move(on_end));
}

bool run_challenge_battle(QvBatArg battle, BattleHost* host, BattleEndCall on_end) {
    return enter_battle({BattleSceneUse::Wall, BMODE_COPY, {}, {}}, std::move(battle), host, std::move(on_end));
}

BattleCourse* run_pvp_battle(QvBatArg battle, BattleHost* host, BattleEndCall on_end) {
    return enter_battle({BattleSceneUse::FreeDuel, {}, {}, {}}, std::move(battle), host, std::move(on_end));
}

bool edit_copy_Team(QvBatArg battle, BattleHost* host, BattleEndCall on_end) {
    return enter_battle({BattleSceneUse::FreeDefence, BMODE_CPYP, {}, {}}, std::move(battle), host, std::move(on_end));
}

bool edit_copy_Team_cp(QvBatArg battle, BattleHost* host, BattleEndCall on_end) {
    const EntryRule rule{BattleSceneUse::FreeDefence, BMODE_CPYP, {}, SID_CHAMPION};
    return enter_battle(rule, std::move(battle), host, std::move(on_end));
}
