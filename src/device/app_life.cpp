#include "device/app_life.h"

#include <spawn.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <utility>
#include <vector>

#include "base/log.h"
#include "base/owner.h"
#include "base/text.h"
#include "device/digest.h"
#include "device/platform.h"
#include "device/settings.h"

namespace {

struct Requested {
    AppRequest what = AppRequest::None;
};

/// A player who leaves isn't held back by a line that breaks meanwhile.
void request(AppRequest wish) {
    AppRequest& what = app().get<Requested>().what;
    what = std::max(what, wish);
}

struct Browser {
    std::function<void(const std::string&)> open;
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

/// The address is one argument of the system's opener, never part of a command line.
void open_with_system(const std::string& url) {
    std::string opener = "xdg-open", address = url;
    char* arguments[] = {opener.data(), address.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, "xdg-open", nullptr, nullptr, arguments, environment_of_others().data()) != 0) {
        log_line("browser_open_url", {{"url", url}}, "no browser");
    }
}

}  // namespace

std::string LCGetBuildVer() { return "1.0.0"; }

std::string LCGetDeviceID() {
    std::string id = LCGetUserCfgStr("DeviceID", "", "");
    if (id.empty()) {
        id = random_digits(16);
        LCSetUserCfgStr("DeviceID", id, "");
    }
    return id;
}

AppRequest take_app_request() { return std::exchange(app().get<Requested>().what, AppRequest::None); }

void LCRestartClient() { request(AppRequest::Restart); }

void LCExitGameApp(bool restart) {
    if (!restart) return request(AppRequest::Exit);
    request(is_platform_android() || is_platform_ios() ? AppRequest::Restart : AppRequest::Relaunch);
}

void relaunch(char* const* command) {
    renew_session();
    app().end();  // settings are written and the last reports sent: no destructor runs after this
    std::fflush(nullptr);
    execvp(command[0], command);
    log_line("relaunch", {{"program", command[0]}}, std::strerror(errno));
}

std::string get_header_sign(const std::string& fields, const std::string& key, bool) {
    return hmac_sha256(fields, key);
}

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

void set_browser(std::function<void(const std::string&)> browser) { app().get<Browser>().open = std::move(browser); }
