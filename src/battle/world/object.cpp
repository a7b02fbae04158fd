#include "battle/world/object.h"

#include <algorithm>
#include <array>

#include "app/shared_values.h"
#include "base/json.h"
#include "battle/world/measures.h"
#include "battle/world/world.h"
#include "engine/canvas.h"
#include "tables/artifact.h"
#include "tables/building.h"
#include "tables/growth.h"
#include "tables/training.h"

namespace {

BattlePoint point(Vec2 place) { return {place.x, place.y}; }

constexpr float kFarthestStep = 60;  // who gets further in one step of the battle was thrown

/// What grows with a unit's strength, as the level tables have it; 0 where they say nothing.
std::array<int64_t, 4> grown(const FighterPlan& plan, const Loadout& loadout) {
    const int32_t unit = plan.unit, level = loadout.level, command = std::max(loadout.command, 1);
    switch (plan.kind) {
        case OBJT_LEAD:
            return {get_lead_life_value(unit, command, level), get_lead_att_value(unit, command, level),
                    get_lead_defence_value(unit, command, level), get_lead_ab_value(unit, command, level)};
        case OBJT_YJUN:
            return {get_army_life_value(unit, level), get_army_att_value(unit, level),
                    get_army_defence_value(unit, level), get_army_ab_value(unit, level)};
        case OBJT_BUILD:
            return {get_building_life_value(unit, level), get_building_att_value(unit, level),
                    get_building_defence_value(unit, level), get_building_ab_value(unit, level)};
        case OBJT_TOWER:
            return {get_castle_life_value(level), 0, get_castle_defense_Value(level), get_castle_ab_Value(level)};
        case OBJT_ARCHER: return {get_archer_hp_value(level), get_archer_att_value(level), 0, 0};
        default: return {};
    }
}

struct Badge : Node {
    void draw(Canvas& canvas) override {
        canvas.picture(ground, {20, 4, size().w - 20, size().h - 8});
        canvas.picture(icon, {-6, 3, size().h - 6, size().h - 6});
        canvas.picture(frame, {-9, 0, size().h, size().h});
    }
    Picture ground, icon, frame;
};

}  // namespace

BattleObj::BattleObj(BattleWorld& world, const Fighter& fighter, const std::string& dress)
    : world_(world),
      id_(fighter.id),
      figure_(add(make_node<BattleFigure>(world.sim().field, fighter, dress))),
      before_(place_of(fighter.at)),
      now_(before_) {
    set_cascade_opacity(true);
    set_position(now_);
    figure_.card().belong_to(*this);
}

Fighter* BattleObj::fighter() const { return world_.sim().field.find(id_); }
Loadout* BattleObj::loadout() const {
    Fighter* found = fighter();
    return found ? &world_.sim().field.loadout(*found) : nullptr;
}

bool BattleObj::is_unit_kind(int32_t kind) const {
    const Fighter* found = fighter();
    return found && world_.sim().field.plan(*found).kind == kind;
}

// Place and looks -----------------------------------------------------------------------------------------------------

void BattleObj::initPosition(Vec2 place) {
    setPosition(place);
    setHomePosition(place);
}

void BattleObj::setPosition(Vec2 place) {
    before_ = now_ = place;
    figure_.stand_exactly();
    set_position(place);
    if (!fixed_z_) set_z(world_.depth_at(place.y));
    Fighter* found = fighter();
    if (!found) return;
    found->at = point(place + body_);
    if (found->fixed) setHomePosition(place);  // it couldn't walk back
}

void BattleObj::setHomePosition(Vec2 place) {
    home_ = place;
    if (Fighter* found = fighter()) found->home = point(place + body_);
}
Vec2 BattleObj::getHomePosition() const {
    const Fighter* found = fighter();
    return found ? place_of(found->home) - body_ : position();
}

void BattleObj::setMoveOffset(Vec2 offset) {
    const Vec2 moved = offset - std::exchange(body_, offset);
    if (Fighter* found = fighter()) {
        found->at = point(place_of(found->at) + moved);
        found->home = point(place_of(found->home) + moved);
    }
}

void BattleObj::setLocalZOrder(int32_t z) {
    fixed_z_ = true;
    set_z(z);
}

void BattleObj::set_face_dir(Vec2 direction) {
    Fighter* found = fighter();
    if (!found || direction.length() <= 0) return;
    found->facing = point(direction * (1 / direction.length()));
    if (!found->locked_facing) figure_.card().face(direction);
}

void BattleObj::lock_face_dir(int32_t face, bool mirrored) {
    if (Fighter* found = fighter()) found->locked_facing = face != FACE_TO_NN;
    figure_.card().face({(direction_of(face).x < 0) != mirrored ? -1.f : 1.f, 0});
}

