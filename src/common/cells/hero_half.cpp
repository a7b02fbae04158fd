#include "common/cells/hero_half.h"

#include "common/cells/hero_cell.h"
#include "common/kit/table_nodes.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "tables/display_res.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

struct HeroHalfLayout {
    static constexpr auto kLayout = "common/HeroHalf";
    Image *icon, *frame, *race, *flag, *name_ground, *veil;
    Node *stars, *wake, *in_team, *active;
    Label *level, *name, *wake_level;
    CellMarks marks;
    void bind(Binder& b) {
        marks.bind(b);
        b("Image_icon", icon)("bg", frame)("race", race)("Image_race2", flag)("Image_bantou", name_ground)("veil",
                                                                                                           veil);
        b("starNode", stars)("jux", wake)("batTag", in_team)("activeTag", active);
        b("lv", level)("name", name)("jxLv", wake_level);
    }
};

namespace {

constexpr Size kRainbowFrame{300, 450};  // what the rainbow of the highest grades is drawn round
constexpr int32_t kCrescentStars = 5;

std::string top_frame_picture(int32_t type, std::string_view ending = {}) {
    return std::string("icons/frames/biankuang_000") + (type == 1 ? "1" : "2") + std::string(ending) + ".png";
}

}  // namespace

HeroHalf::HeroHalf(bool isEx) : ui_(std::make_unique<HeroHalfLayout>(load_cell<HeroHalfLayout>())), mEx(isEx) {}
HeroHalf::~HeroHalf() = default;

void HeroHalf::clear() {
    hero_ = {};
    set_visible(false);
}

void HeroHalf::updateView(const HeroDT& hero, HeroLevelKind level) {
    const JXUnitDT* unit = get_unit_data(hero.mCfgID);
    if (!unit) return clear();
    set_visible(true);
    hero_ = hero;

    const JXRWuCsv* looks = unit->get_unit_res();
    ui_->icon->set_picture(looks ? looks->get_half_icon() : "common/wenhao.png");
    ui_->race->set_picture(unit->get_race_res());
    ui_->name->set_text(unit->get_unit_name());
    ui_->race->set_visible(!unit->show_esp_flag() || unit->get_race_res() != unit->get_esp_res());  // one says it all
    ui_->flag->set_visible(unit->show_esp_flag());
    if (unit->show_esp_flag()) ui_->flag->set_picture(unit->get_esp_res());
    show_hero_wakeup(hero);
    show_level(level);

    const HeroGrade* grade = get_grade_of(hero.mColor);
    if (top_frame_ != 0) {
        ui_->frame->set_picture(top_frame_picture(top_frame_));
    } else if (grade) {
        ui_->frame->set_picture(mEx ? grade->get_half_res_ex() : grade->get_half_res());
    }
    updateStarNode(grade ? grade->mHeroStar : 0);

    if (rainbow_) std::exchange(rainbow_, nullptr)->remove();
    if (Owned<Skeleton> rainbow = grade ? create_cai_bankuang(*grade) : nullptr) {
        rainbow->set_position({kSize.w / 2, kSize.h / 2});
        rainbow->set_scale(Vec2{kSize.w / kRainbowFrame.w, kSize.h / kRainbowFrame.h});
        rainbow_ = &layout().add(std::move(rainbow), -1);
    }
}

void HeroHalf::show_level(HeroLevelKind kind) {
    const bool used = kind == LV_TYPE_VHA;
    const BatOBJBag* bag = find_battle_bag();
    const bool lent = used && (hero_.mIsValHero || (hero_.mDbID > 0 && bag && bag->isValhallaHeroId(hero_.mDbID)));
    ui_->level->set_text("lv:" + std::to_string(used && hero_.mHeroUseLv > 0 ? hero_.mHeroUseLv : hero_.mHeroLv));
    ui_->level->set_color(lent ? theme_text("good").color : Color{});
    showLv(used || hero_.mHeroLv > 0);
}

void HeroHalf::show_hero_wakeup(const HeroDT& hero) {
    ui_->wake->set_visible(hero.mLvWake > 0);
    if (hero.mLvWake > 0) ui_->wake_level->set_text(std::to_string(hero.mLvWake));
}

void HeroHalf::updateStarNode(int32_t count) { show_half_stars(*ui_->stars, count); }
void HeroHalf::showLv(bool show) { ui_->level->set_visible(show); }
void HeroHalf::showRace(bool show) { ui_->race->set_visible(show); }
void HeroHalf::showName(bool show) { ui_->name->set_visible(show); }
void HeroHalf::showTitle() {
    const JXUnitDT* unit = get_unit_data(hero_.mCfgID);
    ui_->name->set_text(unit ? unit->get_unit_title() : "");
    showName(true);
}
void HeroHalf::showNameBg(bool show) { ui_->name_ground->set_visible(show); }
void HeroHalf::showBatTag(bool show) { ui_->in_team->set_visible(show); }
void HeroHalf::showActiveTag(bool show) { ui_->active->set_visible(show); }

void HeroHalf::add_half_com_lock(int32_t type) {
    ui_->veil->set_picture(top_frame_picture(type, "_zz"));
    ui_->veil->set_visible(true);
}

void HeroHalf::set_least_text(float size) {
    ui_->level->set_font_size(std::max(32.f, size));
    ui_->name->set_font_size(std::max(28.f, size));
}

void HeroHalf::open_card() {
    if (visible()) SHOW_HERO_DETAIL.ask(hero_);
}

// The crescent of stars -----------------------------------------------------------------------------------------------

std::span<const Vec2> HeroHalf::starPos(int32_t count) {
    static constexpr Vec2 kPlaces[kCrescentStars][kCrescentStars] = {
        {{94, 33}},
        {{72, 40}, {118, 40}},
        {{64, 46}, {95, 33}, {127, 46}},
        {{42, 50}, {75, 39}, {115, 38}, {149, 50}},
        {{32, 61}, {63, 47}, {94, 33}, {125, 46}, {158, 61}},
    };
    if (count < 1 || count > kCrescentStars) return {};
    return {kPlaces[count - 1], static_cast<size_t>(count)};
}

void show_half_stars(Node& stars, int32_t count) {
    stars.set_visible(count > 0);
    const std::span<const Vec2> places = HeroHalf::starPos(count);
    for (int32_t i = 0; i < kCrescentStars; ++i) {
        Node* star = stars.child("star_" + std::to_string(i + 1));
        if (!star) continue;
        star->set_visible(i < count);
        if (i >= std::ssize(places)) continue;
        star->set_anchor({0.5f, 0.5f});
        star->set_position(places[static_cast<size_t>(i)]);
    }
}
