#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/owner.h"
#include "player/popups.h"

/// What the caller wants to see first when it opens a feature.
struct OpenRequest {
    int32_t system = 0;   // its id in the table of modules
    int64_t subject = 0;  // a hero, a territory, an item: whatever the feature is about; 0 for none
};

/// Opens any feature by its system id: menus, tasks, sources of an item and buildings of the city all go this way, so
/// no feature knows another. A feature joins with one line in main:
///
///     void add_tavern(MainCtrl& hub) { hub.add(SID_TAVERN, [](const OpenRequest&) { show_view(…); }); }
class MainCtrl {
public:
    using Opener = std::function<void(const OpenRequest&)>;

    void add(int32_t system, Opener opener) { openers_[system] = std::move(opener); }

    /// Opens it, or says why not: its module is still locked, or its feature is still being built.
    bool onGoToMoudle(int32_t system, int64_t subject = 0);

    /// Whether the player may open it now; else `why` tells what is missing.
    bool is_open(int32_t system, std::string* why = nullptr) const;

private:
    std::map<int32_t, Opener> openers_;
};

/// The session's hub. While a session ends there is none.
inline MainCtrl* find_main_ctrl() { return session().find<MainCtrl>(); }
inline MainCtrl& get_main_ctrl() { return session().get<MainCtrl>(); }
