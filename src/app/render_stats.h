#pragma once

/// Frames a second and calls to the graphics chip, in a corner of the screen above everything: for developers.
void show_render_stats(bool show);
