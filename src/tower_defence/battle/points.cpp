#include "tower_defence/battle/points.h"

#include "app/sounds.h"
#include "base/level_text.h"
#include "battle/course/recipe.h"
#include "battle/world/tower_land.h"
#include "battle/world/world.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "tables/unit.h"
#include "tower_defence/battle/marks.h"
#include "tower_defence/team.h"

namespace {

constexpr float kGatherReach = 300;
constexpr int32_t kRefundPercent = 60;
constexpr int32_t kSoundPlaced = 2080001, kSoundRaised = 4010002, kSoundCoins = 2040001;
constexpr auto kLevelGroup = "tdLevel";

Image& put_sign(Node& point, std::string_view sign, Vec2 place) {
    Image& picture = put_td_picture(point, "batres/tower/tdui/mark_" + std::string(sign) + ".png", place);
    picture.set_name(sign);
    add_td_scale_action(picture, true);
    return picture;
}

/// Where monsters come from. The road begins beyond the screen, so the sign stands further down, until they are there.
class TdBornPoint : public QvTdBasePNT {
public:
    TdBornPoint(BattleWorld& world, const TowerMap::Point& point) : QvTdBasePNT(world, point) {
        put_sign(*this, "come", {0, -340});
    }
    void update_td_point(double) override { set_visible(false); }
};

}  // namespace

void add_auto_life(BattleObj& object) {
    const auto [peace, share] = get_td_const("AutoLife");
    object.add_temp_prop(PROP_AutoLife, peace);
    object.add_temp_prop(PROP_LifePer, share);
}

QvTdBasePNT::QvTdBasePNT(BattleWorld& world, const TowerMap::Point& point) : world_(world), type_(point.type) {
    set_name("point_" + point.name);
    set_position({point.at.x, point.at.y});
    set_visible(false);
}

BattleObj* QvTdBasePNT::get_td_cpp() const { return object_ ? world_.get_battle_obj(object_) : nullptr; }

void QvTdBasePNT::give_level(const TdUpCsv* level) {
    BattleObj* object = get_td_cpp();
    if (!object || !level) return;
    object->remove_expend_atr(kLevelGroup);
    object->push_expend_atr(kLevelGroup, level->bonus_attributes());
    object->ref_cfg_props(level->build_prop_value());
    object->update_obj_props();
}

Owned<QvTdBasePNT> create_td_point(BattleWorld& world, const TowerMap::Point& point) {
    switch (point.type) {
        case TDP_BORN: return make_node<TdBornPoint>(world, point);
        case TDP_LEAD: return make_node<TdLeadPoint>(world, point);
        case TDP_KEYP: return make_node<TdKeyPoint>(world, point);
        case TDP_BORM: {
            auto way_out = make_node<QvTdBasePNT>(world, point);
            put_sign(*way_out, "out", {0, -20});
            return way_out;
        }
        default: return {};
    }
}

// A point to build on -------------------------------------------------------------------------------------------------

TdKeyPoint::TdKeyPoint(BattleWorld& world, const TowerMap::Point& point)
    : QvTdBasePNT(world, point),
      place_icon_(put_sign(*this, "build", {0, 20})),
      up_icon_(put_sign(*this, "up", {66, 20})),
      level_text_(add(make_node<Label>("", TextStyle{.size = 26, .outline = 3, .bold = true}))),
      bar_(add(make_node<Progress>("kit/bar_orange.png", "kit/bar.png"))) {
    up_icon_.set_size({48, 48});
    level_text_.set_anchor({0.5f, 0.5f});
    level_text_.set_position({0, -34});
    bar_.set_size({100, 18});
    bar_.set_edge(3);
    bar_.set_anchor({0.5f, 0.5f});
    bar_.set_position({0, -60});
    show_level();
}

/// Buildings have no grades, so only their table limits them.
const TdUpCsv* TdKeyPoint::next_level() const {
    if (!member_) return nullptr;
    const bool capped = member_->get_unit_cfg()->is_kind_of(OBJT_HERO) && level_ >= member_->get_max_level();
    return capped ? nullptr : member_->get_mbr_upconst(level_ + 1);
}

int32_t TdKeyPoint::refund() const { return spent_ * kRefundPercent / 100; }

bool TdKeyPoint::place(TdTeamMbr& member) {
    const QvBagHERO* unit = member.get_bag_hero();
    const TdUpCsv* first = member.get_mbr_upconst(1);
    BattleObj* object = unit && first && !member_ ? make_battle_unit(world_, *unit) : nullptr;
    if (!object) return false;
    member_ = &member;
    member.add_ref_count();
    object_ = object->get_obj_id();
    level_ = 1;
    spent_ = first->mCosts;
    give_level(first);
    object->change_flag(true, BOF_GOD);
    object->initPosition(get_base_pos());
    object->apply_obj_init(OBJ_ST_IDLE);
    object->show_join_effect();
    if (gathers() && is_in_gather(nearest_road())) use_gather_point(nearest_road());
    play_sfx_audio(kSoundPlaced);
    show_level();
    return true;
}

void TdKeyPoint::upgrade() {
    const TdUpCsv* next = next_level();
    if (!next) return;
    ++level_;
    spent_ += next->mCosts;
    give_level(next);
    if (BattleObj* object = get_td_cpp()) object->show_join_effect();
    play_sfx_audio(kSoundRaised);
    show_level();
}

