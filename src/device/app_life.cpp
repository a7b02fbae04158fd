/*
 * Records wishes to restart or leave as a single value, and supplies the device's id and the
 * signature of requests. LCRestartClient and LCExitGameApp act on nothing themselves:
 * take_app_request hands the wish over and clears it. Only relaunch does something at once, by
 * replacing the program.
 */
#include "device/app_life.h"

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <utility>

#include "base/log.h"
#include "base/owner.h"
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
    // max goes by position in the enum, so a Restart after an Exit leaves Exit in place.
    what = std::max(what, wish);
}

}  // namespace

std::string LCGetBuildVer() { return "1.0.0"; }

std::string LCGetDeviceID() {
    std::string id = LCGetUserCfgStr("DeviceID", "", "");
    if (id.empty()) {
        // 16 random bytes make 32 digits, stored at once so that the next start reads the same id.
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
