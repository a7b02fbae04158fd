#pragma once

class Node;

/// Who taps away what he has got hasn't read the price that lay below his finger, for as long as he goes on tapping
/// there. Such a press buys nothing, and he is told; whoever reaches for a price elsewhere has read it. Nor does the
/// second of a double tap, of which no word is needed: the first has bought.
bool is_hasty();
void watch_haste(Node& world);
