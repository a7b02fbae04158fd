#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

/// What a quality looks like in tips: two backgrounds to choose from, the title's colour and its outline.
struct QualityColors {
    std::array<std::string_view, 2> img;  // "tips/<img>.png"
    uint32_t tc, oc;                      // 0xRRGGBB
};

/// Above the highest quality the highest one; none below 1.
const QualityColors* get_color_table(int32_t quality = 1);

/// The "+" qualities rank just above their colour and carry a badge in the corner.
constexpr bool is_quality_ex(int32_t quality) { return quality == 4 || quality == 6 || quality == 8 || quality == 10; }

std::string quality_frame(int32_t quality, std::string_view otherwise = "0.png");
std::string quality_badge(int32_t quality);
std::string hero_fragment_frame(int32_t quality);
std::string race_frame(int32_t quality);

/// What everything with a quality answers when a cell draws it.
struct QualityShown {
    int32_t mItemColor = 0;

    bool is_Opacity_Ex() const { return is_quality_ex(mItemColor); }
    std::string get_opacity_res() const { return quality_frame(mItemColor); }
    std::string get_opacEx_res() const { return quality_badge(mItemColor); }
};
