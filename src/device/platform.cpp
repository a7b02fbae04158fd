#include "device/platform.h"

#include <SDL.h>

#include "base/owner.h"

namespace {

Platform find_platform() {
    const std::string_view name = SDL_GetPlatform();
    if (name == "Windows") return Platform::Windows;
    if (name == "Android") return Platform::Android;
    if (name == "iOS") return SDL_IsTablet() ? Platform::IPad : Platform::IPhone;
    return name == "Mac OS X" ? Platform::Mac : Platform::Other;
}

}  // namespace

Build::Build()
    : platform(find_platform()),
      for_players(FOR_PLAYERS || platform == Platform::Android || platform == Platform::IPhone ||
                  platform == Platform::IPad) {}

Build& this_build() { return app().get<Build>(); }

std::string_view make_platform_inf() {
    switch (this_build().platform) {
        case Platform::Windows: return "WinOS";
        case Platform::Android: return "AndroidOS";
        case Platform::IPhone: return "iphoneOS";
        case Platform::IPad: return "ipadOS";
        case Platform::Mac: return "macOS";
        case Platform::Other: break;
    }
    return "UnknownOS";
}
