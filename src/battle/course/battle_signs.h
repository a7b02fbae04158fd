#pragma once

#include <functional>
#include <string_view>

#include "engine/node.h"

/// Nothing of the hall is drawn for as long as a view that covers it holds this.
Subscription hide_hall();

/// Two swords meet over the scene under the battle's title; nothing in the scene can be touched meanwhile. It takes an
/// earlier one's place, and calls back when it has faded. False, and no call, where there is no such animation.
bool show_battle_start_anima(Node& scene, std::string_view title, std::function<void()> faded = {});
void destroy_start_ani(Node& scene);  // at once, without the call

/// A warning on a band that rises and fades, over the scene and below the windows that open over it.
void show_wave_warn_msg(Node& scene, std::string_view text);