bool BattleObj::show_join_effect() { return fighter() && world_.show_arrival(*this); }

void BattleObj::force_update_once() {
    if (const Fighter* found = fighter()) {
        before_ = now_ = place_of(found->at) - body_;
        figure_.stand_exactly();
        show(*found, 1, {.running = !world_.is_world_stop()});
    }
}

Node* BattleObj::add_color_help(const std::string& icon, const std::string& frame, float raise) {
    remove_color_help();
    if (icon.empty()) return nullptr;
    Badge& badge = figure_.head().add(make_node<Badge>());
    badge.set_name("color_help");
    badge.ground = find_picture("battle/life_ground.png");
    badge.icon = find_picture(icon);
    badge.frame = find_picture(frame);
    badge.set_size({96, 44});
    badge.set_anchor({0.45f, 0.5f});
    // At its feet: above its head it would hide who stands behind.
    badge.set_position({0, raise - figure_.height() - 10});
    return &badge;
}

void BattleObj::remove_color_help() {
    if (Node* badge = find("color_help")) badge->remove();
}

// What it is ----------------------------------------------------------------------------------------------------------

void BattleObj::change_flag(bool on, int32_t flag) {
    Fighter* found = fighter();
    if (!found || flag < 0 || flag >= 32) return;
    const bool looked_on = looks_on(*found);
    found->flag(flag, on);
    if (state_ && looks_on(*found) != looked_on) apply_obj_init(*state_);
}

void BattleObj::set_place_slot(int32_t slot) {
    if (Fighter* found = fighter()) found->wall = static_cast<uint8_t>(std::clamp(slot, 0, 255));
}

void BattleObj::add_temp_prop(int32_t property, double value) {
    given_.insert(property);
    if (Loadout* found = loadout()) found->set(property, value);
}

void BattleObj::ref_cfg_props(std::string_view json) {
    const std::optional<Json> list = Json::parse(json);
    if (!list) return;
    for (const Json& property : list->list())
        add_temp_prop(static_cast<int32_t>(property["mID"].integer()), property["mVal"].number());
}

void BattleObj::push_expend_atr(const std::string& group, std::string_view attributes) {
    if (Loadout* found = loadout()) found->push(group, attributes);
}
void BattleObj::remove_expend_atr(const std::string& group) {
    if (Loadout* found = loadout()) found->drop(group);
}
void BattleObj::add_equip(int32_t slot, int32_t item) {
    Loadout* found = loadout();
    if (!found) return;
    std::erase_if(found->equipment, [&](const auto& worn) { return worn.first == slot; });
    if (item > 0) found->equipment.emplace_back(slot, item);
}
void BattleObj::clear_equips() {
    if (Loadout* found = loadout()) found->equipment.clear();
    add_arti_skl(0, 0);
}

void BattleObj::add_arti_skl(int32_t artifact, int32_t level) {
    Loadout* found = loadout();
    if (!found) return;
    std::erase(found->skills, std::exchange(artifact_skill_, {}));
    const ArtifactCsv* row = artifact > 0 ? get_artifact_of(artifact, level) : nullptr;
    if (!row || row->mSkillID.empty() || row->mSkillID.front() <= 0) return;
    artifact_skill_ = {row->mSkillID.front(), level};
    found->skills.push_back(artifact_skill_);
}

void BattleObj::add_new_skill(int32_t trigger) {
    Loadout* found = loadout();
    if (!found || trigger <= 0) return;
    std::erase(found->skills, Loadout::Extra{trigger});
    found->skills.push_back({trigger});
}

void BattleObj::apply_gear(const BattleGear& gear) {
    for (const BattleGear::Group& group : gear.groups) {
        remove_expend_atr(group.name);
        for (const std::string& text : group.texts) push_expend_atr(group.name, text);
    }
    clear_equips();
    for (const BattleGear::Worn& worn : gear.equips) add_equip(worn.slot, worn.item);
    add_arti_skl(gear.artifact, gear.artifact_level);
    add_temp_prop(PROP_DbID, static_cast<double>(gear.db_id));
}

bool BattleObj::looks_on(const Fighter& fighter) const {
    if (world_.kind() != BAT_KND_AUTO || fighter.side != OWN_SIDE) return false;
    return fighter.wall == 0 && !fighter.has(BOF_GJ_ATK) && !is_unit_kind(OBJT_TOWER);
}

