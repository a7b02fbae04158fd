#include "social/card/hero_synopsis.h"

#include <algorithm>
#include <cmath>

#include "app/view.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_half.h"
#include "common/cells/item_cell.h"
#include "common/cells/skill_icon.h"
#include "common/kit/view_slot.h"
#include "common/popups/item_card.h"
#include "engine/label.h"
#include "hero/skill_note.h"
#include "tables/property.h"

namespace {

constexpr size_t kOrdinarySkillsShown = 3;  // those against players fill the row

struct SynopsisLayout {
    static constexpr auto kLayout = "social/FriendsDetail";
    Label *name, *level, *power, *attack, *armour, *life;
    HeroHalf* half;
    std::array<SkillIcon*, 4> skills;
    std::array<ItemNode*, EPOS_ALLNUM> worn;
    void bind(Binder& b) {
        b("Label_name", name)("Image_lvBg/Label_num", level)("Image_powerBg/Label_num", power);
        b("Image_attackBg/Label_num", attack)("Image_defenceBg/Label_num", armour)("Image_liveBg/Label_num", life);
        b("Panel_half", half)("skill_{n}", skills)("Image_equipBg{n}/cell", worn);
    }
};

class HeroSynposis : public BaseTip {
public:
    explicit HeroSynposis(const QvBagHERO& hero) : ui_(load<SynopsisLayout>()) {
        show_values(hero);
        show_skills(hero);
        show_equipment(hero);
    }

private:
    void show_values(const QvBagHERO& hero);
    void show_skills(const QvBagHERO& hero);
    void show_equipment(const QvBagHERO& hero);

    SynopsisLayout ui_;
};

void HeroSynposis::show_values(const QvBagHERO& hero) {
    const auto attribute = [&](int32_t property) {
        return get_num_show_by_type(std::floor(hero.get_cur_atr(property)), NUM_SHOW_TYPE3);
    };
    ui_.name->set_text(hero.get_hero_name());
    ui_.level->set_text(std::to_string(hero.mHeroUseLv));
    ui_.power->set_text(get_num_show_by_type(hero.mPower, NUM_SHOW_TYPE2));
    ui_.attack->set_text(attribute(PROP_Attack));
    ui_.armour->set_text(attribute(PROP_Armor));
    ui_.life->set_text(attribute(PROP_MaxHP));
    ui_.half->updateView(hero.shown(), LV_TYPE_VHA);
}

void HeroSynposis::show_skills(const QvBagHERO& hero) {
    const auto is_skill = [](const QvPanelSkl& skill) { return skill.mId > 0; };  // others are empty cells of the table
    std::vector<QvPanelSkl> skills;
    std::ranges::copy_if(hero.GetPvESkillData(), std::back_inserter(skills), is_skill);
    if (skills.size() > kOrdinarySkillsShown) skills.resize(kOrdinarySkillsShown);
    std::ranges::copy_if(hero.GetPvPSkillData(), std::back_inserter(skills), is_skill);
    for (size_t i = 0; i < ui_.skills.size(); ++i) {
        ui_.skills[i]->set_visible(i < skills.size());
        if (i >= skills.size()) continue;
        QvPanelSkl skill = skills[i];
        if (!hero.mbSelf) skill.mHeroDT = 0;  // his id means nothing in the player's own bag
        ui_.skills[i]->updateView(skill.mState == SKILL_NONE ? SKI_SHOW2 : SKI_SHOW1, skill);
        ui_.skills[i]->on_click([skill, unit = hero.mCfgID] { openSkillNote(skill, unit); });
    }
}

void HeroSynposis::show_equipment(const QvBagHERO& hero) {
    for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot) {
        ItemNode& cell = *ui_.worn[static_cast<size_t>(slot) - 1];
        const UnitEquipSlot worn = *hero.get_hero_equip(slot);
        if (worn.mCfgID <= 0) {
            cell.clear();
            continue;
        }
        ItemDT thing{.mCfgID = worn.mCfgID, .mArtiLv = worn.mArtiLv, .mDmDLv = worn.mDmDLv};
        if (slot == EP_DMDEQUIP) thing.mGrade = worn.mGrade;
        cell.updateView(thing);
        cell.getTouchNode().on_click([thing] { openItemDetailsView({.thing = thing}); });
    }
}

}  // namespace

void showHeroSynposis(const QvBagHERO& hero) { open_one<HeroSynposis>(hero); }

void HeroShelf::bind(Binder& b) { b("hero{n}", cells); }

void HeroShelf::show(const std::vector<QvBagHERO>& heroes, bool known) {
    for (size_t i = 0; i < cells.size(); ++i) {
        if (i >= heroes.size()) {
            cells[i]->clear();
            continue;
        }
        cells[i]->updateView(heroes[i].shown(), LV_TYPE_VHA);
        cells[i]->getTouchNode().on_click([hero = heroes[i], known] {
            if (known) showHeroSynposis(hero);
        });
    }
}
