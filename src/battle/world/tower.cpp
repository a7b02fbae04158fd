// What a world does in tower defence only: its map, and the operations that it tells the scene as JSON.

#include <cmath>

#include "battle/world/world.h"
#include "engine/canvas.h"
#include "engine/widget.h"

namespace {

constexpr float kFinger = 80;

enum LeaderNews : int32_t { LEADER_LIFE = 1, LEADER_EXPERIENCE = 2, LEADER_STOPPED = 3 };

/// The map's picture with its roads and waters, below everything.
struct Ground : Node {
    explicit Ground(const TowerMap& map) : picture(find_picture(map.picture)), routes(map.routes), waters(map.waters) {}

    void draw(Canvas& canvas) override {
        canvas.picture(picture, {0, 0, size().w, size().h});
        for (const auto& [wider, color] : {std::pair{26.f, 0xe8d8a0u}, {10.f, 0x2f6f98u}, {-6.f, 0x4fa0c8u}}) {
            for (const TowerMap::Box& water : waters) {
                const Vec2 middle{water.x + water.w / 2, water.y + water.h / 2};
                canvas.ellipse(middle, {water.w / 2 + wider, water.h / 2 + wider}, Color::hex(color));
            }
        }
        for (const auto& [width, color] : {std::pair{120.f, 0x8a6a42u}, {102.f, 0xcfae78u}, {58.f, 0xdcc08cu}}) {
            for (const std::vector<BattlePoint>& route : routes) draw_road(canvas, route, width, Color::hex(color));
        }
    }

    static void draw_road(Canvas& canvas, const std::vector<BattlePoint>& route, float width, Color color) {
        for (size_t i = 0; i < route.size(); ++i) {
            const Vec2 at{route[i].x, route[i].y};
            canvas.ellipse(at, {width / 2, width / 2}, color);
            if (i > 0) canvas.line({route[i - 1].x, route[i - 1].y}, at, width, color);
        }
    }

    Picture picture;
    std::vector<std::vector<BattlePoint>> routes;
    std::vector<TowerMap::Box> waters;
};

}  // namespace

bool BattleWorld::load_td_scene(Node* scene, const std::string& map, const std::string& waves, bool) {
    BattleField& field = battle_.field;
    if (!field.map.load(map, field.ground)) return false;
    battle_.waves.add(field, read_wave_file(waves), 1);
    attach_battle_scene(scene);
    if (scene && !field.map.picture.empty()) {
        if (Node* old = scene->child("TdGround")) old->remove();
        Node& ground = scene->add(make_node<Ground>(field.map), -10);
        ground.set_name("TdGround");
        ground.set_size(scene->size());
    }
    return true;
}

const Json& BattleWorld::get_td_points() const { return battle_.field.map.listed; }

void BattleWorld::touch_event_handler(TouchPhase phase, Vec2 place) {
    if (phase != TouchPhase::Ended) return;
    const auto alive = shared_from_this();
    const TowerMap::Point* point = battle_.field.map.near({place.x, place.y}, kFinger);
    if (point) emit_td("ClickPNT", {{"Name", point->name}, {"Type", point->type}});
}

bool BattleWorld::emit_td(const char* operation, Json::Fields fields) {
    fields.emplace(fields.begin(), "TdOpt", operation);
    return emit(BEID_TD_BAT, kind_, 0, Json(std::move(fields)).dump());
}

bool BattleWorld::report_tower() {
    if (!battle_.begun()) return true;
    if (!told_points_) {
        told_points_ = true;
        for (const int32_t type : {TDP_LEAD, TDP_KEYP, TDP_BORN, TDP_BORM}) {
            if (!emit_td("ShowPNT", {{"Type", type}})) return false;
        }
    }
    if (const int32_t wave = battle_.waves.wave(); wave != told_wave_) {
        told_wave_ = wave;
        if (!emit_td("EnableWave", {{"WaveID", wave}, {"WaveMax", battle_.waves.waves()}})) return false;
    }
    const std::vector<BattleField::TowerNews> news = battle_.field.tower_news;  // the receiver may change the field
    for (const BattleField::TowerNews& one : news) {
        const bool told = one.caller      ? report_call(one)
                          : one.lives > 0 ? emit_td("EscapeTd", {{"Reward", one.reward}, {"LifeTake", one.lives}})
                                          : emit_td("DropTd", {{"Reward", one.reward}}) &&
                                                emit_td("LeadEvn", {{"EvnType", LEADER_EXPERIENCE}, {"Values", 1}});
        if (!told) return false;
    }
    return report_leader();
}

/// A barracks at one of the map's points calls soldiers: the point shows how long that takes.
bool BattleWorld::report_call(const BattleField::TowerNews& call) {
    const Fighter* caller = battle_.field.find(call.caller);
    const TowerMap::Point* point = caller ? battle_.field.map.near(caller->at, kFinger) : nullptr;
    return !point || emit_td("BuildPNT", {{"Name", point->name}, {"ObjID", call.caller}, {"Time", call.seconds}});
}

bool BattleWorld::report_leader() {
    const Fighter* leader = nullptr;
    for (int32_t i = 0; i < battle_.field.used && !leader; ++i) {
        const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
        const bool here = fighter.state == FighterState::ready || fighter.state == FighterState::fallen;
        if (here && fighter.side == OWN_SIDE && battle_.field.plan(fighter).kind == OBJT_LEAD) leader = &fighter;
    }
    if (!leader) return true;
    const auto life = static_cast<int32_t>(std::ceil(100 * leader->hp / std::max(leader->max_hp(), 1.0)));
    const bool walks = leader->step.x != 0 || leader->step.y != 0, stopped = leader_walks_ && !walks;
    leader_walks_ = walks;
    if (life != told_leader_) {
        told_leader_ = life;
        if (!emit_td("LeadEvn", {{"EvnType", LEADER_LIFE}, {"Values", life}})) return false;
    }
    return !stopped || emit_td("LeadEvn", {{"EvnType", LEADER_STOPPED}, {"Values", 0}});
}