void TdKeyPoint::take_off() {
    if (!member_) return;
    std::exchange(member_, nullptr)->release_ref_count();
    if (BattleObj* object = get_td_cpp()) object->clear_halo_targets();
    world_.clear_call_group(object_);
    world_.remove_battle_obj(std::exchange(object_, 0));
    level_ = spent_ = 0;
    calls_in_ = 0;
    play_sfx_audio(kSoundCoins);
    show_level();
}

void TdKeyPoint::show_level() {
    level_text_.set_text(member_ ? level_text(level_) : "");
    place_icon_.set_visible(false);
    up_icon_.set_visible(false);
    bar_.set_visible(calls_in_ > 0);
}

void TdKeyPoint::add_place_icon(bool shown) { place_icon_.set_visible(shown); }

void TdKeyPoint::switch_td_up_icon(int32_t gold) {
    const TdUpCsv* next = next_level();
    up_icon_.set_visible(next && gold >= next->mCosts);
}

void TdKeyPoint::show_reach() {
    hide_rang_flags();
    const Fighter* fighter = world_.sim().field.find(object_);
    const float reach = gathers() ? kGatherReach : fighter ? fighter->reach + fighter->radius : 90;
    area_ = &put_td_ring(*this, reach, Color::hex(0xffe9a8));
}

void TdKeyPoint::show_gather_area() {
    hide_rang_flags();
    area_ = &put_td_ring(*this, kGatherReach, Color::hex(0x7cc3f2));
    area_->set_name("GthFlag");
}

void TdKeyPoint::hide_rang_flags() {
    if (area_) area_->remove();
}

bool TdKeyPoint::gathers() const { return member_ && member_->get_unit_cfg()->mbGather; }
bool TdKeyPoint::is_in_gather(Vec2 place) const { return (place - get_base_pos()).length() <= kGatherReach; }

void TdKeyPoint::use_gather_point(Vec2 place) {
    if (BattleObj* object = get_td_cpp()) object->set_gather_pos(place);
}

Vec2 TdKeyPoint::nearest_road() const {
    const Vec2 here = get_base_pos();
    std::optional<Vec2> nearest;
    for (const std::vector<BattlePoint>& road : world_.sim().field.map.routes) {
        for (size_t i = 1; i < road.size(); ++i) {
            const Vec2 place = nearest_on_leg(here, {road[i - 1].x, road[i - 1].y}, {road[i].x, road[i].y});
            if (!nearest || (place - here).length() < (*nearest - here).length()) nearest = place;
        }
    }
    return nearest.value_or(here);
}

void TdKeyPoint::add_build_evn(double seconds) { calls_in_ = call_takes_ = seconds; }

void TdKeyPoint::ref_td_mp(double energy, double most) {
    bar_.set_visible(most > 0);
    if (most > 0) bar_.set_percent(static_cast<float>(100 * energy / most));
}

void TdKeyPoint::update_td_point(double dt) {
    if (calls_in_ <= 0) return;
    calls_in_ -= dt;
    bar_.set_visible(calls_in_ > 0);
    bar_.set_percent(static_cast<float>(100 * (1 - calls_in_ / call_takes_)));
}

// The leader's point --------------------------------------------------------------------------------------------------

void TdLeadPoint::add_cpp_leader(const TdTeamMbr& member, bool with_effect, bool revives) {
    if (object_) world_.remove_battle_obj(std::exchange(object_, 0));
    const QvBagHERO* unit = member.get_bag_hero();
    BattleObj* object = unit ? make_battle_unit(world_, *unit) : nullptr;
    if (!object) return;
    object_ = object->get_obj_id();
    upgrades_ = member.get_upcost_id();
    add_auto_life(*object);
    give_level(get_td_up_prop(upgrades_, level_));
    object->initPosition(revives ? fell_at_ : get_base_pos());
    if (revives) object->setHomePosition(home_);
    object->apply_obj_init(OBJ_ST_IDLE);
    if (with_effect) object->show_join_effect();
}

void TdLeadPoint::leader_move_to(Vec2 place) {
    if (BattleObj* object = get_td_cpp()) object->setHomePosition(place);
}

void TdLeadPoint::leader_move_stop() {
    if (BattleObj* object = get_td_cpp()) object->setHomePosition(object->getPosition());
}

void TdLeadPoint::show_select_eff(bool shown) {
    if (ring_) ring_->remove();
    BattleObj* object = get_td_cpp();
    if (!shown || !object) return;
    ring_ = &put_td_ring(*object, 90, Color::hex(0xffe9a8));
    ring_->set_name("LdSelNd");
    ring_->set_scale(Vec2{1, 0.5f});
}

float TdLeadPoint::get_up_prog() const {
    const TdUpCsv* next = get_td_up_prop(upgrades_, level_ + 1);
    if (!next || next->mCosts < 1) return upgrades_ > 0 ? 100 : 0;
    return 100.f * static_cast<float>(experience_) / static_cast<float>(next->mCosts);
}

void TdLeadPoint::add_lead_exp(int32_t points) {
    const TdUpCsv* next = get_td_up_prop(upgrades_, level_ + 1);
    if (!next || (experience_ += points) < next->mCosts) return;
    experience_ -= next->mCosts;
    ++level_;
    const Fighter* leader = world_.sim().field.find(object_);
    if (!leader || !leader->fights()) return;  // he gets it when he is back
    give_level(next);
    if (BattleObj* object = get_td_cpp()) object->show_join_effect();
}
