#pragma once

#include "engine/geometry.h"

/// The design area of 1080 × 1920 is fitted into the frame; what a taller or wider screen adds becomes margins, half
/// on each side. They are worked out once, before any view exists.
struct Screen {
    Size frame{1080, 1920};  // in pixels
    float scale = 1;         // pixels a design unit
    float dw = 0, dh = 0;    // the margins in design units, whole numbers

    static Screen fit(Size frame);
    Size whole() const { return {1080 + dw, 1920 + dh}; }  // what a full-screen view covers
};

inline constexpr Size get_design_size() { return {1080, 1920}; }
const Screen& screen();
void set_screen(const Screen& screen);  // by the root node
