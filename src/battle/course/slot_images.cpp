#include "battle/course/slot_images.h"

#include <algorithm>

#include "tables/hero_grade.h"

namespace {

int32_t colour_of(int32_t grade) {
    const HeroGrade* row = get_grade_of(grade);
    return row ? row->mGradeColor : GCO_GREEN;
}

}  // namespace

SlotImages get_slot_battle_img(int32_t colour) {
    constexpr const char* kFrames[] = {"001lvse", "002lanse", "003zise", "004chengse", "005hongse"};
    constexpr const char* kBars[] = {"lv", "lan", "zi", "cheng", "hong"};
    const int32_t i = std::clamp<int32_t>(colour, GCO_GREEN, GCO_RED) - GCO_GREEN;
    const auto path = [](const char* begin, const char* name) {
        return std::string("batres/") + begin + name + ".png";
    };
    return {path("", kFrames[i]), path("101", kBars[i]), path("101x", kBars[i])};
}

SlotImages get_battle_slot_img(int32_t grade) { return get_slot_battle_img(colour_of(grade)); }

std::string get_leader_mark(int32_t grade) {
    return get_slot_battle_img(std::min<int32_t>(colour_of(grade), GCO_ORANGE)).mSlotImg;
}
