#include "common/cells/hero_cell.h"

#include <algorithm>
#include <array>

#include "base/game_text.h"
#include "base/level_text.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "tables/display_res.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

struct HeroCellLayout {
    static constexpr auto kLayout = "common/HeroNode";
    Image *icon, *foot, *frame, *race_frame, *race, *tip, *halo;
    std::array<Image*, 5> stars;
    Label *level, *count, *wake_level, *where;
    Node* wake;
    CellMarks marks;
    std::string portrait;  // the picture whose part `icon` shows

    void bind(Binder& b) {
        marks.bind(b);
        b("icon", icon)("foot", foot)("opacity", frame)("zjFrame", race_frame)("zjIcon", race)("tip", tip)("guangQ",
                                                                                                           halo);
        b("star_{n}", stars)("level", level)("num", count)("jux", wake)("jxLv", wake_level)("where", where);
    }
};

namespace {

const std::string kAnybody = "icons/icnhero/head_hero000_ty.png", kAnyRace = "icons/icnrace/quanbu.png";
constexpr float kNumberSize = 30, kPortrait = 176, kWholeCard = 220;

}  // namespace

HeroNode::HeroNode() : ui_(std::make_unique<HeroCellLayout>(load_cell<HeroCellLayout>())) {}
HeroNode::~HeroNode() = default;

void HeroNode::clear() {
    hero_ = {};
    set_visible(false);
}

void HeroNode::show(const HeroDT& hero, const JXUnitDT* unit, const HeroGrade* grade) {
    hero_ = hero;
    const JXRWuCsv* looks = unit ? unit->get_unit_res() : nullptr;
    ui_->portrait = looks ? looks->get_head_icon() : kAnybody;
    ui_->icon->set_picture(ui_->portrait);
    ui_->race->set_picture(unit ? unit->get_race_res() : kAnyRace);
    ui_->wake->set_visible(hero.mLvWake > 0);
    ui_->wake_level->set_text(std::to_string(hero.mLvWake));
    if (grade) {
        ui_->frame->set_picture("kit/hero_frame_" + std::to_string(grade->mGradeColor) + ".png");
        ui_->race_frame->set_picture(grade->get_racebg_res());
    }
    show_stars(grade ? grade->mHeroStar : 0);
    play(rainbow_, "atlres/uiskle/cai_fangkuang", grade && grade->is_white_grade() ? "animation" : "");
}

void HeroNode::show_stars(int32_t count) {
    for (int32_t i = 0; i < 5; ++i) ui_->stars[static_cast<size_t>(i)]->set_visible(i < count);
    ui_->stars[0]->parent()->set_visible(count > 0);  // then the level needs no gap above it
}

void HeroNode::updateView(const HeroDT& hero, HeroLevelKind kind) {
    const JXUnitDT* unit = get_unit_data(hero.mCfgID);
    set_visible(unit != nullptr);
    if (!unit) return;
    show(hero, unit, get_grade_of(hero.mColor));

    const bool is_hero = unit->is_kind_of(OBJT_HERO);
    const bool used = kind != LV_TYPE_HERO && is_hero && hero.mHeroUseLv > 0;
    ui_->level->set_text(level_text(used ? hero.mHeroUseLv : hero.mHeroLv));
    const BatOBJBag* bag = find_battle_bag();
    const bool lent = is_hero && hero.mDbID > 0 && (hero.mIsValHero || (bag && bag->isValhallaHeroId(hero.mDbID))) &&
                      !(bag && bag->isValhaFateHeroId(hero.mDbID));
    ui_->level->set_color(lent ? theme_text("good").color : Color{});
    showLevel(!hero.mHideLv);
    updateNumTxt(hero.mCount);
    updateLabelTip();
}

void HeroNode::UpdateByBagHero(const QvBagHERO* hero) {
    if (!hero) return clear();
    UpdateByBagHero(*hero);
}

void HeroNode::UpdateByBagHero(const QvBagHERO& hero) {
    const JXUnitDT* unit = hero.get_hero_cfg();
    set_visible(unit != nullptr);
    if (!unit) return;
    show(hero.shown(), unit, hero.get_hero_grade_cfg());
    ui_->level->set_text(level_text(hero.get_base_level()));
    ui_->level->set_color(hero.mIsValHero ? theme_text("good").color : Color{});
    showLevel(true);
    updateNumTxt(0);
    updateLabelTip();
}

