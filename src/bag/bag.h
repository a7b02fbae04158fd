#pragma once

/// The windows in which the player looks through his things.
void add_bag();
