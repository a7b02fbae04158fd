#pragma once

#include <cstdint>
#include <string_view>

#include "engine/rich_text.h"
#include "player/popups.h"

/// A line in the middle of the screen that rises and fades by itself: refusals and small results. It stops nothing and
/// takes no touches. `show_pop_tips` takes the words, which may be coloured: "通关主线{0x00FF0012关}".
void show_pop_tips(std::string_view text, std::string_view colour = "#feffb2");
void show_toast(std::vector<RichElement> words);  // with pictures, for one

/// `show_tips_pop` takes the number of a text, and what stands behind it. Nothing is to be seen where there is no text.
void show_tips_pop(int32_t text, std::string_view fallback, std::string_view end = {});

/// What somebody has gained, in green and without a ground: "等级 +1\n攻击 +20". `height` is where it begins.
void show_tips_no_bg(std::string_view text, float height = 1000);
