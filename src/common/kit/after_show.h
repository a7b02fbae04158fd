#pragma once

#include <functional>

class Node;

/// For a result that a show leads up to. `tell` is called when the show calls what this gives, or as soon as the player
/// has left the show: one that is cut off hides nothing.
///
///     run(sequence({wait(1.2), call(tell_after(*this, [won] { show_reward_window(won); }))}));
std::function<void()> tell_after(Node& show, std::function<void()> tell);
