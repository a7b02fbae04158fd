#include "territory/map/land_tiles.h"

#include <algorithm>
#include <map>

#include "base/cells.h"
#include "base/format.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/canvas.h"

namespace {

constexpr float kStrip = 24;

/// Of so many pieces of this length, the one that a place lies in, or the nearest.
int piece_at(float place, float length, int count) {
    return std::clamp(static_cast<int>(place / length), 0, count - 1);
}

}  // namespace

LandMapFile::LandMapFile(const Json& file) {
    const auto count = [&](std::string_view key, double without) {
        return static_cast<int>(std::clamp<int64_t>(file[key].integer(static_cast<int64_t>(without)), 1, 4096));
    };
    if (file.has("Name")) name = file["Name"].text();
    rows = count("ColN", rows);  // how many stand in a column
    columns = count("RowN", columns);
    tile = {static_cast<float>(count("Width", tile.w)), static_cast<float>(count("Height", tile.h))};
    for (const std::string_view thing : string_split(file["Scenery"].text(), '|')) {
        const std::vector<double> numbers = split_strs_to_number(thing, ',');  // the name before them is none
        if (numbers.size() != 3) continue;
        scenery.push_back({"land/map/" + std::string(thing.substr(0, thing.find(','))) + ".png",
                           {static_cast<float>(numbers[0]), static_cast<float>(numbers[1])},
                           static_cast<float>(numbers[2])});
    }
}

std::string LandMapFile::tile_picture(int number) const { return format_text("land/map/%s_%02d.png", {name, number}); }

LandTiles::LandTiles(const LandMapFile& file, Picture (*picture_of)(const std::string&))
    : rows_(file.rows), columns_(file.columns), tile_(file.tile) {
    set_size(file.size());
    for (int number = 1; number <= rows_ * columns_; ++number) tiles_.push_back(picture_of(file.tile_picture(number)));

    strips_.resize(static_cast<size_t>(size().h / kStrip) + 1);
    std::map<std::string, size_t> known;
    for (const LandMapFile::Thing& thing : file.scenery) {
        const auto [place, is_new] = known.try_emplace(thing.picture, pictures_.size());
        if (is_new) pictures_.push_back(picture_of(thing.picture));
        const int strip = piece_at(thing.foot.y, kStrip, static_cast<int>(strips_.size()));
        strips_[static_cast<size_t>(strip)].push_back(
            {place->second, {thing.foot.x - thing.size / 2, thing.foot.y, thing.size, thing.size}});
        largest_ = std::max(largest_, thing.size);
    }
    for (auto& strip : strips_) std::ranges::sort(strip, {}, [](const Standing& thing) { return thing.box.x; });
}

void LandTiles::draw(Canvas& canvas) {
    draw_ground(canvas);
    draw_scenery(canvas);
}

void LandTiles::draw_ground(Canvas& canvas) const {
    const int left = piece_at(window_.x, tile_.w, columns_), right = piece_at(window_.x + window_.w, tile_.w, columns_);
    const int low = piece_at(window_.y, tile_.h, rows_), high = piece_at(window_.y + window_.h, tile_.h, rows_);
    for (int row = low; row <= high; ++row) {
        for (int column = left; column <= right; ++column) {
            canvas.picture(tiles_[static_cast<size_t>((rows_ - 1 - row) * columns_ + column)],
                           {static_cast<float>(column) * tile_.w, static_cast<float>(row) * tile_.h, tile_.w, tile_.h});
        }
    }
}

/// From the back to the front.
void LandTiles::draw_scenery(Canvas& canvas) const {
    const int count = static_cast<int>(strips_.size()), low = piece_at(window_.y - largest_, kStrip, count);
    for (int number = piece_at(window_.y + window_.h, kStrip, count); number >= low; --number) {
        const std::vector<Standing>& strip = strips_[static_cast<size_t>(number)];
        auto thing =
            std::ranges::lower_bound(strip, window_.x - largest_, {}, [](const Standing& s) { return s.box.x; });
        for (; thing != strip.end() && thing->box.x < window_.x + window_.w; ++thing) {
            if (canvas.sees(thing->box)) canvas.picture(pictures_[thing->picture], thing->box);
        }
    }
}
