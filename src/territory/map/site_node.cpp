#include "territory/map/site_node.h"

#include <algorithm>

#include "app/effects.h"
#include "base/numbers.h"
#include "common/hub/red_dot.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/territory/ids.h"
#include "territory/site_popup.h"
#include "territory/territory_tax.h"

namespace {

struct PowerStyle {
    Color text, outline;
};
constexpr PowerStyle kPowerStyles[] = {{Color::hex(0xcfffa7), Color::hex(0x204802)},
                                       {Color::hex(0xf6b755), Color::hex(0x563204)},
                                       {Color::hex(0xfe4a4a), Color::hex(0x660303)},
                                       {Color::hex(0xe28915), Color::hex(0x000000)}};
constexpr int kOutOfReach = 4;
constexpr float kMarksAround = 170;  // how far flags and plates stand out of a building
constexpr float kFoot = 10;          // what begins below this hangs at its foot, as its name does
constexpr float kNamePlate = 168;    // at least, so that a red mark on its corner also lies on a short name

}  // namespace

void SiteMarks::bind(Binder& b) {
    b("powerNode", power)("powerTxt", power_text)("swords", swords)("lockNode", lock)("taxBaseNode", tax);
}

int cul_build_color_info(double recommended, double power) {
    constexpr int32_t kNearly = 5163, kHardly = 5164;
    const double lacking = recommended - power;
    if (lacking <= 0) return 1;
    if (lacking <= std::floor(power * get_const_value(kNearly, 0.1))) return 2;
    return lacking <= std::floor(power * get_const_value(kHardly, 0.15)) ? 3 : kOutOfReach;
}

Vec2 place_of(const LandItemData& site) {
    const PointCell& place = site.mCfgData.mTerriCoord[static_cast<size_t>(site.mRandomIndex() - 1)];
    return {static_cast<float>(place.x), static_cast<float>(place.y)};
}

QvLordITM::QvLordITM(const LandItemData& site, const Node& map, std::function<void(QvLordITM&, const Touch&)> touched)
    : site(site), map_(map) {
    set_name("site_" + std::to_string(site.id()));
    set_anchor({0.5f, 0.5f});
    set_size({100, 100});
    set_position(place_of(site));
    click_ = &add(make_node<Widget>(), 15);
    click_->set_name("clickNode");
    click_->set_swallow(false);  // a finger that starts here drags the map too
    click_->on_touch([this, touched = std::move(touched)](const Touch& touch) { touched(*this, touch); });
    show_art(site.level());

    kind_ = make_site_kind(*this);
    if (!kind_) return;
    marks_ = &add_marks<SiteMarks>();
    all_marks_.back()->set_z(19);  // what its kind brings lies on its name
    marks_->tax->on_click(
        [this] { send_get_tax_msg(this->site.kind() == LAND_TYPE_CITY ? TAX_CITY_CHECK : TAX_MINE); });
    const Action nod = sequence({ease_sine_out(scale_to(0.5, 1.12f)), ease_sine_out(scale_to(0.5, 1))});
    if (site.kind() == LAND_TYPE_CITY || site.kind() == LAND_TYPE_MINE) marks_->tax->run(repeat_forever(nod));
    update_lock();
    update_item_info();
}
QvLordITM::~QvLordITM() = default;

void QvLordITM::show_art(int32_t level) {
    const JXBuildResCsv* row = get_build_res_data(site.mCfgData.mStandbyRes, level);
    if (!row || (art_row_ && row->mBuildRes == art_row_->mBuildRes && row->mClickArea == art_row_->mClickArea)) return;
    if (art_) art_->remove();
    art_row_ = row;
    art_ = &add(make_site_art(*row), 10);
    art_->set_name("buildResSp");

    const auto at = [row](size_t place) { return static_cast<float>(number_at(row->mClickArea, place)); };
    const bool has_area = row->mClickArea.size() > 1;
    click_->set_position(has_area ? Vec2{at(0), at(1)} : Vec2{});
    click_->set_size(has_area ? Size{at(2), at(3)} : art_->size());
    set_size(art_->size().w > 0 ? art_->size() : click_->size());
    art_->set_position({size().w / 2, size().h / 2});
    place_marks();
}

Node& QvLordITM::take_marks(Owned<Widget> marks) {
    marks->set_touch_enabled(false);
    all_marks_.push_back(&add(std::move(marks), 20));
    place_marks();
    return *all_marks_.back();
}

