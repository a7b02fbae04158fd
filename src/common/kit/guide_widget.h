#pragma once

#include <cstdint>

class Node;

/// Puts the label or picture that the guide's table has under this id onto a view, in place of the one before. An
/// unknown id leaves the view as it is.
void create_expand_node(Node& target, int32_t id);
