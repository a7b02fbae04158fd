// A world's units as nodes: making them, finding them, showing them and letting them go.

#include "app/debug.h"
#include "app/shared_values.h"
#include "battle/world/world.h"
#include "engine/action.h"

namespace {

bool on_field(const Fighter& fighter) {
    return fighter.state != FighterState::free && fighter.state != FighterState::made;
}

}  // namespace

Node& BattleWorld::stand() { return scene_ ? *scene_.get() : *shelf_; }

/// Scenes where units are placed freely count from a lower base, and their marks and walls lie between the units.
int BattleWorld::depth_at(float y) const { return places_freely() ? cal_scn_z_by(y) : cal_z_by(y); }

void BattleWorld::attach_battle_scene(Node* scene) {
    if (destroyed_ || (scene && scene == scene_.get())) return;
    remove_lost_objects();
    std::vector<Owned<Node>> moving;
    for (const auto& [id, object] : objects_) {
        if (object && object->parent()) moving.push_back(object->detach());
    }
    spectacle_.reset();
    if (tower_land_) tower_land_->remove();
    scene_ = Weak<Node>(scene);
    for (Owned<Node>& object : moving) stand().add(std::move(object));
    battle_.field.watched = scene != nullptr;
    if (!scene) return;
    spectacle_ = std::make_unique<BattleSpectacle>(
        battle_.field, *scene, [this](int32_t id) { return get_battle_obj(id); },
        [this](Canvas& canvas) { draw_marks(canvas); });
    spectacle_->quiet = kind_ == BAT_KND_AUTO;
}

/// Its units don't outlive it, wherever they hang.
void BattleWorld::take_down() {
    for (const auto& [id, object] : std::exchange(objects_, {})) leaving_.push_back(object);
    remove_lost_objects();
    spectacle_.reset();
    if (tower_land_) tower_land_->remove();
    scene_ = {};
}

/// Who has left, seen or not, has no picture any more.
void BattleWorld::remove_lost_objects() {
    std::erase_if(objects_, [this](const auto& entry) {
        if (battle_.field.find(entry.first)) return false;
        leaving_.push_back(entry.second);
        return true;
    });
    for (const Weak<BattleObj>& object : std::exchange(leaving_, {})) {
        if (object) object->remove();
    }
}

BattleObj* BattleWorld::create_battle_obj(bool own, int32_t unit, const std::string& dress) {
    const Fighter* made = destroyed_ ? nullptr : battle_.field.find(battle_.make(own ? OWN_SIDE : FOE_SIDE, unit));
    if (!made) return nullptr;
    BattleObj& object = stand().add(make_node<BattleObj>(*this, *made, dress));
    objects_[made->id] = Weak<BattleObj>(&object);
    return &object;
}

BattleObj& BattleWorld::object_of(const Fighter& fighter) {
    Weak<BattleObj>& known = objects_[fighter.id];
    if (!known) known = Weak<BattleObj>(&stand().add(make_node<BattleObj>(*this, fighter), depth_at(fighter.at.y)));
    return *known.get();
}

BattleObj* BattleWorld::get_battle_obj(int32_t id) const {
    const auto found = objects_.find(id);
    return found == objects_.end() ? nullptr : found->second.get();
}

BattleObj* BattleWorld::get_castle_obj(bool own) const {
    const BattleField& field = battle_.field;
    const uint8_t side = own ? OWN_SIDE : FOE_SIDE;
    if (BattleObj* castle = get_battle_obj(field.sides[side].castle)) return castle;
    for (const Fighter& fighter : field.fighters) {
        if (fighter.state == FighterState::made && fighter.side == side && field.plan(fighter).kind == OBJT_TOWER)
            return get_battle_obj(fighter.id);
    }
    return nullptr;
}

