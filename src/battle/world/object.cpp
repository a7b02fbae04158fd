#include "battle/world/object.h"

#include <algorithm>
#include <cmath>

#include "app/debug.h"
#include "base/json.h"
#include "battle/world/looks.h"
#include "battle/world/world.h"
#include "engine/action.h"
#include "engine/canvas.h"
#include "tables/artifact.h"

namespace {

constexpr int kFieldZ = 5500, kWallZ = 5600;
constexpr float kLifeWidth = 96, kLifeHeight = 14;

BattlePoint point(Vec2 place) { return {place.x, place.y}; }

/// How large a figure stands: by the body that it has in the fight.
float size_of(const FighterPlan& plan) {
    switch (plan.kind) {
        case OBJT_HERO: return 0.75f;
        case OBJT_ARCHER: return 0.42f;
        case OBJT_LEAD: return 0.7f;
        default: return plan.boss ? 1.5f : 0.52f;
    }
}

std::string disc_of(const Fighter& fighter) {
    if (fighter.has(BOF_BOSS)) return "battle/disc_boss.png";
    return fighter.side == OWN_SIDE ? "battle/disc_own.png" : "battle/disc_foe.png";
}

/// A number as the scripts write it, without a point that nobody needs.
std::string plain(double value) { return std::to_string(std::llround(value)); }

}  // namespace

