#pragma once

#include <string>
#include <vector>

#include "engine/node.h"

namespace hands {

/// What hangs in the layers, the topmost first.
std::vector<Node*> open_views();

/// Of a label, a rich text or an edit box; "" for all others.
std::string own_text(const Node& node);
/// Its name, or else that of its class.
std::string title_of(const Node& node);

}  // namespace hands
