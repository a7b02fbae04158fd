#include "castle/units/unit_panel.h"

#include "app/effects.h"
#include "app/sounds.h"
#include "base/numbers.h"
#include "castle/next_steps.h"
#include "castle/sounds.h"
#include "castle/units/announcement.h"
#include "common/cells/power_num.h"
#include "common/guide/guide.h"
#include "engine/rich_text.h"
#include "player/battle_bag.h"
#include "tables/skill.h"
#include "tables/unit.h"

namespace {

/// At these steps the guide has the first army, the first leader and the first building join.
constexpr int kFirstJoins[] = {845, 905, 925};

}  // namespace

void UnitPanelLayout::bind(Binder& b) {
    b("Image_bg", ground)("front", front)("Image_top", art)("item", card)("Label_heroName", name);
    b("Label_title", title)("Image_power", power)("Label_lore", lore)("note_{n}", notes)("step", step)("tabs", tabs);
    b("Image_levelBg", level)("Image_attackBg", attack)("Image_lifeBg", life)("Image_defenceBg", defence);
    b("Image_commandBg", command)("Image_barBg", talent_bar)("ProgressBar_42", talent_progress);
    b("Image_talent", talent_icon)("Label_talentIn", talent_in)("Panel_talent", back_page);
}

void UnitPanelLayout::Note::show(const std::string& picture, const std::string& headline,
                                 const std::string& words) const {
    box->set_visible(true);
    icon->set_picture(picture);
    name->set_text(headline);
    create_rich_txt_node(words, *text);
}

void UnitPanelLayout::Note::show(const SkillCsv* skill) const {
    if (skill) {
        show(skill->get_skl_icon(), skill->get_skill_name(), skill->get_skill_desc());
    } else {
        box->set_visible(false);
    }
}

void show_unit_card(HeroHalf& card, int32_t unit, int32_t level) {
    constexpr int32_t kCardGrade = 5;
    card.enableTopFrame(1);
    card.updateView({.mCfgID = unit, .mHeroLv = level, .mColor = kCardGrade});
    card.updateStarNode(0);
    card.showLv(level > 0);
    card.showRace(false);
}

UnitPanel::UnitPanel(int32_t unit, const std::string& art)
    : unit_(unit), ui_(load<UnitPanelLayout>()), step_(add_upgrade_panel(*ui_.step)) {
    if (!art.empty()) ui_.art->set_picture(art);
    show_unit_card(*ui_.card, unit);
    if (const JXUnitDT* row = get_unit_data(unit)) {
        ui_.name->set_text(row->get_unit_name());
        ui_.title->set_text(row->get_unit_title());
        ui_.lore->set_text(row->get_unit_desc_ex());
    }
    on_message(*this, [this](const JexGetTrainingEntityMsgAck&) { catch_up(); });
    for (const int step : kFirstJoins) {
        guide_target(*this, step, [this]() -> GuideAnswer {  // who lacks something for it has seen now what it takes
            return is_locked() && next_step_of(unit_).ready() ? &step_.button() : GuideAnswer::already();
        });
    }
}

void UnitPanel::onClose() {
    const auto closed = std::exchange(closed_, {});
    remove();
    if (closed) closed();
}

bool UnitPanel::is_locked() const { return own_level_of(unit_) == 0; }

UnitPanel::Values UnitPanel::values() const {
    const QvBagHERO* own = get_battle_bag().get_bag_hero(unit_);
    QvBagHERO copy = own ? *own : QvBagHERO(unit_, unit_, false);
    copy.rebuild_props(own != nullptr);
    return {copy.get_cur_atr(PROP_Attack), copy.get_cur_atr(PROP_MaxHP), copy.get_cur_atr(PROP_Armor)};
}

void UnitPanel::show_values(const Values& values) {
    ui_.level.value->set_text(std::to_string(std::max(own_level_of(unit_), 1)));
    ui_.attack.value->set_text(get_num_show1(values.attack));
    ui_.life.value->set_text(get_num_show1(values.life));
    ui_.defence.value->set_text(get_num_show1(values.defence));
    const QvBagHERO* own = get_battle_bag().get_bag_hero(unit_);
    ui_.power->set_visible(own != nullptr);
    if (own) showBatNum(*ui_.power, own->get_unit_power());
}

void UnitPanel::show_tabs(bool shown) {
    constexpr float kTabsHeight = 110;
    ui_.tabs->set_visible(shown);
    if (!shown) ui_.ground->set_size({ui_.ground->size().w, ui_.ground->size().h - kTabsHeight});
}

void UnitPanel::flash() {
    play_sfx_audio(kSoundRaised);
    Skeleton& light = ui_.card->add(CreateSkeletonAnimation("atlres/skleff/YX_xuanren01", "play"), 200);
    light.set_position({ui_.card->size().w / 2, 20});
    light.set_scale({1.5f, 1});
    light.remove_at_end();
}

/// The answer that unlocked it may have been lost.
void UnitPanel::catch_up() {
    if (!was_locked_ || is_locked()) return show_anew();
    take_free_post(unit_);
    announce_unlock();
}

void UnitPanel::announce_unlock() {
    add_active_obj_layer(unit_);
    remove();
}
