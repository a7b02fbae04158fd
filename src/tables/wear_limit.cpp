#include "tables/wear_limit.h"

#include "base/cells.h"
#include "base/level_text.h"
#include "tables/game_text.h"
#include "tables/hero_grade.h"

WearLimit::WearLimit(const std::vector<int32_t>& cell) : grade(number_at(cell, 0)), level(number_at(cell, 1)) {}

std::string WearLimit::text() const {
    if (grade < 1 && level < 1) return get_game_text("Dmd102", "无限制");
    const HeroGrade* least = grade > 0 ? get_grade_of(grade) : nullptr;
    std::string text = least ? least->mNameGrade : "";
    if (level > 0) text += (grade > 0 ? "  " : "") + level_text(level);
    return text;
}
