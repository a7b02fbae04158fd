#pragma once

#include <memory>

#include "app/view.h"
#include "common/cells/cell_kinds.h"
#include "tables/skill.h"

struct SkillIconLayout;

/// A skill's picture, dressed by what there is to say: locked until a level, new, about to gain a level. In layouts it
/// is a widget: {"kind": "skill_icon", "name": "skill_1"}.
class SkillIcon : public BaseNode {
public:
    SkillIcon();
    ~SkillIcon() override;

    void updateView(SkillIconStyle style, const QvPanelSkl& skill);

private:
    std::unique_ptr<SkillIconLayout> ui_;
};
