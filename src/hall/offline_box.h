#pragma once

/// The box with what idling has brought: since when, how much a minute brings, and what is ready to be collected. The
/// server counts; the box shows what the store knows of it.
void create_offline_box();   // or shows the newest in an open one
void refresh_offline_box();  // only that: whoever has closed it doesn't want it back
/// The server has handed everything out: the things of an open box fly to their places, and it closes.
void update_offline_box();