BattleObj* BattleWorld::pick_up_obj(bool own, Vec2 place) const {
    constexpr float kFinger = 20;
    BattleObj* best = nullptr;
    float least = 0;
    for (const Fighter& fighter : battle_.field.fighters) {
        BattleObj* object = on_field(fighter) ? get_battle_obj(fighter.id) : nullptr;
        if (!object || fighter.side != (own ? OWN_SIDE : FOE_SIDE) || object->is_unit_kind(OBJT_TOWER)) continue;
        const float radius = object->figure().height() / 2;
        float distance = (object->getPosition() + Vec2{0, radius * 0.8f} - place).length();
        if (distance > radius + kFinger) continue;
        if (object->is_unit_kind(OBJT_LEAD)) distance = 0;
        if (best && distance >= least) continue;
        best = object;
        least = distance;
    }
    return best;
}

void BattleWorld::remove_battle_obj(int32_t id) {
    battle_.remove(id);
    if (BattleObj* object = get_battle_obj(id)) object->remove();
    objects_.erase(id);
    told_.heroes.erase(id);
}

void BattleWorld::remove_all(const std::function<bool(const Fighter&)>& which) {
    for (const Fighter& fighter : battle_.field.fighters) {
        if (fighter.state != FighterState::free && which(fighter)) remove_battle_obj(fighter.id);
    }
}

void BattleWorld::clear_player_team() {
    remove_all([](const Fighter& fighter) { return fighter.side == FOE_SIDE; });
}

void BattleWorld::clear_call_group(int32_t master) {
    if (master > 0) remove_all([master](const Fighter& fighter) { return fighter.master == master; });
}

bool BattleWorld::show_arrival(BattleObj& object) {
    if (!scene_) return false;
    object.figure().arrive();
    spectacle_->show_arrival(object.position());
    return true;
}

void BattleWorld::show_step() {
    BattleField& field = battle_.field;
    if (scene_) {
        for (int32_t i = 0; i < field.used; ++i) {
            const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
            if (on_field(fighter)) object_of(fighter).stepped(fighter);
        }
        spectacle_->numbers = !field.tower;
        spectacle_->show(field.cues);
    }
    for (const BattleCue& cue : field.cues) {
        if (cue.kind == BattleCue::fall) {
            const Fighter* whom = field.find(cue.fighter);
            if (!whom || whom->side == OWN_SIDE || whom->has(BOF_CALL) || field.players || field.tower) continue;
            if (!whom->has(BOF_BOSS) && LCRandAB(1, 100) > drop_) continue;
            const Vec2 at{cue.at.x, cue.at.y}, aside{at.x < BatRule::kWidth / 2 ? 60.f : -60.f, 0};
            told_.drops.push_back({whom->has(BOF_BOSS) ? DROP_CHEST : DROP_GOLD, at, at + aside});
        } else if (BattleObj* object = cue.kind == BattleCue::leave ? get_battle_obj(cue.fighter) : nullptr) {
            object->run(sequence({fade_to(0.3, 0), remove_self()}));
            std::erase_if(leaving_, [](const Weak<BattleObj>& gone) { return !gone; });
            leaving_.emplace_back(object);
            objects_.erase(cue.fighter);
        }
    }
    field.cues.clear();
}

void BattleWorld::show_objects(double seconds) {
    const bool running = state_ == BAT_RUN;
    const double speed = !running ? 1 : is_paused() ? 0 : speed_;
    BattleFigure::Moment moment{static_cast<float>(seconds * speed), static_cast<float>(speed), running};
    const bool decided = result_ == BattleResult::win || result_ == BattleResult::lose;
    const uint8_t winner = result_ == BattleResult::win ? OWN_SIDE : FOE_SIDE;
    for (int32_t i = 0; i < battle_.field.used; ++i) {
        const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
        if (!on_field(fighter)) continue;
        moment.cheers = decided && fighter.side == winner && battle_.field.plan(fighter).kind != OBJT_BUILD;
        BattleObj& object = object_of(fighter);
        object.show(fighter, static_cast<float>(ahead_ / BatRule::kStep), moment);
        object.set_visible(!is_debug_of(DBST_HIDE));
    }
    spectacle_->go_on(moment.seconds);
}
