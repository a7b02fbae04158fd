#include "castle/units/announcement.h"

#include "app/effects.h"
#include "app/layers.h"
#include "app/sounds.h"
#include "base/log.h"
#include "base/numbers.h"
#include "castle/sounds.h"
#include "castle/statue_bonus.h"
#include "castle/units/unit_panel.h"
#include "engine/action.h"
#include "engine/button.h"
#include "tables/property.h"
#include "tables/skill.h"
#include "tables/unit.h"

namespace {

struct AnnouncementLayout {
    static constexpr auto kLayout = "castle/BatNewActiveObj";
    Label *headline, *name;
    Button* confirm;
    Widget* stage;
    HeroHalf* card;
    UnitPanelLayout::Note skill;
    UnitPanelLayout::Stat life, attack, defence;
    void bind(Binder& b) {
        b("Label_get", headline)("Label_name", name)("Button_get", confirm)("Panel_obj", stage)("card", card);
        b("Image_skillBg", skill)("Label_life", life)("Label_attack", attack)("Label_defence", defence);
    }
};

class BatNewActiveObj : public QVBaseUI {
public:
    explicit BatNewActiveObj(const JXUnitDT& unit);

private:
    void fill(const JXUnitDT& unit);
    void add_row(const UnitPanelLayout::Stat& row, double value);
    void show_card();
    void show_headline();
    void show_rows();

    AnnouncementLayout ui_;
    std::vector<Widget*> rows_;  // in the order in which they come
    bool has_skill_ = false;
};

BatNewActiveObj::BatNewActiveObj(const JXUnitDT& unit) : ui_(load<AnnouncementLayout>()) {
    add_mask_touch(false);
    fill(unit);
    ui_.confirm->on_click([this, id = unit.mUnitID] {
        events().raise(closeNewActiveLayer, id);
        remove();
    });
    Skeleton& opening = ui_.stage->add(CreateSkeletonAnimation("atlres/uiskle/kapai_jihuo", "kapai_jihuo"), 1);
    opening.set_position({ui_.stage->size().w / 2, ui_.stage->size().h / 2});
    opening.set_scale(2.5f);
    opening.on_cue([this](const std::string& cue) {
        if (cue != "next") return;
        show_headline();
        show_card();
    });
    opening.remove_at_end();
    play_sfx_audio(kSoundUnlocked);
}

void BatNewActiveObj::fill(const JXUnitDT& unit) {
    const int32_t id = unit.mUnitID;
    const SkillCsv* skill = nullptr;
    if (unit.is_kind_of(OBJT_LEAD)) {
        add_row(ui_.life, get_lead_life_shenx(id, 1, 1));
        add_row(ui_.attack, get_lead_attack_shenx(id, 1, 1));
        add_row(ui_.defence, get_lead_defence_shenx(id, 1, 1));
        skill = get_skill_cfg_data2(unit.get_pve_skl_id1(), 1);
    } else if (unit.is_kind_of(OBJT_YJUN)) {
        add_row(ui_.life, get_army_life_shenx(id, 1));
        add_row(ui_.attack, get_army_attack_shenx(id, 1));
        add_row(ui_.defence, get_army_defence_shenx(id, 1));
    } else {
        add_row(ui_.attack, get_build_attack_shenx(id, 1));
        skill = get_skill_cfg_data(unit.get_build_skill_id(), 1);
    }
    has_skill_ = skill != nullptr;
    ui_.skill.show(skill);
    ui_.skill.box->set_visible(false);
    ui_.name->set_text(unit.get_unit_name());
    show_unit_card(*ui_.card, id);
    ui_.card->set_visible(false);
}

void BatNewActiveObj::add_row(const UnitPanelLayout::Stat& row, double value) {
    row.value->set_text(get_num_show1(value));
    rows_.push_back(row.box);
}

void BatNewActiveObj::show_card() {
    ui_.card->set_visible(true);
    ui_.stage->run(repeat_forever(sequence({scale_to(0.7, 1.02f), scale_to(0.7, 1)})));
    Skeleton& frame = ui_.stage->add(CreateSkeletonAnimation("atlres/uiskle/jihuo_xunhuan", "xunhuan", true), 11);
    frame.set_position({ui_.stage->size().w / 2, ui_.stage->size().h / 2});
    frame.set_scale({1.42f, 1.32f});
}

void BatNewActiveObj::show_headline() {
    ui_.headline->set_turn(-90);
    ui_.headline->run(sequence({wait(0.01), show(true),
                                change(0.8, [](Node& headline, float part) { headline.set_turn(-90 * (1 - part)); }),
                                call(std::function<void()>([this] { show_rows(); }))}));
    ui_.name->set_visible(true);
    ui_.name->set_opacity(0);
    ui_.name->run(fade_to(0.8, 1));
    Skeleton& gleam = ui_.name->add(CreateSkeletonAnimation("atlres/uiskle/zhanli", "saoguang"), -1);
    gleam.set_position({ui_.name->size().w / 2, ui_.name->size().h / 2});
    gleam.remove_at_end();
}

void BatNewActiveObj::show_rows() {
    double delay = 0;
    for (Widget* row : rows_) {
        delay += 0.2;
        row->run(sequence({wait(delay), move_by(0, {-100, 0}), show(true), move_by(0.1, {100, 0}), wait(0.02),
                           move_by(0.1, {-40, 0}), move_by(0.1, {40, 0})}));
    }
    after(0.4 + delay, [this] {
        ui_.skill.box->set_visible(has_skill_);
        ui_.confirm->set_visible(true);
        ui_.confirm->set_opacity(0);
        ui_.confirm->run(fade_to(0.8, 1));
    });
}

}  // namespace

void add_active_obj_layer(int32_t unit) {
    const JXUnitDT* row = get_unit_data(unit);
    if (!row || !(row->is_kind_of(OBJT_LEAD) || row->is_kind_of(OBJT_YJUN) || row->is_kind_of(OBJT_BUILD))) {
        return log_line("BatNewActiveObj", {{"unit", unit}}, "obj type error");
    }
    add_to_main_center(make_node<BatNewActiveObj>(*row));
}
