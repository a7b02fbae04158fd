#include "battle/placement/placed_team.h"

#include "app/debug.h"
#include "app/shared_values.h"
#include "battle/course/unit_grid.h"
#include "battle/placement/help.h"
#include "battle/placement/hero_tip.h"
#include "battle/placement/roster.h"
#include "battle/world/world.h"
#include "engine/canvas.h"
#include "engine/image.h"
#include "player/battle_bag.h"
#include "tables/power.h"

namespace {

constexpr int kRangeZ = 90, kCatcherZ = 700, kSlotZ = MAX_Z_ORDER + 280, kBoundsZ = 99800;
constexpr Vec2 kHeroStarts[] = {{404, 139}, {67, 142}, {705, 132}, {410, 427}, {103, 450}, {754, 441}};

struct BuildSlotLayout {
    static constexpr auto kLayout = "placement/BuildSlot";
    Node *ring, *free;
    void bind(Binder& b) { b("bkg", ring)("free", free); }
};

Owned<Node> make_ground_mark(const char* picture, const char* name) {
    auto mark = make_node<Image>(picture);
    mark->set_name(name);
    mark->set_anchor({0.5f, 0.5f});
    mark->set_visible(false);
    return mark;
}

}  // namespace

PlacedTeam::PlacedTeam(Node& field, BattleWorld& world, const PlacementGround& ground, const PlacementRoster& roster)
    : field_(field), world_(world), ground_(ground), roster_(roster), crowd_(ground.get_place_rect()) {
    set_z(kBoundsZ);
    const Rect room = ground.get_place_rect();
    for (const auto& [picture, name] :
         {std::pair{"placement/range_own.png", "range"}, {"placement/range_lit.png", "bRanG"}}) {
        range_ = &keep(make_ground_mark(picture, name), kRangeZ);
        range_->set_size({room.w + 20, room.h + 10});
        range_->set_position({room.x + room.w / 2, room.y + room.h / 2});
        range_->set_visible(parts_.size() == 1);
    }
    flag_ = &keep(make_ground_mark("batres/Range00.png", "SelFlag"), kRangeZ + 2);
    reach_ = &keep(make_ground_mark("batres/Range01.png", "AtkFlag"), kRangeZ + 1);

    auto catcher = make_node<Widget>();
    catcher->set_name("closeSelNd");
    catcher->set_size({kDesignSize.w, room.h});
    catcher->set_anchor({});
    catcher->set_position({0, room.y});
    catcher->on_touch([this](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) select({});
    });
    keep(std::move(catcher), kCatcherZ);
    add_slots();
}
PlacedTeam::~PlacedTeam() = default;

Node& PlacedTeam::keep(Owned<Node> part, int z) { return *parts_.emplace_back(&field_.add(std::move(part), z)).get(); }

void PlacedTeam::onCleanup() {
    show_prop_tips(nullptr);
    mPlaceOBJ.clear();
    for (const Weak<Node>& part : parts_) {
        if (auto* widget = dynamic_cast<Widget*>(part.get())) widget->on_touch({});
        if (part) part->remove();
    }
}

// Who comes and goes --------------------------------------------------------------------------------------------------

QvPvPObj* PlacedTeam::put(int32_t kind, int64_t id, Vec2 place, int32_t wanted_slot) {
    const PlacedKey who{kind, id};
    const QvBagHERO* unit = roster_.get_my_bag_hero(id);
    if (!unit || !unit->is_unit_kind(kind) || mPlaceOBJ.contains(who)) return nullptr;
    const int32_t slot = kind == OBJT_BUILD ? get_build_inf(wanted_slot) : 0;
    std::unique_ptr<QvPvPObj> made = QvPvPObj::create(world_, *unit, roster_);
    if (!made) return nullptr;
    QvPvPObj& placed = *(mPlaceOBJ[who] = std::move(made));
    placed.add_handles(field_, [this, who](const Touch& touch) { OnEvnTouch(who, touch); });
    placed.set_position(place);
    if (kind == OBJT_BUILD) {
        attach_my_data(placed, slot);
    } else {
        crowd_.add(who, place, placed.army_width());
    }
    return &placed;
}

