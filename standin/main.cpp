// Starts the stand-in servers on this machine. `kUsage` tells how.

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string_view>
#include <thread>

#include "base/clock.h"
#include "base/files.h"
#include "device/client_files.h"
#include "standin/arena/arena.h"
#include "standin/desk.h"
#include "standin/listener.h"
#include "standin/profile/guide_book.h"
#include "standin/web.h"
#include "tables/load_steps.h"

extern char** environ;

namespace {

constexpr auto kUsage = R"(standin                  serves until it is interrupted, and says where
standin build/client …   runs the client against them and ends with it
Before either:
  --port 7001            the game is at that port: killed and started again, it is found again
  --new                  the player comes for the first time
  --mood 7               the servers are slow and mix things up, each number in its own way
  --bad-mood 7           they refuse and forget as well
)";

volatile sig_atomic_t interrupted = 0;

/// The client finds the servers by a base configuration of its own, in a folder that it searches first.
std::filesystem::path write_config(const WebService& web) {
    const auto folder = std::filesystem::temp_directory_path() / ("castle-desk-" + std::to_string(getpid()));
    write_file(folder / "dororu.csv", web.base_config());
    return folder;
}

/// Answers whoever calls, until `ends` says so or somebody interrupts it.
template <class Ends>
void serve(Listener& listener, Ends ends) {
    using Time = std::chrono::steady_clock;
    game_clock().set_device(static_cast<double>(std::time(nullptr)));
    for (auto last = Time::now(); !interrupted && !ends();) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        const auto now = Time::now();
        game_clock().step(std::chrono::duration<double>(now - last).count());
        last = now;
        listener.poll();
    }
}

/// Serves a client for as long as it runs. Gives its exit code, or 1 where it didn't start or had to be ended.
int run_client(char** command, Listener& listener) {
    pid_t client = 0;
    if (posix_spawnp(&client, command[0], nullptr, nullptr, command, environ) != 0) {
        std::perror(command[0]);
        return 1;
    }
    int status = 0;
    bool ended = false;
    serve(listener, [&] { return ended = waitpid(client, &status, WNOHANG) == client; });
    if (!ended) {
        kill(client, SIGTERM);
        waitpid(client, nullptr, 0);
        return 1;
    }
    return WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
}

}  // namespace

int main(int, char** arguments) {
    open_client_files();
    load_all_tables();

    StandIn servers;
    servers.for_veteran([&] { settle_down(servers); });
    int port = 0;
    char** rest = arguments + 1;
    for (; *rest && std::string_view(*rest).starts_with("--"); ++rest) {
        const std::string_view wish = *rest;
        if (wish == "--new") {
            servers.account.make_newcomer();
            servers.account.of<GuideBook>().guided = true;
            continue;
        }
        const int number = rest[1] ? std::atoi(*++rest) : 0;
        if (wish == "--port" && number > 0) {
            port = number;
        } else if ((wish == "--mood" || wish == "--bad-mood") && number > 0) {
            servers.trouble = {.mood = static_cast<uint32_t>(number), .bad = wish == "--bad-mood"};
        } else {
            return std::fputs(kUsage, stderr), 2;
        }
    }
    if (const char* phase = std::getenv("CASTLE_CHAMPION_PHASE"))
        servers.account.of<Tournament>().first_phase = std::atoi(phase);
    Listener listener(servers, port);
    servers.game_port = listener.port();
    const WebService web(servers.account, listener.port());
    const auto config = write_config(web);
    setenv("CASTLE_CONTENT", config.c_str(), 1);
    for (const int ending : {SIGINT, SIGTERM, SIGHUP}) signal(ending, [](int) { interrupted = 1; });

    int code = 0;
    if (*rest) {
        code = run_client(rest, listener);
    } else {
        std::printf("The servers are at %s\nCASTLE_CONTENT=%s leads a client to them.\n", web.address().c_str(),
                    config.c_str());
        std::fflush(stdout);
        serve(listener, [] { return false; });
    }
    std::error_code error;
    std::filesystem::remove_all(config, error);
    return code;
}
