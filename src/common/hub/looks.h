#pragma once

#include <set>
#include <string>
#include <string_view>

/// The feature of a source or a layout: "tavern" of "src/tavern/tavern.cpp" and of "layouts/tavern/Draw.json".
std::string feature_of(std::string_view file);

/// What the player looks at: the features of his windows, or of the hall's tab.
std::set<std::string> seen_features();

/// What tells him whether a change has been made whose answer is lost, and what the next one costs: the features in
/// whose windows he made it, and those on which every window stands.
std::set<std::string> doubted_features();
void remember_change(int request);
