#include "battle/course/battle_options.h"

#include "app/shared_values.h"
#include "base/game_text.h"
#include "battle/world/world.h"
#include "common/guide/guide.h"
#include "common/kit/toast.h"
#include "device/settings.h"
#include "engine/button.h"
#include "player/battle_bag.h"

namespace {

constexpr auto kFastSetting = "FastMode", kAutoSetting = "AutoSkl";

}  // namespace

bool is_fast_on() { return get_battle_bag().get_main_next_wave() >= FAST_MAIN_LVL; }

bool is_auto_release_skill() { return get_battle_bag().get_main_next_wave() > GUIDE931_LVL_PASS; }

bool is_bat_opt_lock() {
    const BatOBJBag& bag = get_battle_bag();
    if (bag.get_main_cur_wave() < FAST_MAIN_LVL || bag.mPlyLvl < FAST_ROLE_LVL) return false;
    const int step = get_guide_instance().get_guide_step();
    return get_guide_instance().is_guide_close() || step < GUIDE_STEP131 || step > GUIDE_STEP149;
}

double get_fast_mul(std::optional<int64_t> value) {
    return (value ? *value : LCGetUserCfgInt(kFastSetting)) == 1 ? 2 : 1;
}

void ref_fast_btn_img(int64_t value, Button& button) {
    button.set_picture(value == 1 ? "batres/jiasuxz.png" : "batres/jiasupt.png");
}

double update_fast_mode_sta(Button& button, BattleWorld& world) {
    world.set_fast_mode(get_fast_mul());
    ref_fast_btn_img(LCGetUserCfgInt(kFastSetting), button);
    return get_fast_mul();
}

bool switch_fast_mode() {
    if (!is_fast_on()) {
        show_pop_tips(format_game_text(3027, "完成关卡%s关后解锁战斗加速功能", {GUIDE941_LVL_PASS}));
        return false;
    }
    LCSetUserCfgInt(kFastSetting, LCGetUserCfgInt(kFastSetting) == 0 ? 1 : 0);
    return true;
}

bool is_auto_skill_set() { return LCGetUserCfgBool(kAutoSetting); }

void update_auto_mode(Button& button, BattleWorld& world) {
    button.set_picture(is_auto_skill_set() ? "batres/zidongxz.png" : "batres/zidongpt.png");
    world.set_auto_mode(is_auto_skill_set());
}

bool switch_auto_mode() {
    if (!is_auto_release_skill()) {
        show_pop_tips(format_game_text(3100, "完成关卡9后解锁自动释放技能功能", {GUIDE931_LVL_PASS}));
        return false;
    }
    LCSetUserCfgBool(kAutoSetting, !is_auto_skill_set());
    return true;
}

void reset_locked_options() {
    if (!is_fast_on()) LCSetUserCfgInt(kFastSetting, 0);
    if (!is_auto_release_skill()) LCSetUserCfgBool(kAutoSetting, false);
}

bool is_replay_offered(int32_t kind) {
    const bool trial = kind >= BAT_ACT_TRIAL_BEGIN && kind <= BAT_ACT_TRIAL_END;
    const bool dragon = kind >= BAT_LONG_BEGIN && kind <= BAT_LONG_END;
    return !trial && !dragon && kind != BAT_KND_BOSS3;
}
