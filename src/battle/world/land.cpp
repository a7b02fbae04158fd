#include "battle/world/land.h"

#include <algorithm>
#include <cmath>

#include "base/random.h"
#include "battle/world/drift.h"
#include "engine/image.h"
#include "tables/battle_scene.h"

namespace {

constexpr float kMiddle = kDesignSize.w / 2;
constexpr int kGroundZ = 10, kSceneryZ = 50, kDriftZ = 55, kFarWallZ = 60, kWallZ = 5450;  // none hides a fighter
constexpr int kLandTag = 7700;

/// A side's wall, by whether it stands.
struct WallLook {
    const char *name, *whole, *fallen;
};
constexpr WallLook kOwnWall{"Wall01", "battle/wall.png", "battle/wall_fallen.png"};
constexpr WallLook kFarWall{"tWall01", "battle/far_wall.png", "battle/far_wall_fallen.png"};

/// How a land is furnished. Its pictures lie in a folder of its name.
struct LandLook {
    std::string_view name;
    int thick = 100;       // percent of the places at its sides on which something stands
    bool orderly = false;  // in rank and file, not as it grew
    float small_at = 400;  // from the middle, where small things lie
    Drift drifts[2];
};

/// By scene, from 1.
constexpr LandLook kLooks[] = {
    {.name = "meadow",
     .thick = 65,
     .drifts = {{.count = 22, .width = 40, .way = {4, 8}, .sway = 34, .seconds = 5},
                {.count = 3, .width = 100, .way = {14, 6}, .sway = 20, .opacity = 0.7f, .seconds = 14}}},
    {.name = "harbour",
     .thick = 55,
     .small_at = 325,
     .drifts = {{.count = 4, .width = 36, .way = {50, -22}, .sway = 26, .spins = 30, .opacity = 0.7f},
                {.count = 5, .width = 460, .way = {26, 0}, .opacity = 0.3f, .seconds = 18}}},
    {.name = "forest",
     .drifts = {{.count = 7, .width = 36, .way = {2, -9}, .sway = 10, .spins = 8, .opacity = 0.8f, .seconds = 14},
                {.count = 6, .width = 32, .way = {-2, -6}, .sway = 8, .spins = 5, .opacity = 0.8f, .seconds = 17}}},
    {.name = "volcano",
     .thick = 85,
     .drifts = {{.count = 46, .width = 13, .way = {-16, -46}, .sway = 14, .spins = 70, .opacity = 0.6f},
                {.count = 8, .width = 34, .way = {0, 26}, .sway = 12, .opacity = 0.8f, .seconds = 4}}},
    {.name = "kingdom",
     .orderly = true,
     .small_at = 375,
     .drifts = {{.count = 6, .width = 42, .way = {-56, -20}, .sway = 30, .spins = 50, .opacity = 0.85f},
                {.count = 14, .width = 24, .way = {-12, 4}, .sway = 12, .opacity = 0.6f}}},
    {.name = "tide",
     .thick = 45,
     .small_at = 430,
     .drifts = {{.count = 16, .width = 24, .way = {0, 44}, .opacity = 0.4f, .seconds = 5},
                {.count = 8, .width = 240, .opacity = 0.2f, .seconds = 4, .spreads = true}}},
};

const LandLook& look_of(const ScnBatCsv* scene) {
    return kLooks[static_cast<size_t>(scene ? std::max(scene->mScnID, 1) - 1 : 0) % std::size(kLooks)];
}

std::string path_of(const LandLook& look, std::string_view thing, int64_t number = 0) {
    return "battle/" + std::string(look.name) + "/" + std::string(thing) + (number ? std::to_string(number) : "") +
           ".png";
}

Image& add_still(Node& field, const std::string& picture, Vec2 foot, Vec2 anchor, int z) {
    Image& still = field.add(NtfCreateSprite(picture), z, kLandTag);
    still.set_anchor(anchor);
    still.set_position(foot);
    return still;
}

/// The ground begins under the battlements. A very tall screen stretches it, a wide one shows its outskirts too.
void add_ground(Node& field, const BattleLand& land, const LandLook& look) {
    const float foot = land.wall - 40;
    const auto lay = [&](const std::string& picture, float left) {
        Image& piece = add_still(field, picture, {left, foot}, {0, 0}, kGroundZ);
        piece.set_scale(Vec2{1, std::max(1.f, (land.seen.h - foot) / piece.size().h)});
    };
    lay((land.scene ? *land.scene : ScnBatCsv()).get_scn_bkg(), 0);
    for (float out = kMiddle; out < land.seen.w / 2; out += kMiddle) {
        lay(path_of(look, "outskirts"), kMiddle + out);
        lay(path_of(look, "outskirts"), -out);
    }
}

void add_walls(Node& field, const BattleLand& land) {
    const auto walls = static_cast<int>(std::ceil((land.seen.w / kDesignSize.w - 1) / 2));  // more of it on each side
    for (int i = -walls; i <= walls; ++i) {
        const float x = kMiddle + kDesignSize.w * static_cast<float>(i);
        add_still(field, kOwnWall.whole, {x, land.wall + 30}, {0.5f, 1}, kWallZ).set_name(kOwnWall.name);
        if (land.far_wall <= 0) continue;
        add_still(field, kFarWall.whole, {x, land.far_wall - 60}, {0.5f, 0}, kFarWallZ).set_name(kFarWall.name);
    }
}

/// Closes the field at both sides, and fills what a wide screen shows beyond them.
class Scenery {
public:
    Scenery(Node& field, const BattleLand& land, const LandLook& look)
        : field_(field), land_(land), look_(look), random_(static_cast<uint64_t>(land.kind)) {}

