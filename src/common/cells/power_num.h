#pragma once

#include <optional>

#include "engine/node.h"

/// Combat power in golden digits, as large as they are: "123万".
Owned<Node> show_power_num(double power);

/// The same with its sign in front, and behind it what has been won or lost, which counts up. It lies around a node's
/// origin, in place of the one that this showed before.
Node& showBatNum(Node& parent, double power, std::optional<double> change = {});

/// Tells the player in the middle of the screen that the power of his city has changed. It takes no touches and goes by
/// itself; another change in the meantime takes its place.
void showBatAni(double power, double change);
void hideBatAni();
