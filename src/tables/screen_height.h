#pragma once

/// The height of the visible screen in design units: 1920 and what a tall screen adds. Tables need it because units'
/// speeds are given as the time to cross the screen. The app sets it once, before the tables load.
double usable_height();
void set_usable_height(double height);
