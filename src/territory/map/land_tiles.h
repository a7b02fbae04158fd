#pragma once

#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/picture.h"

class Json;

/// What a map file says.
struct LandMapFile {
    struct Thing {  // a tree, a mountain
        std::string picture;
        Vec2 foot;
        float size = 0;
    };

    explicit LandMapFile(const Json& file);

    std::string name = "linddiditu";
    int rows = 8, columns = 6;
    Size tile{512, 512};
    std::vector<Thing> scenery;

    Size size() const { return {tile.w * static_cast<float>(columns), tile.h * static_cast<float>(rows)}; }
    std::string tile_picture(int number) const;  // from 1, row by row from the upper left
    std::string walk_map() const { return "land/map/" + name + ".lgc"; }
};

/// The island: its ground in tiles, and what stands about on it. It only ever looks at what is in sight, so its size
/// costs a frame nothing.
class LandTiles : public Node {
public:
    /// `picture_of` finds the pictures, each once.
    explicit LandTiles(const LandMapFile& file, Picture (*picture_of)(const std::string&) = find_picture);

    void look_at(const Rect& window) { window_ = window; }
    void draw(Canvas& canvas) override;

private:
    struct Standing {
        size_t picture;
        Rect box;
    };

    void draw_ground(Canvas& canvas) const;
    void draw_scenery(Canvas& canvas) const;

    int rows_, columns_;
    Size tile_;
    Rect window_;
    std::vector<Picture> tiles_, pictures_;
    std::vector<std::vector<Standing>> strips_;  // by the height of their feet; in each from left to right
    float largest_ = 0;
};
