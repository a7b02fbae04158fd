#include "battle/world/land.h"

#include <algorithm>

#include "base/random.h"
#include "engine/image.h"
#include "tables/battle_scene.h"

namespace {

constexpr float kMiddle = kDesignSize.w / 2;
constexpr int kGroundZ = 10, kWallZ = 5450, kStanding = 5500;  // who stands lower lies in front

Image& add_still(Node& field, const std::string& picture, Vec2 foot, Vec2 anchor, int z) {
    Image& still = field.add(NtfCreateSprite(picture), z);
    still.set_anchor(anchor);
    still.set_position(foot);
    return still;
}

}  // namespace

void add_battle_land(Node& field, const BattleLand& land) {
    Image& ground =
        add_still(field, (land.scene ? *land.scene : ScnBatCsv()).get_scn_bkg(), {kMiddle, 0}, {0.5f, 0}, kGroundZ);
    ground.set_scale(std::max({1.f, land.seen.w / ground.size().w, land.seen.h / ground.size().h}));

    const auto walls = static_cast<int>(std::ceil((land.seen.w / kDesignSize.w - 1) / 2));  // more of it on each side
    for (int i = -walls; i <= walls; ++i) {
        add_still(field, "battle/wall.png", {kMiddle + kDesignSize.w * static_cast<float>(i), land.wall + 30},
                  {0.5f, 1}, kWallZ);
    }

    Random random(static_cast<uint64_t>(land.kind));
    const auto near = [&](float place) { return place + static_cast<float>(random.between(-40, 40)); };
    const float edge = land.seen.w / 2 - 70;
    for (int i = 0; i < 7; ++i) {
        const Vec2 foot{near(kMiddle + (i % 2 ? edge : -edge)), near(land.wall + 230 + 150.f * static_cast<float>(i))};
        const std::string what = random.between(0, 3) ? "tree" + std::to_string(land.kind / 10 % 6 + 1)
                                                      : "stone" + std::to_string(random.between(1, 3));
        add_still(field, "battle/" + what + ".png", foot, {0.5f, 0.05f}, static_cast<int>(kStanding - foot.y));
    }
}
