#pragma once

#include <string_view>

enum class Platform { Other, Windows, Android, IPhone, IPad, Mac };

/// What this client was built for. Tests try other builds by changing it.
struct Build {
    Build();

    Platform platform;
    bool for_players;  // every phone's is; a desk's only with the option FOR_PLAYERS of CMake
};
Build& this_build();

/// For what a system really does differently. What differs for developers goes by `is_development_build`.
inline bool is_platform_ios() {
    return this_build().platform == Platform::IPhone || this_build().platform == Platform::IPad;
}
inline bool is_platform_android() { return this_build().platform == Platform::Android; }
inline bool is_platform_win() { return this_build().platform == Platform::Windows; }

/// The system's name as reports give it: "AndroidOS".
std::string_view make_platform_inf();
