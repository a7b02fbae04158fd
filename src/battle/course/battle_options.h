#pragma once

#include <cstdint>
#include <optional>

class BattleWorld;
class Button;

// How the player wants his battles to run, and from when he may choose.

inline constexpr int32_t FAST_MAIN_LVL = 6;
inline constexpr int32_t AUTO_MAIN_LVL = 10;  // this stage switches the skills to automatic

bool is_fast_on();             // double speed may be used
bool is_auto_release_skill();  // and automatic skills
bool is_bat_opt_lock();        // true: the buttons are open, the pause among them

/// 2 for the value 1, else 1; without a value by the setting "FastMode".
double get_fast_mul(std::optional<int64_t> value = {});
void ref_fast_btn_img(int64_t value, Button& button);
/// The world's speed and its button follow the setting. Gives the factor.
double update_fast_mode_sta(Button& button, BattleWorld& world);
/// The speed's button was pressed. False, with a word, while it is locked.
bool switch_fast_mode();

bool is_auto_skill_set();
void update_auto_mode(Button& button, BattleWorld& world);
bool switch_auto_mode();

/// What is locked is switched off: the settings may be another role's, or a developer's.
void reset_locked_options();

/// Not against what counts one's best try: hero trials, dragons, the guild's demon.
bool is_replay_offered(int32_t kind);