BattleObj::BattleObj(BattleWorld& world, int32_t id, const std::string& dress)
    : world_(world), id_(id), card_([&]() -> JexNdCard& {
          const Fighter* fighter = world.sim().field.find(id);
          const JXUnitDT* row = fighter ? get_unit_data(world.sim().field.plan(*fighter).unit) : nullptr;
          JXRWuCsv looks;
          if (const JXRWuCsv* found = row ? get_rwu_cfg(row->mUnitResID) : nullptr) looks = *found;
          if (!dress.empty()) looks.mResNm = dress;
          return add(make_node<JexNdCard>(&looks));
      }()) {
    set_cascade_opacity(true);
    ground_ = find_picture("battle/life_ground.png");
    energy_ = find_picture("battle/energy.png");
    if (const Fighter* fighter = this->fighter()) {
        const FighterPlan& plan = world_.sim().field.plan(*fighter);
        disc_ = find_picture(disc_of(*fighter));
        life_ = find_picture(fighter->side == OWN_SIDE ? "battle/life_own.png" : "battle/life_foe.png");
        updateScale(size_of(plan) * fighter->size);
        before_ = now_ = {fighter->at.x, fighter->at.y};
        if (plan.kind == OBJT_TOWER) set_visible(false);  // the scene's wall stands for it
        if (fighter->has(BOF_BOSS) || fighter->size > 1.3f) crown_ = find_picture("battle/crown.png");
    }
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

void BattleObj::initPosition(Vec2 place) {
    setPosition(place);
    setHomePosition(place);
}

void BattleObj::setPosition(Vec2 place) {
    before_ = now_ = place;
    set_position(place + offset_);
    if (Fighter* found = fighter()) found->at = point(place);
}

void BattleObj::setHomePosition(Vec2 place) {
    if (Fighter* found = fighter()) found->home = point(place);
}
Vec2 BattleObj::getHomePosition() const {
    const Fighter* found = fighter();
    return found ? Vec2{found->home.x, found->home.y} : position();
}

void BattleObj::updateScale(float scale) {
    scale_ = scale;
    card_.set_scale(scale);
}

void BattleObj::set_face_dir(Vec2 direction) {
    const float length = direction.length();
    if (length <= 0) return;
    if (Fighter* found = fighter()) found->facing = {direction.x / length, direction.y / length};
    card_.face(direction);
}

void BattleObj::lock_face_dir(int32_t face, bool mirrored) {
    card_.face({mirrored ? -1.f : 1.f, 0});
    if (Fighter* found = fighter()) found->locked_facing = face != FACE_TO_NN;
}

void BattleObj::setLocalZOrder(int32_t z) {
    fixed_z_ = true;
    set_z(z);
}

void BattleObj::fall_card_down(double seconds) {
    const float from = card_up_;
    run(change(seconds, [this, from](Node&, float part) { card_up_ = from * (1 - part); }));
}

bool BattleObj::show_join_effect() {
    if (!fighter()) return false;
    world_.show_arrival(*this);
    return true;
}

void BattleObj::force_update_once() {
    if (const Fighter* found = fighter()) {
        stepped(*found);
        show(*found, 1);
    }
}

Node* BattleObj::add_color_help(const std::string& icon, const std::string& frame, float raise) {
    remove_color_help();
    if (icon.empty()) return nullptr;
    struct Badge : Node {
        Picture icon, frame;
        void draw(Canvas& canvas) override {
            canvas.picture(frame, {-34, -34, 68, 68});
            canvas.picture(icon, {-28, -28, 56, 56});
        }
    };
    Badge& badge = add(make_node<Badge>(), 10);
    badge.set_name("color_help");
    badge.icon = find_picture(icon);
    badge.frame = find_picture(frame);
    badge.set_position({0, life_height() + 40 + raise});
    return &badge;
}

void BattleObj::remove_color_help() {
    if (Node* badge = child("color_help")) badge->remove();
}

void BattleObj::ref_cfg_props(std::string_view json) {
    const std::optional<Json> list = Json::parse(json);
    if (!list) return;
    for (const Json& property : list->list())
        add_temp_prop(static_cast<int32_t>(property["mID"].integer()), property["mVal"].number());
}

void BattleObj::empty_halo_owners() {
    if (Fighter* found = fighter()) lift_statuses_of(world_.sim().field, *found, 0);
}
void BattleObj::clear_halo_targets() {
    for (Fighter& other : world_.sim().field.fighters) {
        if (other.state != FighterState::free) lift_statuses_of(world_.sim().field, other, id_);
    }
}

void BattleObj::change_flag(bool on, int32_t flag) {
    if (Fighter* found = fighter(); found && flag >= 0 && flag < 32) found->flag(flag, on);
}
void BattleObj::set_place_slot(int32_t slot) {
    if (Fighter* found = fighter()) found->wall = static_cast<uint8_t>(std::clamp(slot, 0, 255));
}
void BattleObj::add_temp_prop(int32_t property, double value) {
    if (Loadout* found = loadout()) found->set(property, value);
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
}

void BattleObj::add_arti_skl(int32_t artifact, int32_t level) {
    Loadout* found = loadout();
    if (!found) return;
    std::erase(found->skills, artifact_skill_);
    artifact_skill_ = {};
    const ArtifactCsv* row = get_artifact_of(artifact, level);
    if (!row || row->mSkillID.empty() || row->mSkillID.front() <= 0) return;
    artifact_skill_ = {row->mSkillID.front(), level};
    found->skills.push_back(artifact_skill_);
}
void BattleObj::add_new_skill(int32_t trigger) {
    if (Loadout* found = loadout(); found && trigger > 0) found->skills.push_back({trigger});
}

void BattleObj::apply_gear(const BattleGear& gear) {
    for (const BattleGear::Group& group : gear.groups) {
        remove_expend_atr(group.name);
        for (const std::string& text : group.texts) push_expend_atr(group.name, text);
    }
    clear_equips();
    for (const BattleGear::Worn& worn : gear.equips) add_equip(worn.slot, worn.item);
    add_arti_skl(gear.artifact, gear.artifact_level);
    add_other_prop(PROP_DbID, static_cast<double>(gear.db_id));
}

void BattleObj::apply_obj_init(int32_t state) {
    world_.sim().settle(id_, state == OBJ_ST_VIEW ? FighterState::onlooker : FighterState::ready);
}
void BattleObj::update_obj_props() { world_.sim().refresh(id_); }

double BattleObj::get_obj_prop(int32_t property) const {
    const Fighter* found = fighter();
    if (!found) return 0;
    const Loadout& loadout = world_.sim().field.loadout(*found);
    switch (property) {
        case PROP_CrrHP: return found->hp;
        case PROP_CrrMP: return found->energy;
        case PROP_HpPer: return found->hp / std::max(found->max_hp(), 1.0);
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

bool BattleObj::has_active_skill() const {
    const Fighter* found = fighter();
    return found && found->active.plan >= 0;
}

bool BattleObj::apply_triger_of(int32_t trigger) { return world_.sim().use_trigger(id_, trigger); }

void BattleObj::set_gather_pos(Vec2 place) {
    const Vec2 moved = place - getHomePosition();
    setHomePosition(place);
    for (Fighter& called : world_.sim().field.fighters) {
        if (called.state == FighterState::free || called.master != id_) continue;
        called.home = {called.home.x + moved.x, called.home.y + moved.y};
    }
}

void BattleObj::push_call_off(Vec2 offset) {
    if (Loadout* found = loadout()) found->call_places.push_back(point(offset));
}

void BattleObj::tell(const std::string& event, const std::string& text) {
    const auto callback = on_event_;  // it may set another one
    if (callback) callback(event, text);
}

void BattleObj::stepped(const Fighter& fighter) {
    before_ = now_;
    now_ = {fighter.at.x, fighter.at.y};
    hurt_ = fighter.hurt == world_.sim().field.now && fighter.hurt > 0;
    if (fallen_ && fighter.fights()) {  // it stands again
        fallen_ = false;
        before_ = now_;
        card_.play(ANI_DJ, true);
    }
    energy_share_ = fighter.active.plan >= 0 ? fighter.energy / BatRule::kEnergy : 0;
}

void BattleObj::report(const Fighter& fighter) {
    if (!on_event_) return;
    if (!shows_energy_) {
        shows_energy_ = true;
        tell("ShowMP", "1");
    } else if (fighter.cast != last_cast_) {
        // The banner of a skill: that it begins, and then what it has done so far.
        last_cast_ = fighter.cast;
        last_damage_ = 0;
        const int32_t skill = world_.sim().field.book.skill_plan(fighter.active.plan).id;
        tell("SklShow", std::to_string(fighter.cast) + "|1|" + std::to_string(skill));
    } else if (fighter.cast_damage != last_damage_) {
        last_damage_ = fighter.cast_damage;
        tell("SklShow", std::to_string(fighter.cast) + "|2|" + plain(last_damage_));
    }
}

void BattleObj::show(const Fighter& fighter, float part) {
    set_position(before_ + (now_ - before_) * part + offset_);
    if (!fixed_z_) set_z(fighter.wall > 0 ? kWallZ : static_cast<int>(std::floor(kFieldZ - now_.y)));
    shown_life_ += (std::clamp(fighter.hp / std::max(fighter.max_hp(), 1.0), 0.0, 1.0) - shown_life_) * 0.3;
    wall_ = fighter.wall > 0;
    if (fallen_) return;
    if (fighter.step.x != 0 || fighter.step.y != 0) {
        card_.play(ANI_PB, true);
    } else if (world_.sim().field.now >= fighter.busy) {
        card_.play_idle();
    }
    if (!fighter.locked_facing) card_.face({fighter.facing.x, fighter.facing.y});
    // Who stands in a rain of arrows would only ever be red.
    const int32_t now = world_.sim().field.now;
    if (hurt_ && !fighter.has(BOF_GOD) && now - flashed_ > BatRule::kStepsPerSecond / 2) {
        flashed_ = now;
        card_.flash();
    }
    hurt_ = false;
    show_statuses(fighter);

    // A blow takes the body with it: a little back first, then forward until it strikes, and home again.
    const float beat = (static_cast<float>(now - struck_) + part) / BatRule::kSwing;
    float reach = 0;
    if (beat < 0.45f)
        reach = -0.3f * beat / 0.45f;
    else if (beat < 1)
        reach = -0.3f + 1.3f * (beat - 0.45f) / 0.55f;
    else if (beat < 2)
        reach = 2 - beat;
    card_.set_position(lunge_ * reach + Vec2{0, card_up_});
}

void BattleObj::show_statuses(const Fighter& fighter) {
    shielded_ = fighter.shield > 0;
    if (shielded_ && !dome_) dome_ = find_picture("battle/dome.png");
    const int32_t kind = world_.sim().field.plan(fighter).kind;
    if (kind == OBJT_ARCHER || kind == OBJT_BUILD || kind == OBJT_YJUN) return;  // too many to tell about each
    // Of several the latest one that one can see.
    StatusLook look;
    int32_t status = 0;
    for (size_t i = fighter.status_count; i-- > 0 && look.sign.empty();) {
        status = world_.sim().field.book.status_plan(fighter.statuses[i].plan).id;
        look = look_of_status(status);
    }
    if (look.sign.empty()) status = 0;
    if (status != sign_of_) {
        sign_of_ = status;
        sign_ = status ? find_picture(std::string(look.sign)) : Picture{};
        card_.set_tint(look.tint);
    }
}

void BattleObj::swing(bool skill, Vec2 towards) {
    card_.play(skill ? ANI_JN : ANI_GJ, false);
    const Fighter* found = fighter();
    if (!found || found->wall > 0) return;
    const Vec2 way = towards - now_;
    const bool far = world_.sim().field.plan(*found).far;  // who shoots only feels the recoil
    lunge_ = way * ((far ? -10.f : 38.f * scale_) / std::max(way.length(), 1.f));
    struck_ = world_.sim().field.now;
}

void BattleObj::fall() {
    fallen_ = true;
    card_.play(ANI_SW, false);
}

float BattleObj::life_height() const { return card_.height() * scale_ + card_up_ + 10; }

void BattleObj::draw(Canvas& canvas) {
    if (fallen_) return;
    if (const Fighter* found = is_debug_of(DBST_POS) || world_.shows_ranges() ? fighter() : nullptr) {
        const float reach = found->reach + found->radius;
        canvas.ellipse({0, 0}, {reach, reach}, Color::hex(0xffffff, 24));
        canvas.ellipse({0, 0}, {found->radius, found->radius}, Color::hex(0xff4040, 160));
    }
    const Size size{disc_.size.w * scale_ * disc_scale_, disc_.size.h * scale_ * disc_scale_};
    canvas.picture(disc_, {-size.w / 2, -size.h / 2, size.w, size.h});
}

void BattleObj::draw_children(Canvas& canvas) {
    Node::draw_children(canvas);
    const float top = life_height();
    if (shielded_ && !fallen_) {
        const Size size{dome_.size.w * scale_ * 1.25f, dome_.size.h * scale_ * 1.25f};
        canvas.picture(dome_, {-size.w / 2, -size.h * 0.08f, size.w, size.h}, Color::hex(0x8ad0ff));
    }
    if (!fallen_ && crown_) canvas.picture(crown_, {-45 * scale_, top + 8, 90 * scale_, 68 * scale_});
    if (!fallen_ && sign_ && bars_) canvas.picture(sign_, {-kLifeWidth * 0.45f - 34, top - 12, 34, 34});
    const bool hurt = shown_life_ < 0.995;
    if (!bars_ || fallen_ || (wall_ ? energy_share_ <= 0 : !hurt)) return;
    const float width = kLifeWidth * std::max(scale_ * 1.6f, 0.7f), left = -width / 2;
    float y = life_height();
    const auto bar = [&](const Picture& fill, double share, float height) {
        canvas.picture(ground_, {left - 3, y - 3, width + 6, height + 6});
        if (share > 0.01) canvas.picture(fill, {left, y, std::max(width * static_cast<float>(share), height), height});
        y -= height + 4;
    };
    if (wall_) {
        bar(energy_, energy_share_, kLifeHeight * 0.6f);  // the castle takes their wounds
    } else {
        bar(life_, shown_life_, kLifeHeight * 0.7f);
    }
}
