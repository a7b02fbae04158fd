#pragma once

#include <cstdint>
#include <functional>
#include <string>

/// Who the player is, and his settings.
void add_profile();

/// The pop-up that asks for another name of the player's guild. `send` gets one that has passed all checks.
void open_guild_rename(const std::string& current, std::function<void(const std::string& name)> send);
