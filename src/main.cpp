#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string_view>

#include "app/client.h"
#include "app/start_failure.h"
#include "base/clock.h"
#include "game.h"

namespace {

struct Options {
    StageOptions window{.title = "Castle"};
    std::string picture;  // saved instead of waiting for the player
    double after = 1;     // seconds
};

bool read(int count, char** arguments, Options& options) {
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i];
        const char* value = i + 1 < count ? arguments[i + 1] : "";
        if (name == "--size") {
            if (std::sscanf(value, "%dx%d", &options.window.width, &options.window.height) != 2) return false;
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

int play(const Options& options) {
    Client client(options.window, begin_game);
    const Subscription photographer = client.stage().on_tick([&](double) {
        if (options.picture.empty() || game_clock().steady() < options.after) return;
        client.stage().quit(client.stage().save_picture(options.picture) ? 0 : 1);
    });
    return client.run();
}

}  // namespace

int main(int count, char** arguments) {
    Options options;
    if (!read(count, arguments, options)) {
        std::fputs("client [--size WIDTHxHEIGHT] [--picture FILE.png [--after SECONDS]]\n", stderr);
        return 2;
    }
    try {
        return play(options);
    } catch (const std::exception& failure) {
        tell_start_failure(failure.what());
        return 1;
    }
}
