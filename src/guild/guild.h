#pragma once

/// The player's guild: its hall, its members and its dungeons.
void add_guild();