/// What follows from the properties that were set. In tower defence units have what their level tables say, apart from
/// that.
void BattleObj::complete_loadout() {
    const Fighter* found = fighter();
    if (!found) return;
    Loadout& has = *loadout();
    if (!world_.sim().field.tower && !found->has(BOF_SYS_ATR)) return;
    const std::array<int64_t, 4> values = grown(world_.sim().field.plan(*found), has);
    for (size_t i = 0; i < values.size(); ++i) {
        const int32_t property = BattleAttributes::kGrowing[i];
        if (values[i] > 0 && !given_.contains(property)) has.set(property, static_cast<double>(values[i]));
    }
}

void BattleObj::apply_obj_init(int32_t state) {
    Fighter* found = fighter();
    if (!found) return;
    state_ = state;
    complete_loadout();
    const bool fights = state != OBJ_ST_VIEW && !looks_on(*found);
    world_.sim().settle(id_, fights ? FighterState::ready : FighterState::onlooker);
    if (home_ && !found->fixed) setHomePosition(*home_);
}

void BattleObj::update_obj_props() {
    complete_loadout();
    world_.sim().refresh(id_);
}

double BattleObj::get_obj_prop(int32_t property) const {
    const Fighter* found = fighter();
    if (!found) return 0;
    const Loadout& loadout = world_.sim().field.loadout(*found);
    switch (property) {
        case PROP_CrrHP: return found->hp;
        case PROP_CrrMP: return found->energy;
        case PROP_HpPer: return found->health();
        case PROP_SklRun: return found->skills_used;
        case PROP_AtkRun: return found->attacks;
        case PROP_CfgID: return world_.sim().field.plan(*found).unit;
        case PROP_CrrLvl: return loadout.level;
        case PROP_Color: return loadout.grade;
        case PROP_WakeLv: return loadout.wake;
        case PROP_Power: return loadout.power;
        case PROP_SlotIdx: return loadout.slot;
        case PROP_DbID: return static_cast<double>(loadout.db_id);
        default: return found->now[property];
    }
}

double BattleObj::get_own_prop(int32_t property) const {
    const Fighter* found = fighter();
    return found ? found->ready[property] : 0;
}

bool BattleObj::has_active_skill() const {
    const Fighter* found = fighter();
    return found && found->active.plan >= 0;
}

bool BattleObj::apply_triger_of(int32_t trigger) { return world_.sim().use_trigger(id_, trigger); }

void BattleObj::empty_halo_owners() {
    if (Fighter* found = fighter()) lift_statuses_of(world_.sim().field, *found, 0);
}
void BattleObj::clear_halo_targets() {
    for (Fighter& other : world_.sim().field.fighters) {
        if (other.state != FighterState::free) lift_statuses_of(world_.sim().field, other, id_);
    }
}

void BattleObj::setCallOffset(Vec2 offset) {
    if (Loadout* found = loadout()) found->call_offset = point(offset);
}

void BattleObj::push_call_off(Vec2 offset) {
    if (Loadout* found = loadout()) found->call_places.push_back(point(offset));
}

void BattleObj::set_gather_pos(Vec2 place) {
    const Vec2 moved = place - getHomePosition();
    setHomePosition(place);
    for (Fighter& called : world_.sim().field.fighters) {
        if (called.state != FighterState::free && called.master == id_)
            called.home = point(place_of(called.home) + moved);
    }
}

// For the world -------------------------------------------------------------------------------------------------------

void BattleObj::attach_event_call(EventCall callback) {
    on_event_ = std::move(callback);
    figure_.energy_bar = !on_event_;
}

void BattleObj::tell(const HeroNews& news) {
    const EventCall callback = on_event_;  // it may set another one
    if (callback) callback(news);
}

void BattleObj::stepped(const Fighter& fighter) {
    const bool stands_again = figure_.fallen() && fighter.fights();
    before_ = std::exchange(now_, place_of(fighter.at) - body_);
    const bool thrown = (now_ - before_).length() > kFarthestStep;
    figure_.stepped(fighter);
    if (thrown && !stands_again) figure_.throw_back(now_ - before_);
    if (thrown || stands_again) before_ = now_;
}

void BattleObj::show(const Fighter& fighter, float part, const BattleFigure::Moment& moment) {
    figure_.show(fighter, moment);
    set_position((moment.running ? before_ + (now_ - before_) * part : now_) + figure_.aside());
    const bool on_foot = moment.running && fighter.fights() && !fighter.fixed && fighter.wall == 0;
    if (fighter.has(BOF_TOP_ND)) {
        set_z(BattleSpectacle::kBarsZ - 1);
    } else if (on_foot || !fixed_z_) {
        set_z(fighter.wall > 0 ? HERO_Z_ORDER : world_.depth_at(now_.y));
    }
}
