#pragma once

/// Says what stands behind the hall's tabs. Once a session, before the game world begins.
void add_hall_tabs();
