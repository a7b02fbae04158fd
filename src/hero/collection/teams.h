#pragma once

/// Line-ups that work well together, and who of them the player still lacks.
void create_view_default_team();
