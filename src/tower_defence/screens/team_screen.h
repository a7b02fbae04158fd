#pragma once

#include "engine/node.h"

class TdEntry;
struct QvTdChapCFG;
struct QvTdLvCFG;

/// Before a level: its map, monsters and rewards, the eight who come along, and the start. Every change of the team
/// goes to the entry at once.
Owned<Node> create_td_team(const QvTdLvCFG& level, const QvTdChapCFG& chapter, TdEntry& entry);
