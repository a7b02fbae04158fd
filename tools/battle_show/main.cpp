// Plays a main stage and saves what one sees of it, second by second:
//
//     battle_show PICTURE.png [STAGE [SECONDS …]]

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "base/files.h"
#include "battle/world/show.h"
#include "engine/stage.h"
#include "tables/battle_copy.h"
#include "tables/hero_level.h"
#include "tables/load_steps.h"

int main(int argc, char** argv) {
    if (argc < 2) {
        std::fputs("battle_show PICTURE.png [STAGE [SECONDS …]]\n", stderr);
        return 2;
    }
    resource_files().add_folder("build/made");
    resource_files().add_folder("content");
    load_all_tables();

    Stage stage({.width = 540, .height = 960, .title = "battle"});
    const Size frame = stage.frame();
    const float scale = std::min(frame.w / kDesignSize.w, frame.h / kDesignSize.h);
    const int32_t number = argc > 2 ? std::atoi(argv[2]) : 12;
    // Heroes as strong as the stage expects.
    const double strength = number > 0 ? get_bat_main_data(number)->get_prop_coef(number, 0).mCfgDif : 1;
    int32_t level = 1;
    while (level < get_max_hero_level() && get_hero_level_atr(level) < 1.2 * strength) ++level;
    BattleTeam team{.castle_level = std::max(1, static_cast<int32_t>(strength)), .archer_level = std::max(1, static_cast<int32_t>(strength))};
    for (const int32_t unit : {10101, 10306, 10407, 10104, 10103, 10505}) team.heroes.push_back({.unit = unit, .level = level});
    BattleShow& show = stage.root().add(make_node<BattleShow>("show", number, team, 62 * strength));
    show.set_scale(scale);
    show.world()->set_seed(3);
    show.start();

    const std::string name = argv[1];
    double now = 0;
    for (int i = 3; i < std::max(argc, 4); ++i) {
        const double until = i < argc ? std::atof(argv[i]) : 20;
        for (; now < until; now += 0.05) stage.step(0.05);
        stage.draw();
        const std::string file = i == 3 ? name : name.substr(0, name.rfind('.')) + std::to_string(i - 2) + ".png";
        if (!stage.save_picture(file)) return 1;
    }
    return 0;
}
