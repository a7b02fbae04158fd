#include <cstdio>
#include <cstdlib>
#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>

#include "app/base_config.h"
#include "app/client.h"
#include "app/debug.h"
#include "app/start_failure.h"
#include "base/clock.h"
#include "base/files.h"
#include "common/hub/game_world.h"
#include "device/app_life.h"
#include "device/memory.h"
#include "device/settings.h"
#include "device/storage.h"
#include "engine/picture.h"
#include "game.h"

namespace {

struct Options {
    StageOptions window{.title = "Castle"};
    bool debug = false;   // with the developers' switches on
    int server = 0;       // goes straight into the game on this one; 0: the player chooses
    std::string picture;  // saved instead of waiting for the player
    double after = 1;     // seconds since the start, or since the hall stands
};

bool read(int count, char** arguments, Options& options) {
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        if (name == "--debug") {
            options.debug = true;
            continue;
        }
        const char* value = ++i < count ? arguments[i] : "";
        if (name == "--size") {
            if (std::sscanf(value, "%dx%d", &options.window.width, &options.window.height) != 2) return false;
        } else if (name == "--server" && std::atoi(value) > 0) {
            options.server = std::atoi(value);
        } else if (name == "--picture" && *value) {
            options.picture = value;
        } else if (name == "--after" && *value) {
            options.after = std::atof(value);
        } else {
            return false;
        }
    }
    return true;
}

void enter_by_itself(int server) {
    LCSetUserCfgInt("SwitchSvrId", server, get_def_cfg());
    LCSetUserCfgStr("SwitchSvrName", std::to_string(server) + "区", get_def_cfg());
    LCSetUserCfgInt("SwitchSvrStat", 1, get_def_cfg());
    SetGSwitchOn(true);
}

/// Takes the picture that was asked for, and ends the client with it. Counts what the screen has gone through, not the
/// time: a slow machine leaves some of it out.
class Photographer {
public:
    Photographer(Stage& stage, const Options& options) : stage_(stage), options_(options) {}

    void look(double dt) {
        if (options_.picture.empty() || done_) return;
        if (options_.server > 0 && !is_data_update()) {
            if (game_clock().steady() > kPatience) end(1);
        } else if ((seen_ += dt) >= options_.after) {
            take();
        }
    }

private:
    static constexpr double kPatience = 120;  // seconds until the hall must stand

    void take() {
        std::printf("Memory in use: %ld MiB, %ld of it for pictures\n", memory_in_use(),
                    static_cast<long>(picture_memory() >> 20));
        end(stage_.save_picture(options_.picture) ? 0 : 1);
    }
    void end(int code) {
        done_ = true;
        stage_.quit(code);
    }

    Stage& stage_;
    const Options& options_;
    double seen_ = 0;
    bool done_ = false;
};

/// Without these there would be an empty window that says nothing.
void look_for_content() {
    for (const char* needed : {"theme.json", "pictures/pictures.csv"}) {
        if (!resource_files().find(needed))
            throw std::runtime_error(std::string("游戏文件不完整，请重新安装：") + needed);
    }
}

/// A client that was closed a moment ago may still be at its end.
bool take_storage_in_time() {
    constexpr int kTries = 40;
    for (int tries = 1; !take_storage(); ++tries) {
        if (tries == kTries) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    return true;
}

int play(const Options& options) {
    Client client(options.window, begin_game);
    look_for_content();
    begin_with_debug(options.debug);
    if (options.server > 0) enter_by_itself(options.server);
    Photographer photographer(client.stage(), options);
    const Subscription ticks = client.stage().on_tick([&](double dt) { photographer.look(dt); });
    return client.run();
}

}  // namespace

int main(int count, char** arguments) {
    Options options;
    if (!read(count, arguments, options)) {
        std::fputs("client [--debug] [--size WIDTHxHEIGHT] [--server NUMBER] [--picture FILE.png [--after SECONDS]]\n",
                   stderr);
        return 2;
    }
    try {
        if (!take_storage_in_time()) throw std::runtime_error("游戏已经在运行，请先关闭它。");
        int code = 0;
        while ((code = play(options)) == Client::kRelaunch) relaunch(arguments);  // or at least a new window
        return code;
    } catch (const std::exception& failure) {
        tell_start_failure(failure.what());
        return 1;
    }
}
