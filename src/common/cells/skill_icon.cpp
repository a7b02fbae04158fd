#include "common/cells/skill_icon.h"

#include "base/level_text.h"
#include "engine/image.h"
#include "engine/label.h"

struct SkillIconLayout {
    static constexpr auto kLayout = "common/skill_icon";
    Image *icon, *artifact_frame, *locked, *fresh, *grows;
    Node* level_plate;
    Label *level, *unlock_level;

    void bind(Binder& b) {
        b("icon", icon)("sq_bg", artifact_frame)("lock", locked)("newTag", fresh)("newbg", grows);
        b("lvBg", level_plate)("lv", level)("lv2", unlock_level);
    }
};

SkillIcon::SkillIcon() : ui_(std::make_unique<SkillIconLayout>(load<SkillIconLayout>(Fit::Own))) {}
SkillIcon::~SkillIcon() = default;

void SkillIcon::updateView(SkillIconStyle style, const QvPanelSkl& skill) {
    const std::string icon = get_skill_icon(skill.mId);
    ui_->icon->set_visible(!icon.empty());
    if (!icon.empty()) ui_->icon->set_picture(icon);
    ui_->icon->set_grey(style == SKI_SHOW2);
    ui_->artifact_frame->set_visible(style == SKI_SHOW6);
    ui_->grows->set_visible(style == SKI_SHOW4);
    ui_->locked->set_visible(style == SKI_SHOW2);
    ui_->fresh->set_visible(style == SKI_SHOW3);
    ui_->unlock_level->set_text(level_text(skill.mNext));
    ui_->level_plate->set_visible(skill.mLv > 0 && style != SKI_SHOW2 && style != SKI_SHOW6);
    ui_->level->set_text(std::to_string(skill.mLv));
}
