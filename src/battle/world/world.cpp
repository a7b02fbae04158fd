#include "battle/world/world.h"

#include <algorithm>
#include <cmath>

#include "app/debug.h"
#include "engine/picture.h"
#include "engine/schedule.h"

namespace {

struct BattleWorlds {
    std::vector<std::shared_ptr<BattleWorld>> list;
};

std::vector<std::shared_ptr<BattleWorld>>& worlds() { return session().get<BattleWorlds>().list; }

constexpr double kMostAhead = 0.25;  // seconds that a slow frame may catch up

}  // namespace

BattleWorld* CreateBattleWorld(int32_t kind, const std::string& name) {
    if (BattleWorld* other = GetBattleWorld(name)) other->destroy_battle_world();
    return worlds().emplace_back(std::make_shared<BattleWorld>(kind, name)).get();
}

BattleWorld* GetBattleWorld(const std::string& name) {
    const auto found = std::ranges::find(worlds(), name, [](const auto& world) { return world->name(); });
    return found == worlds().end() ? nullptr : found->get();
}

void clear_battle_worlds() {
    while (!worlds().empty()) worlds().back()->destroy_battle_world();
}

BattleWorld::BattleWorld(int32_t kind, std::string name)
    : kind_(kind), name_(std::move(name)), shelf_(make_node<Node>()) {
    battle_.setup.kind = kind;
    schedule_ = RegistSchedule([this](double dt) {
        const auto alive = shared_from_this();  // an event may end the world
        tick(dt);
    });
}

BattleWorld::~BattleWorld() { take_down(); }

/// Its units don't outlive it, wherever they hang.
void BattleWorld::take_down() {
    if (schedule_) schedule_ = UnRegistScheduleOf(schedule_);
    for (const auto& [id, object] : std::exchange(objects_, {})) {
        if (object) object->remove();
    }
    spectacle_.reset();
}

void BattleWorld::destroy_battle_world() {
    const auto alive = shared_from_this();
    if (destroyed_) return;
    destroyed_ = true;
    on_event_ = nullptr;
    take_down();
    std::erase(worlds(), alive);
}

// The field -----------------------------------------------------------------------------------------------------------

struct BattleWorld::LogicMap {
    struct Area {
        int32_t id;
        Color color;
    };
    Pixels pixels;
    std::vector<Area> areas;

    /// The area at a place, 0 outside all. The picture is as wide as the field and stands on its lower edge.
    int32_t area_at(Vec2 place) const {
        const float scale = static_cast<float>(pixels.w) / BatRule::kWidth;
        const int x = static_cast<int>(place.x * scale), y = pixels.h - 1 - static_cast<int>(place.y * scale);
        if (x < 0 || x >= pixels.w || y < 0 || y >= pixels.h) return 0;
        const Color here = pixels.at(x, y);
        const auto found = std::ranges::find_if(areas, [&](const Area& area) {
            return area.color.r == here.r && area.color.g == here.g && area.color.b == here.b;
        });
        return found == areas.end() ? 0 : found->id;
    }
};

bool BattleWorld::init_logic_map(const std::string& picture, bool) {
    battle_.field.ground.clear();
    map_.reset();
    if (picture.empty()) return false;
    Pixels pixels = read_pixels(picture);
    if (pixels.w <= 0 || pixels.h <= 0) return false;
    map_ = std::make_unique<LogicMap>(std::move(pixels), std::vector<LogicMap::Area>{});
    return true;
}

void BattleWorld::add_logic_area(int32_t area, int32_t r, int32_t g, int32_t b) {
    if (!map_) return;
    map_->areas.push_back({area, {static_cast<uint8_t>(r), static_cast<uint8_t>(g), static_cast<uint8_t>(b)}});
    apply_areas();
}

void BattleWorld::apply_areas() {
    BattleGround& ground = battle_.field.ground;
    ground.clear();
    for (int row = 0; row < BattleGround::kRows; ++row) {
        for (int column = 0; column < BattleGround::kColumns; ++column) {
            const Vec2 middle{(static_cast<float>(column) + 0.5f) * BattleGround::kCell,
                              (static_cast<float>(row) + 0.5f) * BattleGround::kCell};
            if (map_->area_at(middle) == LGC_LOCK) ground.set(column, row, BattleGround::kBlocked);
        }
    }
}

int32_t BattleWorld::get_logic_value(Vec2 place) const { return battle_.field.ground.value(place.x, place.y); }

void BattleWorld::set_castleY(bool own, float y) { battle_.field.sides[own ? OWN_SIDE : FOE_SIDE].castle_y = y; }
void BattleWorld::set_moveY(bool own, float y) { battle_.field.sides[own ? OWN_SIDE : FOE_SIDE].move_y = y; }

// The rules -----------------------------------------------------------------------------------------------------------

