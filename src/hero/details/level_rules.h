#pragma once

#include <cstdint>

#include "hero/page.h"
#include "player/grade_material.h"
#include "tables/skill.h"

struct QvBagHERO;

// How far a hero can rise, and what lies on his way.

/// What stands between a hero and his next level. The first that holds counts.
enum class LevelBlock {
    SoulLink,       // he has his partner's
    TempleLeads,    // the temple has a level of its own, and all rise there
    TempleLends,    // he sits in one of its cells
    PriestsBehind,  // he is as far ahead of the priests as one may be
    UnknownGrade,
    TopLevel,   // the highest that there is
    LastGrade,  // the highest of his kind
    GradeCap,   // the next grade lifts it
    None,
};
LevelBlock level_block_of(const QvBagHERO& hero);

/// The level that the next press asks for: up to five further, never across a breakthrough or a cap, and no more than
/// the player can pay. The hero's own where he can pay for none.
int32_t next_level_target(const QvBagHERO& hero);

/// The first of a hero's skills that comes, or grows, at exactly this level.
struct SkillGain {
    SkillUpState state = SKILL_NO;
    int32_t level = 0, skill = 0;
};
SkillGain getSkillUpState(const QvBagHERO& hero, int32_t level);

bool can_awaken(const QvBagHERO& hero);
/// The page that he has for this wish: awakening follows the last grade, and who has neither stays with his level.
HeroPageTag page_for(const QvBagHERO& hero, HeroPageTag wanted);
/// Whether the altar would give back what his levels have cost.
bool can_be_reset(const QvBagHERO& hero);