QvPvPObj* PlacedTeam::add_pvp_team_obj(int32_t kind, int64_t unit, std::optional<Vec2> place) {
    QvPvPObj* placed = put(kind, unit, place ? *place : crowd_.rand_place_position());
    if (!placed) return nullptr;
    mbDirty = true;
    if (kind == OBJT_BUILD) return placed;
    crowd_.try_check_place_position(placed->key(), !place);
    placed->set_position(crowd_.position(placed->key()));
    return placed;
}

void PlacedTeam::remove_pvp_team_obj(PlacedKey who) {
    if (selected_ == who) select({});
    if (mPlaceOBJ.at(who)->grip() != QvPvPObj::Grip::none) {  // another finger holds it
        finger_.reset();
        range_->set_visible(false);
        show_prop_tips(nullptr);
    }
    crowd_.remove(who);
    mPlaceOBJ.extract(who).mapped()->remove_pvp_batobj(world_);
    mbDirty = true;
    show_slots();
}

void PlacedTeam::load_members(const QvBatTeam& saved) {
    for (const auto& [group, kind] : kPlacedKinds) {
        for (const auto& [slot, member] : *saved.get_team_members(group)) {
            if (!member.mPosX || !member.mPosY) continue;
            const Vec2 place{static_cast<float>(*member.mPosX), static_cast<float>(*member.mPosY)};
            put(kind, member.mDbID, ground_.xy_trans_to_world(place), slot);
        }
    }
}

void PlacedTeam::pvp_copy_from_battle_main() {
    const QvBatTeam* main = get_battle_bag().get_main_bat_team();
    if (!main) return;
    for (const auto& [group, kind] : kPlacedKinds) {
        for (const auto& [slot, member] : *main->get_team_members(group)) {
            const auto placed = static_cast<size_t>(get_join_counts(kind));
            const bool has_start = kind == OBJT_HERO && placed < std::size(kHeroStarts);
            add_pvp_team_obj(kind, member.mDbID, has_start ? std::optional(kHeroStarts[placed]) : std::nullopt);
        }
    }
}

void PlacedTeam::apply_hero_change(int64_t id) {
    const QvBagHERO* unit = roster_.get_my_bag_hero(id);
    const int32_t kind = unit ? unit->get_unit_kind() : OBJT_NONE;
    if (get_pvp_member_max(kind) == 0) return say_team_broken();
    if (mPlaceOBJ.contains({kind, id})) {
        remove_pvp_team_obj({kind, id});
        return on_change();
    }
    std::optional<Vec2> place;
    while (kind == OBJT_LEAD && get_join_counts(kind) > 0) {
        const QvPvPObj& leader = *mPlaceOBJ.lower_bound({kind, INT64_MIN})->second;
        place = leader.position();
        remove_pvp_team_obj(leader.key());
    }
    if (get_join_counts(kind) >= get_pvp_member_max(kind)) return say_team_full();
    if (has_same_pvp_unit(kind, unit->get_cfg_id())) return;
    if (const QvPvPObj* placed = add_pvp_team_obj(kind, id, place)) placed->show_effect_enter(field_);
    on_change();
}

// Who is there --------------------------------------------------------------------------------------------------------

void PlacedTeam::write_to(QvBatTeam& team) const {
    team.clear_team_mbrs();
    for (const auto& [who, placed] : mPlaceOBJ) {
        const TeamMemberType group = to_team_type(who.kind);
        const auto next = static_cast<int32_t>(team.get_team_members(group)->size()) + 1;
        const QvTeamMbr member = placed->copy_to_team_mbr(next, ground_);
        if (!member.is_empty()) team.push_team_member(group, member);
    }
}

int32_t PlacedTeam::get_join_counts(int32_t kind) const {
    return static_cast<int32_t>(std::ranges::count_if(mPlaceOBJ, [kind](auto& one) { return one.first.kind == kind; }));
}

double PlacedTeam::get_my_bat_power() const {
    double power = cal_my_castle_battle_power() + cal_my_arch_battle_power();
    for (const auto& [who, placed] : mPlaceOBJ) power += placed->get_obj_power();
    return power;
}

bool PlacedTeam::has_same_pvp_unit(int32_t kind, int32_t unit) const {
    return std::ranges::any_of(mPlaceOBJ,
                               [=](auto& one) { return one.first.kind == kind && one.second->get_cfg_id() == unit; });
}

