#include "battle/wall/scene/drops.h"

#include "base/random.h"
#include "engine/action.h"
#include "engine/image.h"

namespace {

constexpr int kDropsZ = 70;  // on the ground

Action hop(double seconds, Vec2 from, Vec2 to, float height) {
    return change(seconds, [=](Node& node, float part) {
        node.set_position(from + (to - from) * part + Vec2{0, 4 * height * part * (1 - part)});
    });
}

}  // namespace

BattleDrops::BattleDrops() {
    set_name("drops");
    set_z(kDropsZ);
}

void BattleDrops::on_drop_item(const DropNews& drop) {
    const Vec2 from = drop.from, to = drop.to;
    if (drop.kind != DROP_CHEST) return show_gold_drop_atlas(from, 3);

    Image& chest = add(make_node<Image>("fx/treasure_shut.png"));
    chest.set_scale(0.55f);
    chest.set_position(from);
    const auto open = [this, &chest, to] {
        chest.set_picture("fx/treasure.png");
        show_gold_drop_atlas(to, 10);
    };
    chest.run(sequence({hop(0.5, from, to, 170), hop(0.2, to, to, 24), wait(0.3), call(open), wait(1.2),
                        fade_to(0.4, 0), remove_self()}));
}

void BattleDrops::show_gold_drop_atlas(Vec2 place, int coins) {
    const auto aside = [](int most) { return static_cast<float>(LCRandAB(-most, most)); };
    for (int i = 0; i < coins; ++i) {
        Image& coin = add(make_node<Image>("fx/coin.png"), 1);
        coin.set_scale(0.7f);
        coin.set_position(place);
        const Action flight = hop(0.5, place, place + Vec2{aside(110), aside(50)}, 130 + aside(40));
        coin.run(sequence({wait(0.03 * i), flight, wait(0.7), fade_to(0.4, 0), remove_self()}));
    }
}
