#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// What the player chose and what the client must remember, kept across starts.
///
/// Values lie in groups. The group "" is the device's; each role has one of its own. Calls without a group use the
/// current one: the device's from the start until the player has chosen a server, the role's from then on.
using SettingsGroup = std::optional<std::string_view>;

bool LCGetUserCfgBool(std::string_view key, bool fallback = false, SettingsGroup group = {});
int64_t LCGetUserCfgInt(std::string_view key, int64_t fallback = 0, SettingsGroup group = {});
double LCGetUserCfgDouble(std::string_view key, double fallback = 0, SettingsGroup group = {});
std::string LCGetUserCfgStr(std::string_view key, std::string_view fallback = {}, SettingsGroup group = {});

void LCSetUserCfgBool(std::string_view key, bool value, SettingsGroup group = {});
void LCSetUserCfgInt(std::string_view key, int64_t value, SettingsGroup group = {});
void LCSetUserCfgDouble(std::string_view key, double value, SettingsGroup group = {});
void LCSetUserCfgStr(std::string_view key, std::string_view value, SettingsGroup group = {});

void LCSetCurCfgGroup(std::string_view group);  // until the session ends

/// Writes what changed. The main loop does so after every tick, so only who must know whether it is on the disk calls it:
/// false where it isn't.
bool save_settings();
