#include "battle/placement/placed_unit.h"

#include "app/debug.h"
#include "app/effects.h"
#include "app/shared_values.h"
#include "battle/course/posts.h"
#include "battle/placement/help.h"
#include "battle/placement/roster.h"
#include "battle/world/world.h"
#include "player/bag_hero.h"

std::unique_ptr<QvPvPObj> QvPvPObj::create(BattleWorld& world, const QvBagHERO& owned, const PlacementRoster& roster) {
    const QvBatArg& battle = roster.battle();
    QvBagHERO unit = owned;  // what this battle adds stays out of the store
    UnitFigures figures = make_unit_figures(world, unit);
    if (figures.objects.empty()) return nullptr;
    if (unit.is_unit_kind(OBJT_HERO)) {
        BattleObj& hero = *figures.objects.front().get();
        unit.mLvAdd = battle.mLvMoreH;
        hero.add_temp_prop(PROP_CrrLvl, unit.get_pvp_level());
        if (const auto share = roster.get_per_hp(unit.get_db_id())) hero.add_temp_prop(PROP_HpPer, *share);
        if (battle.mbColors) add_race_color(unit, hero, battle.mColorsY);
    }
    for (const Weak<BattleObj>& object : figures.objects) object->apply_obj_init(OBJ_ST_IDLE);
    return std::make_unique<QvPvPObj>(unit, std::move(figures));
}

QvPvPObj::QvPvPObj(const QvBagHERO& unit, UnitFigures figures)
    : kind_(unit.get_unit_kind()),
      member_{0, unit.get_db_id(), unit.get_cfg_id(), unit.get_hero_level(), unit.get_hero_color()},
      power_(unit.get_unit_power()),
      figures_(std::move(figures)) {}

QvPvPObj::~QvPvPObj() {
    for (const Weak<Widget>& handle : handles_) {
        if (!handle) continue;
        handle->on_touch({});  // a finger on it is told that it has gone
        handle->remove();
    }
}

/// Sixty for each soldier of its first rank, and as much again.
float QvPvPObj::army_width() const {
    if (kind_ != OBJT_YJUN) return 0;
    const auto abreast = std::ranges::count(figures_.offsets, figures_.offsets.front().y, &Vec2::y);
    return 60 * static_cast<float>(abreast + 1);
}

QvTeamMbr QvPvPObj::copy_to_team_mbr(int32_t slot, const PlacementGround& ground) const {
    const Vec2 saved = ground.xy_trans_to_local(at_);
    QvTeamMbr member = member_;
    member.mSlot = kind_ == OBJT_BUILD ? mSlot : slot;
    member.mPosX = saved.x;
    member.mPosY = saved.y;
    return member;
}

void QvPvPObj::add_handles(Node& field, const std::function<void(const Touch&)>& touched) {
    if (kind_ == OBJT_BUILD) return;  // it is taken by its slot
    for (size_t i = 0; i < figures_.objects.size(); ++i) {
        Widget& handle = field.add(make_node<Widget>());
        handle.set_name("placed_" + std::to_string(member_.mDbID));
        handle.set_size(kind_ == OBJT_YJUN ? PlacementGround::kUnitBox : Size{100, 170});  // with the head
        handle.set_anchor({0.5f, kind_ == OBJT_YJUN ? 0.25f : 0.1f});
        handle.on_touch(touched);
        if (is_debug_of(DBST_POS)) {
            add_pk_help_bkg(handle);
            add_pk_help_id(handle, member_.mDbID);
        }
        handles_.emplace_back(&handle);
    }
}

Vec2 QvPvPObj::make_flag_position() const { return kind_ == OBJT_YJUN ? at_ : at_ + figures_.offsets.front(); }

int QvPvPObj::get_my_z() const {
    if (grip_ == Grip::dragged) return kind_ == OBJT_YJUN ? TOPH_Z_ORDER : DRAG_Z_ORDER;
    if (kind_ == OBJT_BUILD) return MAX_Z_ORDER + 300;
    return grip_ == Grip::touched && kind_ != OBJT_YJUN ? TOPH_Z_ORDER : cal_scn_z_by(make_flag_position().y);
}

void QvPvPObj::set_position(Vec2 place) {
    at_ = place;
    for (size_t i = 0; i < figures_.objects.size(); ++i) {
        const Vec2 feet = at_ + figures_.offsets[i];
        const int z = get_my_z() + static_cast<int>(make_flag_position().y - feet.y);  // ranks keep their order
        if (BattleObj* object = figures_.objects[i].get()) {
            object->initPosition(feet);
            object->setLocalZOrder(z);
        }
        if (i >= handles_.size() || !handles_[i]) continue;
        handles_[i]->set_position(feet);
        handles_[i]->set_z(z - 10);
    }
}

void QvPvPObj::set_grip(Grip grip) {
    if (std::exchange(grip_, grip) == grip) return;
    for (const Weak<BattleObj>& object : figures_.objects) {
        if (!object || kind_ == OBJT_BUILD) continue;
        if (grip == Grip::dragged) object->set_card_up(50);
        if (grip == Grip::none) object->fall_card_down(0.05);
    }
    set_position(at_);
}

void QvPvPObj::show_effect_enter(Node& field) const {
    BattleObj* first = figures_.objects.front().get();
    if (kind_ != OBJT_YJUN && first && first->show_join_effect()) return;
    Skeleton& beam = field.add(CreateSkeletonAnimation("atlres/skleff/YX_xuanren01", "play"), DRAG_Z_ORDER);
    beam.set_name("JoinEffND");
    beam.set_position(make_flag_position());
    beam.remove_at_end();
}

void QvPvPObj::remove_pvp_batobj(BattleWorld& world) {
    for (const Weak<BattleObj>& object : figures_.objects) {
        if (!object) continue;
        object->empty_halo_owners();
        object->clear_halo_targets();
    }
    dismiss(figures_.objects, &world);
}