std::map<int32_t, std::vector<BattleMember>> PlacedTeam::march_out() {
    std::map<int32_t, std::vector<BattleMember>> members;
    for (const auto& [who, placed] : mPlaceOBJ) {
        placed->set_grip(QvPvPObj::Grip::none);
        if (who.kind == OBJT_BUILD) attach_my_data(*placed, placed->mSlot);
        BattleMember& member = members[who.kind].emplace_back(BattleMember{who.unit, placed->get_cfg_id()});
        for (const Weak<BattleObj>& object : placed->objects()) {
            if (!object) continue;
            object->remove_color_help();
            member.mCppIDs.push_back(object->get_obj_id());
        }
    }
    return members;
}

// Buildings -----------------------------------------------------------------------------------------------------------

void PlacedTeam::add_slots() {
    for (int32_t number = 1; number <= MAX_BUILD; ++number) {
        Bound<BuildSlotLayout> look = load_bound<BuildSlotLayout>();
        auto node = make_node<Widget>();
        mBuildInf[static_cast<size_t>(number - 1)] = {node.get(), look->ring, look->free};
        node->set_name("build0" + std::to_string(number));
        node->set_size(look.node->size());
        node->set_anchor({0.5f, 0.25f});
        node->set_position(ground_.build_place(true, number));
        node->set_visible(roster_.is_unit_active(OBJT_BUILD));
        node->on_touch([this, number](const Touch& touch) { OnEvnBuildTouch(number, touch); });
        NtfCenterNode(node->add(std::move(look.node)), *node);
        keep(std::move(node), kSlotZ);
    }
}

QvPvPObj* PlacedTeam::building_on(int32_t slot) const {
    const auto found = std::ranges::find(mPlaceOBJ, slot, [](const auto& one) { return one.second->mSlot; });
    return found == mPlaceOBJ.end() ? nullptr : found->second.get();
}

int32_t PlacedTeam::get_build_inf(int32_t wanted) const {
    if (wanted >= 1 && wanted <= MAX_BUILD && !building_on(wanted)) return wanted;
    for (int32_t slot = 1; slot <= MAX_BUILD; ++slot) {
        if (!building_on(slot)) return slot;
    }
    return 0;
}

void PlacedTeam::attach_my_data(QvPvPObj& building, int32_t slot) {
    building.mSlot = slot;
    if (slot == 0) return;
    building.set_position(ground_.build_place(true, slot));
    if (BattleObj* object = building.objects().front().get()) stand_on_slot(*object, ground_, true, slot);
    show_slots();
}

void PlacedTeam::show_slots() {
    for (int32_t number = 1; const Slot& slot : mBuildInf) {
        slot.free->set_visible(!building_on(number));
        slot.ring->set_scale(number++ == mCurOn ? 1.2f : 1);
    }
}

int32_t PlacedTeam::slot_near(Vec2 finger, int32_t own) const {
    int32_t nearest = 0;
    float least = 150;
    for (int32_t slot = 1; slot <= MAX_BUILD; ++slot) {
        const float distance = (ground_.build_place(true, slot) - finger).length();
        if (slot == own || distance >= least) continue;
        nearest = slot;
        least = distance;
    }
    return nearest;
}

// The finger ----------------------------------------------------------------------------------------------------------

Vec2 PlacedTeam::finger_moved(const Touch& touch) {
    const Vec2 now = field_.from_world(touch.now);
    return now - std::exchange(mTch, now);
}

void PlacedTeam::OnEvnTouch(PlacedKey who, const Touch& touch) {
    using Grip = QvPvPObj::Grip;
    if (touch.phase == TouchPhase::Began && !finger_) finger_ = touch.finger;
    if (finger_ != touch.finger) return;
    QvPvPObj& unit = *mPlaceOBJ.at(who);
    const Vec2 way = finger_moved(touch);
    if (touch.phase == TouchPhase::Began) {
        crowd_.grab(who);
        unit.set_grip(Grip::touched);
        select(who);
        if (who.kind == OBJT_HERO) show_prop_tips(&unit);
        events().raise(EVN_CHANGE_PKPAGE, who.kind);
    } else if (touch.phase == TouchPhase::Moved) {
        unit.set_grip(Grip::dragged);
        crowd_.move(who, way);
    } else {
        finger_.reset();
        mbDirty |= unit.grip() == Grip::dragged;
        crowd_.release(who, unit.grip() == Grip::dragged);
        unit.set_grip(Grip::none);
        show_prop_tips(nullptr);
    }
    range_->set_visible(finger_.has_value());
    unit.set_position(crowd_.position(who));
    update_prop_tips(unit);
    update_sel_flag_pos();
}

