#pragma once

#include "tables/skill.h"

/// What a skill does, level by level; for one that works against players only, how its hero fights there too. There is
/// one note at a time. `unit` is whose skill it is, where the skill's own `mHeroDT` doesn't lead to one.
void openSkillNote(const QvPanelSkl& skill, int32_t unit = 0);
void removeSkillNote();
