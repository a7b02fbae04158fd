#pragma once

#include "common/kit/beside.h"
#include "player/things.h"

/// Opens the small card beside a thing that the player has touched: its name, what it does, what is in it. A touch
/// outside closes it; `swallow` keeps that touch from what lies below. Gives the card, so that one can hear of its end:
///
///     if (Node* tip = openItemBaseTip(thing, cell)) tip->hold(when_ended([this] { go_on(); }));
Node* openItemBaseTip(const ItemDT& thing, const Node& beside, bool swallow = false, Side side = Side::Below);
