#include <cstdio>
#include <cstdlib>
#include <string_view>

#include "app/client.h"
#include "base/clock.h"

namespace {

/// One list of what there is.
void begin_session() {}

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

}  // namespace

int main(int count, char** arguments) {
    Options options;
    if (!read(count, arguments, options)) {
        std::fputs("client [--size WIDTHxHEIGHT] [--picture FILE.png [--after SECONDS]]\n", stderr);
        return 2;
    }
    Client client(options.window, begin_session);
    const Subscription photographer = client.stage().on_tick([&](double) {
        if (options.picture.empty() || game_clock().steady() < options.after) return;
        client.stage().quit(client.stage().save_picture(options.picture) ? 0 : 1);
    });
    return client.run();
}
