#pragma once

#include <span>
#include <vector>

class Node;

/// The way from a tree's root to the topmost picture that fills the frame and lets nothing through, or none: whatever
/// would be drawn before it isn't seen.
using WayToCover = std::vector<const Node*>;
void find_cover(const Node& root, WayToCover& way);

/// What is left of it while a tree is drawn.
inline std::span<const Node* const> way_to_cover;