void QvLordITM::place_marks() {
    for (Node* marks : all_marks_) {
        marks->set_position(click_->position());
        marks->set_size(click_->size());
    }
}

Rect QvLordITM::reach() const {
    const Rect box = bounding_box();
    return {box.x - kMarksAround, box.y - kMarksAround, box.w + 2 * kMarksAround, box.h + 2 * kMarksAround};
}

void QvLordITM::hide_name_below(std::span<const Rect> panels) {
    const Rect box = bounding_box(), area = click_area();
    const Vec2 corner{box.x + area.x, box.y + area.y};
    hidden_name_.clear();
    const auto is_covered = [panels](const Rect& part, float most) {
        return std::ranges::any_of(panels, [&](const Rect& panel) {
            const Rect shared = panel.meet(part);
            return shared.w * shared.h > most * part.w * part.h;
        });
    };
    bool covered = is_covered({corner.x, corner.y, area.w, area.h}, 0.6f);
    std::vector<Node*> name;
    for (const Node* marks : all_marks_) {
        for (const auto& mark : marks->children().front()->children()) {  // it consists of its template
            const Rect place = mark->bounding_box();
            if (place.y >= kFoot) continue;
            name.push_back(mark.get());
            covered |= mark->visible() && is_covered({corner.x + place.x, corner.y + place.y, place.w, place.h}, 0);
        }
    }
    if (!covered) return;
    for (Node* mark : name) hidden_name_.push_back(mark->hide());
}

bool QvLordITM::has_tax_flag() const { return marks_->tax->visible(); }

void QvLordITM::update_item_info() {
    if (site.mCfgData.mUrbanId > 0 && site.kind() < LAND_TYPE_DRAGON) show_art(site.level());
    // Cities and mines that are held have marks of their own there.
    const bool held = site.is_captured() && !site.mCfgData.show_territory_name();
    marks_->power->set_visible(art_ && !held && site.mCfgData.mShowType != JXTerritoryCsv::Nothing);
    kind_->show();
    update_tax_state();
}

void QvLordITM::update_power_info(double lord_power) {
    const JXTerritoryCsv& row = site.mCfgData;
    const int style = cul_build_color_info(row.mRecomLevel, lord_power);
    const bool named = row.show_territory_name();
    Label& text = *marks_->power_text;
    text.set_text(named ? row.mTerritoryName : style == kOutOfReach ? "???" : get_num_show1(row.mRecomLevel));
    text.set_color(kPowerStyles[style - 1].text);
    text.set_outline(2, kPowerStyles[style - 1].outline);
    marks_->power->set_picture("land/common/zhanlichendi0" + std::to_string(style) + ".png");
    marks_->swords->set_visible(!named);
    marks_->power->set_size(
        {named ? std::max(text.size().w + 56, kNamePlate) : text.size().w + 96, marks_->power->size().h});
}

bool QvLordITM::is_locked() const { return site.mCfgData.mMainPass >= get_battle_bag().get_main_cur_wave(); }

void QvLordITM::update_lock() { marks_->lock->set_visible(art_ && is_locked()); }

void QvLordITM::update_tax_state() {
    const bool is_city = site.kind() == LAND_TYPE_CITY;
    const QvLordTax& tax = get_lord_tax();
    const bool due = site.is_captured() && (is_city || site.kind() == LAND_TYPE_MINE) &&
                     tax.is_due(is_city ? tax.mCityTaxTime : tax.mMineTaxTime);
    marks_->tax->set_visible(due);
    const int32_t red = is_city ? RID_LDSY_408001 : RID_LDSY_408002;
    if (due && !getRedDotState(red)) setRedDotState(red, true);
}

void QvLordITM::show_ring(std::string_view name, const std::string& path, const std::string& animation, int z,
                          bool show) {
    Node* ring = child(name);
    if (ring && !show) ring->remove();
    if (ring || !show) return;
    ring = &add(CreateSkeletonAnimation(path, animation, true), z);
    ring->set_name(name);
    const Rect area = click_area();
    ring->set_position({area.x + area.w / 2, area.y + area.h / 2});
}

void QvLordITM::show_recommended(bool show) {
    show_ring("recNode", "atlres/uiskle/lingdi_xuanzhong", "xuanzhong", 10000, show);
}

void QvLordITM::show_light(bool show) { show_ring("circleNode", "A00Help/zhishi_shouzhi", "yuanquan", 500, show); }
