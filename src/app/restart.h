#pragma once

#include <string_view>

/// Back to the login: everything of this session ends between two frames, and a new one begins. The reason is for the
/// reports: "ChangeServer", "GameSvrTryEnd".
void OnClickResartGame(std::string_view reason = {});

/// The same by way of the shop's SDK, which then lets the player choose another account.
void OnSwitchServer(std::string_view reason);

/// A dead end: a message whose only way out leads back to the login.
void show_restart_box(std::string_view text, std::string_view reason);
