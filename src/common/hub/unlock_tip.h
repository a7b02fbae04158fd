#pragma once

#include <cstdint>
#include <string_view>

/// A panel that tells what a locked feature will bring, and from when on. It goes by itself, or with the next touch,
/// which does beside it what it would have done without it.
void show_detail_tips(std::string_view title, std::string_view text);

/// Why a system can't be entered yet: in such a panel, or in a line that rises.
void show_module_unopen_tip(int32_t system);
