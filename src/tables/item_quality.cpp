#include "tables/item_quality.h"

#include <algorithm>

namespace {

struct QualityStyle {
    std::string_view color;  // part of the pictures' names
    QualityColors shown;
};

constexpr QualityStyle kStyles[] = {
    {"black", {{"bg1_black", "bg2_black"}, 0xa47252, 0x433021}},
    {"green", {{"bg1_green", "bg2_green"}, 0x66ff66, 0x203ce7}},
    {"blue", {{"bg1_blue", "bg2_blue"}, 0x66ccff, 0x0d2b3e}},
    {"purple", {{"bg1_purple", "bg2_purple"}, 0xcc95ff, 0x322456}},
    {"orange", {{"bg1_orange", "bg2_orange"}, 0xffc100, 0x37210a}},
    {"red", {{"bg1_red", "bg2_red"}, 0xff3300, 0x4d0302}},
};

/// Grey and green stand alone, the others come in pairs with their "+".
const QualityStyle* style_of(int32_t quality) {
    if (quality < 1 || quality > 10) return nullptr;
    return &kStyles[quality < 3 ? quality - 1 : (quality + 1) / 2];
}

std::string picture(std::string_view folder, std::string_view prefix, std::string_view color) {
    return "icons/" + std::string(folder) + std::string(prefix) + std::string(color) + ".png";
}

}  // namespace

const QualityColors* get_color_table(int32_t quality) {
    const QualityStyle* style = style_of(std::min(quality, 10));
    return style ? &style->shown : nullptr;
}

std::string quality_frame(int32_t quality, std::string_view otherwise) {
    const QualityStyle* style = style_of(quality);
    return style ? picture("icngrade/item/", "dj_icon_", style->color)
                 : "icons/icngrade/item/" + std::string(otherwise);
}

std::string quality_badge(int32_t quality) {
    if (!is_quality_ex(quality)) return "icons/icngrade/item/0.png";
    return picture("icngrade/item/", "yx_corner_", style_of(quality)->color);
}

std::string hero_fragment_frame(int32_t quality) {
    const QualityStyle* style = style_of(quality);
    return style && quality > 1 ? picture("icngrade/hero/", "yx_icon_", style->color) : "icons/icngrade/hero/0.png";
}

std::string race_frame(int32_t quality) {
    const QualityStyle* style = style_of(quality);
    return picture("icnrace/frame/", "dj_zhongzu_", style && quality > 1 ? style->color : "green");
}
