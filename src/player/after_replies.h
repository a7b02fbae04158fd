#pragma once

#include "base/owner.h"
#include "engine/timer_list.h"

/// Calls back half a second from now, when the replies that belong to the same change have been applied too: red dots
/// are judged then. Nothing is called once the session has ended.
template <class Callback>
void after_replies(Callback callback) {
    session().get<TimerList>().add(0.5, [callback = std::move(callback)](double) { callback(); });
}
