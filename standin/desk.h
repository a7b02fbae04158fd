#pragma once

class StandIn;

/// Tests have a player with everything in plenty and all his gifts still waiting, and so with a red dot on every house.
/// Who plays at a desk has been here since the morning: he has taken what is free and spent what he could, and the few
/// dots that are left are worth a look.
void settle_down(StandIn& servers);