void BattleWorld::set_bat_mode(int32_t mode) {
    battle_.setup.mode = mode;
    battle_.field.tower = mode == BMODE_TOWER;
    if (mode == BMODE_TOWER) battle_.field.book.use(SkillSet::tower);
}
void BattleWorld::use_pk_skill(bool on) { battle_.field.book.use(on ? SkillSet::players : SkillSet::field); }

void BattleWorld::push_wave_ctrl(double difficulty, int32_t count, const std::string& file) {
    std::vector<WaveItem> items = read_wave_file(file);
    for (WaveItem& item : items) item.time += offset_;
    battle_.waves.add(battle_.field, std::move(items), difficulty > 0 ? difficulty : 1, count);
}

void BattleWorld::push_wave_item(double time, int32_t unit, int32_t count, int32_t percent, const std::string& layout,
                                 const std::string& speed) {
    battle_.waves.add(battle_.field,
                      {{.time = time,
                        .unit = unit,
                        .count = count,
                        .strength = percent > 0 ? percent / 100.0 : 1,
                        .speed = read_speed(speed),
                        .layout = layout}},
                      1);
}

void BattleWorld::push_team_atrs(bool own, const std::string& attributes) {
    bonus_[own ? OWN_SIDE : FOE_SIDE].push_back(attributes);
    apply_bonus();
}

void BattleWorld::apply_bonus() {
    for (const uint8_t side : {OWN_SIDE, FOE_SIDE}) battle_.set_bonus(side, bonus_[side]);
}

BattleWorld::Supply BattleWorld::get_heroes_supply() const {
    const Battle::Supply supply = battle_.heroes_supply();
    return {supply.health, supply.armour};
}

// The run -------------------------------------------------------------------------------------------------------------

void BattleWorld::prepaire_battle_world(const std::string&) {
    battle_.setup.seed = seed_ ? seed_ : static_cast<uint64_t>(LCRandAB(1, INT32_MAX));
    battle_.setup.clock = BattleSetup{}.clock;
    battle_.prepare();
    ++run_;
    state_ = BAT_IDLE;
    ahead_ = over_in_ = 0;
    told_begin_ = false;
    told_castle_[OWN_SIDE] = told_castle_[FOE_SIDE] = -1;
    told_boss_ = told_kills_ = 0;
    told_second_ = -1;
    told_tips_ = 0;
    told_round_ = 1;
    told_energy_.clear();
    told_points_ = leader_walks_ = false;
    told_wave_ = 0;
    told_leader_ = 100;
    if (spectacle_) spectacle_->clear();
    remove_lost_objects();
}

/// Who left while nobody watched has no picture any more.
void BattleWorld::remove_lost_objects() {
    std::erase_if(objects_, [this](const auto& entry) {
        const bool gone = !battle_.field.find(entry.first);
        if (gone && entry.second) entry.second->remove();
        return gone;
    });
}

void BattleWorld::start_battle_world() {
    if (state_ == BAT_RUN || destroyed_) return;
    const auto alive = shared_from_this();
    battle_.field.watched = static_cast<bool>(scene_);
    battle_.start();
    state_ = BAT_RUN;
    emit(BEID_SHOW_COEF, 0, battle_.setup.coefficient);
}

void BattleWorld::resart_battle_world() {
    const auto alive = shared_from_this();
    battle_.finish(BattleResult::left);  // says nothing: the same battle begins anew
    battle_.restart();
    paused_ = false;
    prepaire_battle_world({});
    emit(BEID_RESTART, 0, kind_);
}

int32_t BattleWorld::release_active_skill(int32_t object) { return battle_.release(object) ? 0 : 1; }

void BattleWorld::stop_battle_world() {
    const auto alive = shared_from_this();
    if (state_ == BAT_RUN) {
        battle_.finish(BattleResult::left);
        end();
    }
    if (state_ == BAT_OVER) show_over();
}

void BattleWorld::tick(double dt) {
    if (state_ == BAT_OVER) {
        over_in_ -= dt;
        if (over_in_ <= 0) return show_over();
    }
    if (destroyed_ || background_) return;
    battle_.field.peace = is_debug_of(DBST_PEACE);
    if (state_ == BAT_RUN && !paused_) {
        ahead_ = std::min(ahead_ + dt * speed_, kMostAhead);
        while (ahead_ >= BatRule::kStep && state_ == BAT_RUN && !paused_) {
            ahead_ -= BatRule::kStep;
            if (!step()) return;
        }
    }
    if (!scene_) return;
    show_objects(static_cast<float>(ahead_ / BatRule::kStep));
    if (spectacle_ && !paused_) spectacle_->go_on(dt * speed_);
}

