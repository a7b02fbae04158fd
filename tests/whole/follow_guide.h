#pragma once

/// Touches only what the guide shows, and sees only what is on the screen: the finger where it rests, a drag where it
/// moves, anything where somebody only speaks. Where he is silent, closes what lies in the way by its own way out, and
/// lets battles run. False where there was nothing to do: the player stands free in the hall, or waits.
bool follow_guide();

/// Until the hall is free and he says nothing for a while. False when that takes longer than `seconds`, or when nothing
/// moves for ten.
bool follow_guide_to_end(double seconds = 1200);