void HeroNode::updateAsNormal(const HeroDT& hero, Wanted wanted) {
    show(hero, wanted == Wanted::Any ? nullptr : get_unit_data(hero.mCfgID), get_grade_of(hero.mColor));
    if (wanted == Wanted::Race) ui_->icon->set_picture(kAnybody);
    ui_->level->set_text("");  // other words stand in its place
    updateNumTxt(0);
    ui_->where->set_visible(false);
}

// Texts and marks ----------------------------------------------------------------------------------------------------

void HeroNode::set_least_text(float size) {
    for (Label* label : {ui_->level, ui_->count}) label->set_font_size(std::max(kNumberSize, size));
}

void HeroNode::updateNumTxt(int64_t count) {
    ui_->count->set_text(count > 0 ? std::to_string(count) : "");
    setItemNumVisible(count > 0);
}

Label& HeroNode::get_num_txt() { return *ui_->count; }
void HeroNode::setItemNumVisible(bool show) { ui_->count->set_visible(show); }

/// Without a level the card needs no foot for it: the middle of the portrait fills it, and the stars go down.
void HeroNode::showLevel(bool show) {
    ui_->level->set_visible(show);
    ui_->foot->set_visible(show);
    if (ui_->portrait.empty()) return;
    Picture portrait = find_picture(ui_->portrait);
    if (!show) {
        const float part = kPortrait / kWholeCard;
        portrait.pixels.x += portrait.pixels.w * (1 - part) / 2;
        portrait.pixels.w *= part;
    }
    ui_->icon->set_picture(std::move(portrait));
    ui_->icon->set_size({kPortrait, show ? kPortrait : kWholeCard});
}

void HeroNode::showOpacity(bool show) { ui_->frame->set_visible(show); }
void HeroNode::showXuanZ(bool show) { ui_->halo->set_visible(show); }
bool HeroNode::isFit() const { return ui_->halo->visible(); }
void HeroNode::showTip(bool show) { ui_->tip->set_visible(show); }

void HeroNode::showTempLv(int32_t level) {
    if (hero_.mColor < 10) level = get_hero_unit_userLv(hero_.mCfgID, level).level;
    ui_->level->set_text(level_text(level));
}

void HeroNode::addOpacityAni() {
    const int32_t grade = hero_.mColor;
    if (rainbow_ && rainbow_->visible()) return;
    const char* glow = grade >= 15 ? "7" : grade >= 10 ? "6" : grade >= 4 ? "5" : "";
    play(glow_, "atlres/uiskle/T2_tubiaoshanshuo", glow);
}

void HeroNode::addLabelTip() { says_where_ = true; }

void HeroNode::updateLabelTip() {
    const BatOBJBag* bag = says_where_ && hero_.mDbID > 0 ? find_battle_bag() : nullptr;
    const QvBagHERO* own = bag ? bag->get_bag_hero(hero_.mDbID) : nullptr;
    const bool fights = own && bag->is_in_standing_team(own->mDbID), has_post = own && own->mTerrAppoint == 1;
    ui_->where->set_visible(fights || has_post);
    if (fights)
        ui_->where->set_text(get_game_text(1150, "已上阵"));
    else if (has_post)
        ui_->where->set_text(get_game_text(35000115, "已任命"));
}

void HeroNode::open_card() {
    if (visible()) SHOW_HERO_DETAIL.ask(hero_);
}

// Making them --------------------------------------------------------------------------------------------------------

Owned<HeroNode> create_empty_node_hero(bool clickable) {
    auto cell = make_node<HeroNode>();
    if (clickable) cell->isCanClick(true);
    return cell;
}

Owned<HeroNode> create_com_node_hero(const HeroDT& hero, HeroLevelKind level) {
    auto cell = create_empty_node_hero();
    cell->updateView(hero, level);
    return cell;
}

Owned<HeroNode> create_click_node_hero(const HeroDT& hero, HeroLevelKind level) {
    auto cell = create_empty_node_hero(true);
    cell->updateView(hero, level);
    return cell;
}