void BattleWorld::show_cues() {
    std::vector<BattleCue>& cues = battle_.field.cues;
    if (scene_ && spectacle_) {
        for (int32_t i = 0; i < battle_.field.used; ++i) {
            const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
            if (fighter.state != FighterState::free && fighter.state != FighterState::made)
                object_of(fighter).stepped(fighter);
        }
        spectacle_->numbers = numbers_;
        spectacle_->sounds = kind_ != BAT_KND_AUTO;  // the idle show goes on beside other things
        spectacle_->drop = drop_;
        spectacle_->show(cues, [this](int32_t id) { return get_battle_obj(id); });
        for (const BattleCue& cue : cues) {
            if (cue.kind == BattleCue::leave) objects_.erase(cue.fighter);
        }
    }
    cues.clear();
}

void BattleWorld::show_objects(float part) {
    const double pace = paused_ ? 0 : state_ == BAT_RUN ? speed_ : 1;
    for (int32_t i = 0; i < battle_.field.used; ++i) {
        const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
        if (fighter.state == FighterState::free || fighter.state == FighterState::made) continue;
        BattleObj& object = object_of(fighter);
        object.get_card_node()->set_speed(static_cast<float>(pace));
        object.show(fighter, part);
    }
}

void BattleWorld::show_arrival(const BattleObj& object) {
    if (spectacle_) spectacle_->show_arrival(object.position());
}

bool BattleWorld::step() {
    battle_.step();
    show_cues();
    if (!report()) return false;
    if (!battle_.running()) end();
    return state_ == BAT_RUN && !destroyed_;
}

// Units ---------------------------------------------------------------------------------------------------------------

Node& BattleWorld::stand() { return scene_ ? *scene_.get() : *shelf_; }

void BattleWorld::attach_battle_scene(Node* scene) {
    if (scene == scene_.get()) return;
    remove_lost_objects();
    std::vector<Owned<Node>> moving;
    for (const auto& [id, object] : objects_) {
        if (object && object->parent()) moving.push_back(object->detach());
    }
    spectacle_.reset();
    scene_ = Weak<Node>(scene);
    for (Owned<Node>& object : moving) stand().add(std::move(object));
    if (scene) spectacle_ = std::make_unique<BattleSpectacle>(battle_.field, *scene);
    battle_.field.watched = scene != nullptr;
}

BattleObj* BattleWorld::create_battle_obj(bool own, int32_t unit, const std::string& dress) {
    const int32_t id = battle_.make(own ? OWN_SIDE : FOE_SIDE, unit);
    if (!id) return nullptr;
    BattleObj& object = stand().add(make_node<BattleObj>(*this, id, dress));
    objects_[id] = Weak<BattleObj>(&object);
    return &object;
}

BattleObj& BattleWorld::object_of(const Fighter& fighter) {
    Weak<BattleObj>& known = objects_[fighter.id];
    if (!known) known = Weak<BattleObj>(&stand().add(make_node<BattleObj>(*this, fighter.id)));
    return *known.get();
}

BattleObj* BattleWorld::get_battle_obj(int32_t id) const {
    const auto found = objects_.find(id);
    return found == objects_.end() ? nullptr : found->second.get();
}

void BattleWorld::remove_battle_obj(int32_t id) {
    battle_.remove(id);
    const auto found = objects_.find(id);
    if (found == objects_.end()) return;
    if (found->second) found->second->remove();
    objects_.erase(found);
}

BattleObj* BattleWorld::get_castle_obj(bool own) const {
    return get_battle_obj(battle_.field.sides[own ? OWN_SIDE : FOE_SIDE].castle);
}

BattleObj* BattleWorld::pick_up_obj(bool own, Vec2 place) const {
    BattleObj* nearest = nullptr;
    float best = 80;  // a finger's width
    for (const Fighter& fighter : battle_.field.fighters) {
        if (fighter.state == FighterState::free || fighter.side != (own ? OWN_SIDE : FOE_SIDE)) continue;
        const float distance = (Vec2{fighter.at.x, fighter.at.y + fighter.radius} - place).length();
        BattleObj* object = get_battle_obj(fighter.id);
        if (distance >= best || !object) continue;
        best = distance;
        nearest = object;
    }
    return nearest;
}

void BattleWorld::clear_player_team() {
    std::vector<int32_t> others;
    for (const Fighter& fighter : battle_.field.fighters) {
        if (fighter.state != FighterState::free && fighter.side == FOE_SIDE) others.push_back(fighter.id);
    }
    for (const int32_t id : others) remove_battle_obj(id);
}

void BattleWorld::clear_call_group(int32_t master) {
    std::vector<int32_t> called;
    for (const Fighter& fighter : battle_.field.fighters) {
        if (fighter.state != FighterState::free && fighter.master == master && master > 0) called.push_back(fighter.id);
    }
    for (const int32_t id : called) remove_battle_obj(id);
}
