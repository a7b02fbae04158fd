#pragma once

#include <functional>

/// Calls back half a second from now, when the replies that belong to the same change have been applied too: red dots
/// are judged then. Nothing is called once the session has ended.
void after_replies(std::function<void()> callback);
