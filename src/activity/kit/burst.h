#pragma once

class Node;

/// A burst of light in the middle of a node.
void burst_over(Node& node, float scale = 1, float above = 0);
