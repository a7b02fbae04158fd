// Plays a main stage and saves what one sees of it, second by second:
//
//     battle_show PICTURE.png [STAGE [SECONDS …]]

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "base/files.h"
#include "battle/world/show.h"
#include "engine/stage.h"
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
    const BattleTeam team = team_for_stage(number, {10101, 10306, 10407, 10104, 10103, 10505});
    BattleShow& show = stage.root().add(make_node<BattleShow>("show", number, team, power_of_stage(number)));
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
