#pragma once

#include <string>
#include <vector>

#include "engine/widget.h"

namespace hands {

/// The touchable widgets on the screen with nothing over them that would keep a finger away, from the front to the
/// back.
std::vector<Widget*> within_reach();
std::string names_within_reach();
/// Of those, what somebody would touch who wants to get back to the hall, the likeliest first.
std::vector<Widget*> ways_out();
Widget* way_out();  // the first of them; none where no button says so

/// A finger goes down and up there, and no time passes.
void flick(Vec2 point);
Vec2 centre_of(const Node& node);

}  // namespace hands
