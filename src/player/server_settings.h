#pragma once

#include <cstdint>
#include <map>

/// Settings that follow the player to every device, since the server keeps them.
enum ServerSettingType : int32_t {
    s_auto_fj = 1,  // 1: heroes of low grades are decomposed as soon as they are drawn
};

struct ServerSettings {
    std::map<int32_t, int32_t> values;
};

int32_t get_setting_val(int32_t type);  // 0 where the server has said nothing
/// Asks the server; the value changes when it has agreed.
void set_setting_val(int32_t type, int32_t value);
