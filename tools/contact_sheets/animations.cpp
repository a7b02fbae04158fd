#include <cstdio>
#include <filesystem>

#include "base/files.h"
#include "base/json.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/stage.h"
#include "engine/theme.h"
#include "tests/unseen.h"

namespace {

constexpr int kMoments = 6, kRows = 8;
constexpr float kCell = 200, kRoom = 900;  // a cell, and how much of the screen it shows

struct Show {
    std::string file, animation;
};

/// Every animation of every moving picture, by its first name.
std::vector<Show> all_shows() {
    std::vector<Show> shows;
    for (const std::string& name : resource_files().list("animations", ".json")) {
        const std::string file = std::filesystem::path(name).stem().string();
        if (file == "names") continue;
        const auto rig = Json::parse(resource_files().read("animations/" + file + ".json")).value_or(Json());
        for (const auto& [names, animation] : rig["animations"].fields()) {
            std::string first = names.substr(0, names.find('|'));
            std::erase(first, '*');
            shows.push_back({file, first.empty() ? "…" : first});
        }
    }
    return shows;
}

/// A row shows one animation at evenly spaced moments: each cell has run as long as its own.
void add_row(Stage& stage, const Show& show, int row) {
    const float y = stage.frame().h - (static_cast<float>(row) + 0.5f) * kCell;
    for (int moment = 0; moment < kMoments; ++moment) {
        auto skeleton = make_skeleton(show.file == "fighter" ? "figure/10302"
                                      : show.file == "hero"  ? "atlres/views/10401"
                                                             : show.file);
        const double length = std::max(0.1, skeleton->duration(show.animation));
        skeleton->setAnimation(0, show.animation, false);
        skeleton->set_position({(static_cast<float>(moment) + 0.5f) * kCell, y});
        skeleton->set_scale(kCell / kRoom * (length > 0 && show.file != "victory" ? 1.4f : 1));
        skeleton->set_speed(static_cast<float>((moment + 0.5) / kMoments * length));  // after one second it's there
        stage.root().add(std::move(skeleton));
    }
    auto label = make_node<Label>(show.file + " · " + show.animation, theme_text("note"));
    label->set_position({130, y - kCell / 2 + 16});
    stage.root().add(std::move(label));
}

}  // namespace

/// contact_animations MADE_CONTENT OUT: sheets of every moving picture, each at six moments of its way.
int main(int count, char** args) {
    if (count != 3) return 2;
    work_unseen();
    resource_files().add_folder(args[1]);
    resource_files().add_folder("content");
    std::filesystem::create_directories(args[2]);
    const auto shows = all_shows();
    Stage stage(
        {.width = static_cast<int>(kCell) * kMoments, .height = static_cast<int>(kCell) * kRows, .title = "sheet"});
    stage.set_background(theme_color("dusk"));
    int sheet = 0;
    for (size_t first = 0; first < shows.size(); first += kRows) {
        stage.root().remove_children();
        for (size_t i = first; i < std::min(shows.size(), first + kRows); ++i)
            add_row(stage, shows[i], static_cast<int>(i - first));
        stage.step(1);
        stage.draw();
        char name[32];
        std::snprintf(name, sizeof name, "/animations%02d.png", ++sheet);
        if (!stage.save_picture(args[2] + std::string(name))) return 1;
    }
    std::printf("%zu animations on %d sheets in %s\n", shows.size(), sheet, args[2]);
}
