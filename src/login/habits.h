#pragma once

#include "app/base_config.h"
#include "base/owner.h"
#include "device/platform.h"

/// What the way into the game does differently where players play and where developers work. Tests and the tour try the
/// other way by changing it.
struct LoginHabits {
    /// The news open by themselves before the login, inside the client. Else their button opens the browser.
    bool shows_news = !is_development_build();
    /// The shop wants a yes to the agreements before anything else happens.
    bool asks_for_agreement = is_platform_android();
};

inline LoginHabits& login_habits() { return app().get<LoginHabits>(); }
