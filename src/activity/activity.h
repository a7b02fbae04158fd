#pragma once

/// Activities and events: whatever runs for a while only.
void add_activity();
