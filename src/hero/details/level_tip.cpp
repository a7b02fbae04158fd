#include "hero/details/level_tip.h"

#include "app/sounds.h"
#include "base/game_text.h"
#include "common/cells/skill_icon.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "hero/change_rows.h"
#include "hero/details/level_rules.h"
#include "hero/sounds.h"
#include "player/bag_hero.h"

namespace {

struct LevelTipLayout {
    static constexpr auto kLayout = "hero/RoleListBase";
    Node *changes, *skill_line, *arrow;
    Label *what, *skill_name;
    SkillIcon *before, *after;
    void bind(Binder& b) {
        b("changes", changes)("line", skill_line)("tipTxt", what)("skillName", skill_name);
        b("icon_skill1", before)("line/icon_up", arrow)("icon_skill2", after);
    }
};

class LevelUpTip : public BaseTip {
public:
    explicit LevelUpTip(const QvBagHERO& hero) : ui_(load<LevelTipLayout>()) {
        ui_.changes->add(make_node<ChangeRows>(getUpTipAttrShow(hero, UP_LEVEL, true))).fly_in(0, 0.08);
        show_skill(getSkillUpState(hero, hero.mHeroLv));
        play_sfx_audio(kGreatRiseSound);
    }

private:
    void show_skill(const SkillGain& gain) {
        ui_.skill_line->set_visible(gain.state != SKILL_NO);
        if (gain.state == SKILL_NO) return;
        const bool grows = gain.state == SKILL_UP;
        ui_.what->set_text(grows ? get_game_text(55000022, "技能升级") : get_game_text(1142, "技能解锁"));
        ui_.before->set_visible(grows);
        ui_.arrow->set_visible(grows);
        if (grows) ui_.before->updateView(SKI_SHOW5, {.mId = gain.skill, .mLv = gain.level - 1});
        ui_.after->updateView(grows ? SKI_SHOW4 : SKI_SHOW3, {.mId = gain.skill, .mLv = gain.level});
        if (const SkillCsv* row = get_skill_cfg_data2(gain.skill, gain.level))
            ui_.skill_name->set_text(row->get_skill_name());
    }

    LevelTipLayout ui_;
};

}  // namespace

void openLevelTip(const QvBagHERO& hero) { open_one<LevelUpTip>(hero); }