void PlacedTeam::OnEvnBuildTouch(int32_t slot, const Touch& touch) {
    if (touch.phase == TouchPhase::Began && !finger_) finger_ = touch.finger;
    if (finger_ != touch.finger) return;
    QvPvPObj* building = building_on(slot);
    const Vec2 way = finger_moved(touch);
    if (touch.phase == TouchPhase::Began) {
        if (building) select(building->key());
        events().raise(EVN_CHANGE_PKPAGE, OBJT_BUILD);
    } else if (touch.phase == TouchPhase::Moved) {
        if (!building) return;
        building->set_grip(QvPvPObj::Grip::dragged);
        building->set_position(building->position() + way);
        mCurOn = slot_near(mTch, slot);
    } else {
        finger_.reset();
        const int32_t target = std::exchange(mCurOn, 0);
        if (!building) return show_slots();
        if (QvPvPObj* other = target > 0 ? building_on(target) : nullptr) attach_my_data(*other, slot);
        building->set_grip(QvPvPObj::Grip::none);
        attach_my_data(*building, target > 0 ? target : slot);
        mbDirty |= target > 0;
    }
    show_slots();
    update_sel_flag_pos();
}

/// Whoever another finger still holds is put down: only then he stands where he may.
void PlacedTeam::stop_all_push_move() {
    for (const auto& [who, placed] : mPlaceOBJ) {
        if (finger_ && crowd_.has(who) && placed->grip() != QvPvPObj::Grip::none)
            OnEvnTouch(who, {.phase = TouchPhase::Cancelled, .finger = *finger_});
    }
    crowd_.stop_all_push_move();
}

void PlacedTeam::tick(double dt) {
    crowd_.update_push_move(static_cast<float>(dt));
    for (const auto& [who, placed] : mPlaceOBJ) {
        if (!crowd_.has(who) || crowd_.position(who) == placed->position()) continue;
        placed->set_position(crowd_.position(who));
        mbDirty = true;
        update_sel_flag_pos();
    }
}

// Marks ---------------------------------------------------------------------------------------------------------------

void PlacedTeam::select(std::optional<PlacedKey> who) {
    selected_ = who;
    flag_->set_visible(who.has_value());
    reach_->set_visible(who.has_value());
    if (!who) return;
    const QvPvPObj& unit = *mPlaceOBJ.at(*who);
    const JXUnitDT* row = get_unit_data(unit.get_cfg_id());
    const auto reach = static_cast<float>(row ? row->get_pk_atk_range() : 0);
    reach_->set_size({2 * reach, 2 * reach});
    flag_->set_size(who->kind == OBJT_YJUN ? Size{unit.army_width() + 40, 170} : Size{190, 96});
    update_sel_flag_pos();
}

void PlacedTeam::update_sel_flag_pos() {
    if (!selected_) return;
    const QvPvPObj& unit = *mPlaceOBJ.at(*selected_);
    const int lowest = unit.get_my_z() - (selected_->kind == OBJT_YJUN ? 60 : 10);  // beneath its last rank too
    for (int below = 0; Node * mark : {flag_, reach_}) {
        mark->set_position(unit.make_flag_position());
        mark->set_z(lowest - below++);
    }
}

/// The card lies in the scene, above the editor.
void PlacedTeam::show_prop_tips(const QvPvPObj* hero) {
    if (tip_) tip_->remove();
    const QvBagHERO* unit = hero ? roster_.find_unit(hero->key().unit) : nullptr;
    if (unit) tip_ = &field_.parent()->add(create_hero_tips(*unit), TOPH_Z_ORDER + 2000);
}

void PlacedTeam::update_prop_tips(const QvPvPObj& hero) {
    if (!tip_) return;
    const Vec2 left = field_.transform()(hero.position());
    const Vec2 right = field_.transform()(hero.position() + Vec2{PlacementGround::kUnitBox.w, 0});
    const float x = left.x - tip_->size().w - 30;
    tip_->set_position({x < 10 ? right.x + 30 : x, left.y});
}

void PlacedTeam::draw(Canvas& canvas) {
    if (!is_debug_of(DBST_POS)) return;
    for (const auto& [who, placed] : mPlaceOBJ) {
        if (crowd_.has(who)) draw_pk_help_bound(canvas, crowd_.get_hit_bbx(who));
    }
}
