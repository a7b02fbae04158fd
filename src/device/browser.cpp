#include "device/browser.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "base/clock.h"
#include "base/log.h"
#include "base/owner.h"
#include "base/text.h"
#include "device/mailbox.h"

namespace {

struct Opening {
    pid_t process = 0;
    std::string url;
    double since = 0;
};

struct Browser {
    std::function<void(const std::string&)> open;
    std::vector<Opening> openings;
};

/// What the client was started with, but for what is its own: the key that signs its requests, say.
std::vector<char*> environment_of_others() {
    std::vector<char*> variables;
    for (char** one = environ; *one; ++one) {
        if (!std::string_view(*one).starts_with("CASTLE_")) variables.push_back(*one);
    }
    variables.push_back(nullptr);
    return variables;
}

void tell_of_failure(const std::string& url) {
    log_line("browser_open_url", {{"url", url}}, "no browser");
    mailbox().post([url] { events().raise(EVN_NO_BROWSER, url); });
}

/// The address is one argument of the system's opener, never part of a command line.
void open_with_system(const std::string& url) {
    std::string opener = "xdg-open", address = url;
    char* arguments[] = {opener.data(), address.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, "xdg-open", nullptr, nullptr, arguments, environment_of_others().data()) != 0) {
        return tell_of_failure(url);
    }
    app().get<Browser>().openings.push_back({process, url, game_clock().steady()});
}

}  // namespace

bool browser_open_url(const std::string& url) {
    if (url.empty()) return false;
    const std::string start = lower(url.substr(0, 8));
    const bool page = start.starts_with("http://") || start.starts_with("https://");
    if (!page || std::ranges::any_of(url, [](unsigned char c) { return c <= ' ' || c == 127; })) {
        log_line("browser_open_url", {{"url", url}}, "no web page");
        return false;
    }
    const auto& browser = app().get<Browser>().open;
    if (browser) {
        browser(url);
    } else {
        open_with_system(url);
    }
    return true;
}

/// The opener's end says whether it has found a browser. What a browser says that the player closes doesn't matter.
void watch_browsers() {
    constexpr double kStarts = 15;  // seconds
    std::erase_if(app().get<Browser>().openings, [](const Opening& one) {
        int status = 0;
        if (waitpid(one.process, &status, WNOHANG) == 0) return false;
        if (status != 0 && game_clock().steady() < one.since + kStarts) tell_of_failure(one.url);
        return true;
    });
}

void set_browser(std::function<void(const std::string&)> browser) { app().get<Browser>().open = std::move(browser); }
