#include "common/cells/flights.h"

#include "app/root_node.h"
#include "base/random.h"
#include "common/cells/item_cell.h"
#include "common/hub/game_world.h"
#include "engine/action.h"
#include "engine/image.h"

namespace {

constexpr int kShower = 9;  // pieces of a currency
constexpr float kPiece = 52;
constexpr double kPieceDelay = 0.04;  // from one piece to the next
constexpr std::string_view kPickup = "pickup";

const char* picture_of(DropType kind) {
    return kind == DROP_TYPE_EXP ? "fx/star.png" : kind == DROP_TYPE_GEMS ? "common/zuanshi.png" : "fx/coin.png";
}

Vec2 middle_of(const Node& node) { return node.to_world({node.size().w / 2, node.size().h / 2}); }

/// High above the middle where there is no hall.
Vec2 goal_of(DropType kind, const Node& layer) {
    const GameWorld* world = get_battle_world();
    if (!world) return {kDesignSize.w / 2, kDesignSize.h * 0.9f};
    const auto [gold, gems, exp, bag] = world->fly_targets();
    const Vec2 goal = kind == DROP_TYPE_GOLD ? gold : kind == DROP_TYPE_GEMS ? gems : kind == DROP_TYPE_EXP ? exp : bag;
    return layer.from_world(world->to_world(goal));
}

void tell_arrival(DropType kind) {
    if (GameWorld* world = get_battle_world()) {
        if (kind == DROP_TYPE_BAG) {
            world->on_recycle_bag_item_node();
        } else {
            world->on_recycle_node();
        }
    }
}

/// Holds all pieces of one gain, so that they can be stopped together.
Node& begin_pickup(Node& layer, DropType kind) {
    Node& pickup = layer.add(make_node<Node>(), 9000);
    pickup.set_name(kPickup);
    pickup.after(kFlight, [kind] { tell_arrival(kind); });
    pickup.run(sequence({wait(kFlight + kPieceDelay * kShower), remove_self()}));
    return pickup;
}

/// Up and aside first, then all the way, faster and faster.
void fly(Node& space, const Picture& picture, Size size, Vec2 from, Vec2 scatter, Vec2 to, double delay) {
    Image& piece = space.add(make_node<Image>(picture), 9000);
    piece.set_size(size);
    piece.set_anchor({0.5f, 0.5f});
    piece.set_position(from);
    const Vec2 turn = from + scatter;
    piece.run(sequence({
        wait(delay),
        ease_sine_out(move_to(0.25, turn)),
        parallel({change(0.45,
                         [turn, to](Node& node, float part) { node.set_position(turn + (to - turn) * (part * part)); }),
                  scale_to(0.45, 0.6f)}),
        remove_self(),
    }));
}

void shower(Node& space, const Picture& picture, int pieces, Vec2 from, Vec2 to) {
    for (int i = 0; i < pieces; ++i) {
        const auto aside = [](int most) { return static_cast<float>(LCRandAB(-most, most)); };
        fly(space, picture, {kPiece, kPiece}, from, {aside(90), 40 + aside(60)}, to, kPieceDelay * i);
    }
}

}  // namespace

void fly_pickup_in_main(const Node& from, DropType kind) {
    if (!get_dororu_scene()) return;
    Node& layer = get_dororu_scene()->layer(Layer::Anim);
    shower(begin_pickup(layer, kind), find_picture(picture_of(kind)), kShower, layer.from_world(middle_of(from)),
           goal_of(kind, layer));
}

void show_pickup_gold_atlas(const ItemNode& cell) {
    if (!get_dororu_scene()) return;
    Node& layer = get_dororu_scene()->layer(Layer::Anim);
    fly(begin_pickup(layer, DROP_TYPE_BAG), find_picture(cell.look().icon), {110, 110},
        layer.from_world(middle_of(cell)), {0, 70}, goal_of(DROP_TYPE_BAG, layer), 0);
}

void stop_pickup_gold_atlas() {
    if (!get_dororu_scene()) return;
    Node& layer = get_dororu_scene()->layer(Layer::Anim);
    while (Node* pickup = layer.child(kPickup)) pickup->remove();
}

void show_guaji_gold_drop(Vec2 from, Vec2 to, Node& space) { shower(space, find_picture("fx/coin.png"), 2, from, to); }
