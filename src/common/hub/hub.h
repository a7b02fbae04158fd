#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "base/owner.h"

/// What the caller wants to see first when it opens a feature.
struct OpenRequest {
    int32_t system = 0;   // what was asked for: the feature's own id, or that of one of its pages
    int32_t page = 0;     // the page's number in its feature; 0: the feature chooses
    int64_t subject = 0;  // a hero, a territory, an item: whatever it is about; 0 for none
};

/// Opens any feature by its system id: menus, tasks, sources of an item and buildings of the city all go this way, so
/// no feature knows another. What a feature opens, it says in its own `add_…` function:
///
///     void add_tavern() { get_main_ctrl().add(SID_PUB, [](const OpenRequest& request) { show_view(…); }); }
///
/// It then also opens for the ids of its pages; see jumps.h.
class MainCtrl {
public:
    using Opener = std::function<void(const OpenRequest&)>;

    void add(int32_t system, Opener opener) { openers_[system] = std::move(opener); }

    /// Opens it, or tells the player why not: it is still locked, or nothing answers to that id.
    bool onGoToMoudle(int32_t system, int64_t subject = 0);
    /// For those who have rules of their own for when they offer it: nobody asks whether it is locked.
    bool open_window(int32_t feature, int32_t page = 0);

private:
    bool open(int32_t feature, const OpenRequest& request);

    std::map<int32_t, Opener> openers_;
};

/// The session's hub. While a session ends there is none.
inline MainCtrl* find_main_ctrl() { return session().find<MainCtrl>(); }
inline MainCtrl& get_main_ctrl() { return session().get<MainCtrl>(); }
