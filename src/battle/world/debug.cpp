// What a world shows to those who look for faults.

#include "app/debug.h"

#include <cmath>
#include <numbers>
#include <set>

#include "app/screen.h"
#include "battle/world/measures.h"
#include "battle/world/world.h"
#include "common/hub/server_day.h"
#include "engine/canvas.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"

namespace {

void draw_ground(Canvas& canvas, const BattleField& field) {
    constexpr float kCell = BattleGround::kCell;
    for (float y = 0; y < kCell * BattleGround::kRows; y += kCell) {
        for (float x = 0; x < BatRule::kWidth; x += kCell) {
            const uint8_t value = field.ground.value(x + 1, y + 1);
            if (value <= BattleGround::kFree) continue;
            canvas.fill({x, y, kCell - 2, kCell - 2},
                        Color::hex(value < BattleGround::kBlocked ? 0xffd040 : 0xff2020, 80));
        }
    }
    for (const std::vector<BattlePoint>& route : field.map.routes) {
        for (size_t i = 1; i < route.size(); ++i)
            canvas.line({route[i - 1].x, route[i - 1].y}, {route[i].x, route[i].y}, 4, Color::hex(0x20ffff));
    }
}

/// The lines that bound the fight: castles, how far units can walk, and from where enemies can be attacked.
void draw_bounds(Canvas& canvas, const BattleField& field) {
    for (const BattleSide& side : field.sides) {
        for (const float y : {side.castle_y, side.move_y})
            canvas.line({0, y}, {BatRule::kWidth, y}, 3, Color::hex(0xffffff, 150));
    }
    canvas.line({0, field.top_of_attack}, {BatRule::kWidth, field.top_of_attack}, 3, Color::hex(0xff4040, 150));
}

void draw_circle(Canvas& canvas, Vec2 middle, float radius) {
    constexpr int kPieces = 48;
    const auto point = [&](int i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kPieces;
        return middle + Vec2{std::cos(angle), std::sin(angle)} * radius;
    };
    for (int i = 0; i < kPieces; ++i) canvas.line(point(i), point(i + 1), 3, Color::hex(0x2060ff, 150));
}

struct PropsPanel : Node {
    void draw(Canvas& canvas) override {  // up to the screen's edges
        const float dw = screen().dw, dh = screen().dh;
        canvas.fill({-dw / 2, -dh / 2, size().w + dw, size().h + dh}, Color::hex(0x000000, 150));
    }
};

}  // namespace

void BattleWorld::touch_event_handler(TouchPhase phase, Vec2 place) {
    if (!is_debug() || phase == TouchPhase::Cancelled) return;
    const BattleObj* object = pick_up_obj(false, place);
    if (!object) object = pick_up_obj(true, place);
    debug_.marked = object ? object->get_obj_id() : 0;
}

void BattleWorld::draw_marks(Canvas& canvas) const {
    const BattleField& field = battle_.field;
    if (is_debug_of(DBST_GRIDS)) draw_ground(canvas, field);
    if (is_debug_of(DBST_CLIP)) draw_bounds(canvas, field);
    const bool bodies = is_debug_of(DBST_POS), lives = is_debug_of(DBST_HPTXT);
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!fighter.fights()) continue;
        const Vec2 at{fighter.at.x, fighter.at.y};
        const bool marked = fighter.id == debug_.marked;
        const float reach = fighter.reach + fighter.radius;
        if (marked || (debug_.ranges && fighter.side == OWN_SIDE)) draw_circle(canvas, at, reach);
        if (marked || bodies) canvas.ellipse(at, {fighter.radius, fighter.radius}, Color::hex(0xff4040, 160));
        if (marked || lives) TextBlock(whole_text(fighter.hp), {.size = 24, .outline = 3}).draw(canvas, at);
    }
    if (!is_debug_of(DBST_SKLA)) return;
    for (const BattleShot& shot : field.shots) {
        if (shot.cast > 0) canvas.line({shot.start.x, shot.start.y}, {shot.aim.x, shot.aim.y}, 4, Color::hex(0xffff40));
    }
}

std::string BattleWorld::describe() const {
    const int32_t day = get_server_day();
    std::string text = name_ + "  stage " + whole_text(stage_) + "  day " + whole_text(day) + "  world " +
                       whole_text(get_battle_day_diff(day)) + "  power " + whole_text(get_battle_bag().main_power()) +
                       "  enemies " + whole_text(100 * battle_.field.coefficient) +
                       " %\nunit, level, life, attack, armour, energy\n";
    std::set<int32_t> listed;  // one of each unit, and the marked one
    for (const Fighter& fighter : battle_.field.fighters) {
        if (!fighter.fights()) continue;
        const FighterPlan& plan = battle_.field.plan(fighter);
        if (!listed.insert(plan.unit).second && fighter.id != debug_.marked) continue;
        for (const double value : {double(plan.unit), double(plan.level), fighter.hp, fighter.now[PROP_Attack],
                                   fighter.now[PROP_Armor], fighter.energy}) {
            text += whole_text(value) + "      ";
        }
        text += fighter.id == debug_.marked ? "<<\n" : "\n";
    }
    return text;
}

Owned<Node> BattleWorld::create_battle_props(const Node* layer) const {
    Owned<PropsPanel> panel = make_node<PropsPanel>();
    const Size all = layer ? layer->size() : kDesignSize;
    panel->set_size(all);
    Label& label = panel->add(make_node<Label>(describe(), TextStyle{.size = 30, .outline = 3}));
    label.set_align(AlignX::Left);
    label.set_anchor({0, 1});
    label.set_position({20, panel->size().h - 140});
    panel->every(0.5, [&label, name = name_](double) {
        if (const BattleWorld* world = GetBattleWorld(name)) label.set_text(world->describe());
    });
    return panel;
}
