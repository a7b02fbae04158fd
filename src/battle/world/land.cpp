#include "battle/world/land.h"

#include <algorithm>

#include "base/random.h"
#include "engine/image.h"
#include "tables/battle_scene.h"

namespace {

constexpr float kMiddle = kDesignSize.w / 2;
constexpr int kGroundZ = 10, kWoodZ = 50, kFarWallZ = 60, kWallZ = 5450;  // no tree hides a fighter

Image& add_still(Node& field, const std::string& picture, Vec2 foot, Vec2 anchor, int z) {
    Image& still = field.add(NtfCreateSprite(picture), z);
    still.set_anchor(anchor);
    still.set_position(foot);
    return still;
}

/// Trees close the field at both sides, and fill what a wide screen shows beyond them. From the top, so that the nearer
/// ones stand in front.
void add_woods(Node& field, const BattleLand& land) {
    Random random(static_cast<uint64_t>(land.kind));
    const auto any = [&](int low, int high) { return static_cast<float>(random.between(low, high)); };
    // What grows on each of the ten grounds: mostly the first, now and then the second.
    static constexpr int kTrees[][2] = {{2, 1}, {3, 2}, {5, 5}, {1, 4}, {6, 1}, {7, 7}, {8, 6}, {6, 6}, {1, 2}, {3, 1}};
    const auto& trees = kTrees[land.scene ? (std::max(land.scene->mScnID, 1) - 1) % 10 : 0];
    const auto tree = [&] { return "battle/tree" + std::to_string(trees[random.between(0, 3) == 0]) + ".png"; };
    for (float y = land.seen.h - 60; y > land.wall; y -= 140) {
        for (const float side : {-1.f, 1.f}) {
            for (float out = kMiddle + 25; out < land.seen.w / 2 + 100; out += 190) {
                Image& still = add_still(field, tree(), {kMiddle + side * (out + any(-35, 35)), y + any(-25, 25)},
                                         {0.5f, 0.05f}, kWoodZ);
                const auto light = static_cast<uint8_t>(random.between(175, 235));
                still.set_color({light, light, static_cast<uint8_t>(light + 15)});
                still.set_scale(any(90, 120) / 100);
            }
            if (random.between(0, 2)) continue;
            const std::string small = (random.between(0, 2) ? "grass" : "stone") + std::to_string(random.between(1, 3));
            add_still(field, "battle/" + small + ".png", {kMiddle + side * any(370, 440), y - 40}, {0.5f, 0.05f},
                      kWoodZ)
                .set_scale(0.7f);
        }
    }
}

}  // namespace

void add_battle_land(Node& field, const BattleLand& land) {
    Image& ground =
        add_still(field, (land.scene ? *land.scene : ScnBatCsv()).get_scn_bkg(), {kMiddle, 0}, {0.5f, 0}, kGroundZ);
    ground.set_scale(std::max({1.f, land.seen.w / ground.size().w, land.seen.h / ground.size().h}));

    const auto walls = static_cast<int>(std::ceil((land.seen.w / kDesignSize.w - 1) / 2));  // more of it on each side
    for (int i = -walls; i <= walls; ++i) {
        const float x = kMiddle + kDesignSize.w * static_cast<float>(i);
        add_still(field, "battle/wall.png", {x, land.wall + 30}, {0.5f, 1}, kWallZ);
        if (land.far_wall > 0) add_still(field, "battle/far_wall.png", {x, land.far_wall - 60}, {0.5f, 0}, kFarWallZ);
    }
    add_woods(field, land);
}
