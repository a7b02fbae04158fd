#include "hero/details/hero_stage.h"

#include <algorithm>

#include "app/bubble.h"
#include "app/effects.h"
#include "app/sounds.h"
#include "common/cells/arrange.h"
#include "common/cells/power_num.h"
#include "common/kit/names.h"
#include "common/kit/table_nodes.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "hero/preview.h"
#include "hero/sounds.h"
#include "player/bag_hero.h"
#include "tables/attribute_show.h"
#include "tables/display_res.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

struct HeroStageLayout {
    static constexpr auto kLayout = "hero/HeroStage";
    Image *ground, *grade_tag, *race, *job;
    Label *title, *name, *grade, *role;
    Node *figure, *effects, *power_plate, *power;
    Widget* voice;
    Skeleton* rise;
    std::array<Image*, 5> stars;
    void bind(Binder& b) {
        b("bkg1", ground)("pzIcn", grade_tag)("txtQua", grade)("icnRace", race)("icnJob", job)("unitDesc", role);
        b("pzBg/title", title)("pzBg/name", name)("star_{n}", stars);
        b("heroRes", figure)("effects", effects)("rise", rise)("playsfx", voice)("Image_13", power_plate)("bat", power);
    }
};

namespace {

const std::string kStageEffects = "atlres/uiskle/";
constexpr float kFigureScale = 1.45f, kPowerScale = 0.9f;
constexpr float kChestHeight = 230;  // above the figure's feet; what moves around it is placed from there

/// What moves on each ground, by its number.
struct Ambience {
    int32_t ground;
    const char *picture, *animation;
    float height;
    bool in_front = false;
};
constexpr Ambience kAmbiences[] = {
    {1, "zhanshi_men_bei", "zhanshi", -85},     {2, "zhanshi_shui_bei", "zhanshi", -85},
    {3, "zhanshi_huo_bei", "zhanshi", -85},     {4, "zhanshi_fuwen_bei", "zhanshi", -85},
    {6, "zhanshi01_yunhai_bei", "play01", 100}, {6, "zhanshi01_yunhai_bei", "play02", 40, true},
};

double power_shown(QvBagHERO hero) { return std::ceil(hero.get_unit_power()); }

}  // namespace

HeroStage::HeroStage()
    : ui_(std::make_unique<HeroStageLayout>(load<HeroStageLayout>())),
      power_(*ui_->power, [this](double power) { showBatNum(*ui_->power, power); }) {
    ui_->voice->on_click([this] { speak(false); });
    ui_->voice->set_swallow(false);
    ui_->rise->on_complete([this](const std::string&) { ui_->rise->set_visible(false); });
}

HeroStage::~HeroStage() = default;

void HeroStage::step_in(const QvBagHERO& hero) {
    const JXUnitDT* unit = hero.get_hero_cfg();
    if (!unit) return;
    ui_->name->set_text(hero.get_hero_name());
    ui_->title->set_text(unit->get_unit_title());
    ui_->race->set_picture(unit->get_race_res());
    add_base_tip3(ui_->race, get_race_name_with_id(unit->mUnitRace));
    ui_->job->set_picture(unit->get_job_res());
    ui_->role->set_text(get_job_name_with_id(unit->mUnitJob) + "/" + unit->get_unit_desc_ex());
    show_grade(hero);
    power_.set(power_shown(hero));

    ui_->rise->set_visible(false);  // that was for the one before
    ui_->figure->remove_children();
    ui_->effects->remove_children();
    if (const JXRWuCsv* looks = unit->get_unit_res()) show_figure(*looks);
    ui_->effects->add(CreateSkeletonAnimation(kStageEffects + "zhanshi01_zhuoluo", "shanguang_danci")).remove_at_end();

    mShowSfx = hero.make_show_sfx();
    speak(true);
}

void HeroStage::show_figure(const JXRWuCsv& looks) {
    ui_->ground->set_picture("heroBag/heroBg" + std::to_string(looks.mBakImg) + ".png");
    for (const Ambience& ambience : kAmbiences) {
        if (ambience.ground != looks.mBakImg) continue;
        auto moving = CreateSkeletonAnimation(kStageEffects + ambience.picture, ambience.animation, true);
        moving->set_position({0, kChestHeight + ambience.height});
        ui_->figure->add(std::move(moving), ambience.in_front ? 1 : -1);
    }
    Owned<Skeleton> figure = create_view_anima(looks);
    if (!figure) return;
    figure->set_position(view_offset(looks));
    const Vec2 scale = figure->scale() * kFigureScale;
    figure->set_scale(scale * 0.8f);
    figure->run(ease_back_out(scale_to(0.3, scale)));
    ui_->figure->add(std::move(figure));
}

void HeroStage::show_grade(const QvBagHERO& hero) {
    const HeroGrade* grade = hero.get_hero_grade_cfg();
    if (!grade) return;
    ui_->grade_tag->set_picture(grade->get_opacity_tag());
    ui_->grade->set_text(grade->mGradeName);
    ui_->grade->set_color(theme_color(get_grade_name_color(grade->mGradeColor)));
    for (size_t i = 0; i < ui_->stars.size(); ++i) ui_->stars[i]->set_visible(std::cmp_less(i, grade->mHeroStar));
}

void HeroStage::refresh(const QvBagHERO& hero) {
    show_grade(hero);
    power_.climb_to(power_shown(hero));
}

void HeroStage::hide_power() { ui_->power_plate->set_visible(false); }
void HeroStage::keep_touches() { ui_->voice->set_swallow(true); }

void HeroStage::celebrate_level() {
    constexpr int kPulse = 1;
    play_sfx_audio(kLevelSound);
    ui_->rise->set_visible(true);
    ui_->rise->setAnimation(0, "play", false);
    ui_->power->run(sequence({scale_to(0.1, 0.6f), scale_to(0.1, kPowerScale)}), kPulse);
}

void HeroStage::float_gains(const QvBagHERO& hero, int32_t levels) {
    TextStyle style = theme_text("number");
    style.size = 50, style.outline = 7, style.color = theme_text("good").color;
    std::vector<Owned<Node>> lines;
    for (const HeroChangeRow& row : getBaseAttrChange(hero, UP_LEVEL, true, levels)) {
        if (row.curVal <= row.lastVal) continue;
        const std::string gain = get_attr_name(row.propId) + " +" + std::to_string(row.curVal - row.lastVal);
        lines.insert(lines.begin(), make_node<Label>(gain, style));
    }
    if (Node* before = ui_->effects->child("gains")) before->remove();  // a held button would pile them up
    Node& gains = ui_->effects->add(line_up(Way::Down, std::move(lines), 8));
    gains.set_name("gains");
    gains.set_anchor({0.5f, 0});
    gains.set_position({396, kChestHeight / 4});  // beside his face, above the arrow to the next hero
    gains.run(sequence({wait(0.5), parallel({move_by(0.7, {0, 100}), fade_to(1, 0)}), remove_self()}));
}

void HeroStage::speak(bool interrupt) {
    if (mShowSfx.empty() || !sfx_stop_before_play(mShowSfx.back(), interrupt)) return;
    std::ranges::rotate(mShowSfx, mShowSfx.end() - 1);
}

void HeroStage::onExit() { stop_sfx_sound(); }