    /// From the top, so that the nearer things stand in front.
    void furnish() {
        for (int row = static_cast<int>((land_.seen.h - land_.wall) / kRows); row >= 0; --row) {
            const float y = land_.wall + 30 + kRows * static_cast<float>(row);
            for (const int side : {-1, 1}) {
                furnish_outskirts(row, side, y);
                furnish_edge(row, side, y);
            }
        }
    }

private:
    static constexpr float kRows = 140, kColumns = 190;  // apart
    static constexpr float kThing = 220;                 // wide at the most

    /// The three landmarks stand in rows 4, 6 and 8, beyond the armies' places, left and right in turn.
    static bool has_landmark(int row, int side) { return row >= 4 && row <= 8 && row % 4 == 1 + side; }

    void furnish_edge(int row, int side, float y) {
        if (has_landmark(row, side)) {
            put("landmark", row / 2 - 1, side, kMiddle - 108, y).set_scale(1.05f);
        } else if (has_landmark(row + 1, side)) {  // nothing tall hides it
            put("small", 1 + (side > 0), side, look_.small_at, y + 40);
        } else if (look_.orderly) {
            if (row % 2 == 0) put("edge", 1 + row / 2 % 2, side, kMiddle - 70, y);
        } else {
            if (chance(look_.thick + 20)) grow(side, kMiddle - 5, y);
            if (chance(30)) put("small", random_.between(1, 2), side, look_.small_at + any(-25, 10), y - 30);
        }
    }

    void furnish_outskirts(int row, int side, float y) {
        for (int column = 1;; ++column) {
            const float out = kMiddle + kColumns * static_cast<float>(column);
            if (out - kColumns >= land_.seen.w / 2) return;
            if (look_.orderly) {
                const bool peeps_in = out > land_.seen.w / 2;  // the screen's edge would cut off nearly all of it
                if (row % 2 == column % 2 && !peeps_in) put("edge", 2 + column % 2, side, out, y);
            } else if (chance(3) && out + kThing / 2 <= land_.seen.w / 2) {  // the edge would cut it
                const int64_t which = random_.between(1, 3);
                int& above = far_landmark_[side > 0];
                if (above > row + 1) put("landmark", which, side, out, y), above = row;  // none hides another
            } else if (chance(look_.thick * look_.thick / 100)) {
                grow(side, out, y);
            }
        }
    }

    /// Mostly the first of the land's three, and no two alike.
    void grow(int side, float out, float y) {
        const int64_t which = std::max<int64_t>(random_.between(0, 3), 1);
        const Vec2 place{out + any(-35, 35), y + any(-30, 30)};
        Image& thing = put("edge", which, side, place.x, place.y);
        const auto light = static_cast<uint8_t>(random_.between(222, 245));
        thing.set_color({light, light, static_cast<uint8_t>(light + 10)});
        const float scale = any(85, 120) / 100;
        thing.set_scale(Vec2{scale * static_cast<float>(-side), scale});
    }

    Image& put(std::string_view thing, int64_t number, int side, float out, float y) {
        return add_still(field_, path_of(look_, thing, number), {kMiddle + static_cast<float>(side) * out, y},
                         {0.5f, 0.08f}, kSceneryZ);
    }
    float any(int low, int high) { return static_cast<float>(random_.between(low, high)); }
    bool chance(int percent) { return random_.between(1, 100) <= percent; }

    Node& field_;
    const BattleLand& land_;
    const LandLook& look_;
    Random random_;
    int far_landmark_[2] = {1000, 1000};  // the row of the last one in the outskirts, left and right
};

}  // namespace

void add_battle_land(Node& field, const BattleLand& land) {
    while (Node* earlier = field.child(kLandTag)) earlier->remove();
    const LandLook& look = look_of(land.scene);
    add_ground(field, land, look);
    Scenery(field, land, look).furnish();
    const Rect air{kMiddle - land.seen.w / 2, land.wall, land.seen.w, land.seen.h - land.wall};
    for (int i = 0; i < 2; ++i)
        field.add(make_node<BattleDrift>(find_picture(path_of(look, "drift", i + 1)), look.drifts[i], air), kDriftZ,
                  kLandTag);
    add_walls(field, land);
}

void expect_ruins(bool own) { preload_picture((own ? kOwnWall : kFarWall).fallen); }

void show_wall(Node& field, bool own, bool stands) {
    const WallLook& look = own ? kOwnWall : kFarWall;
    for (const auto& part : field.children()) {
        if (part->name() != look.name) continue;
        if (auto* wall = dynamic_cast<Image*>(part.get())) wall->set_picture(stands ? look.whole : look.fallen);
    }
}
