#pragma once

#include "engine/geometry.h"

class Node;

/// The design area of 1080 × 1920 is fitted into the frame; what a taller or wider screen adds becomes margins, half
/// on each side. They are worked out once, before any view exists.
struct Screen {
    Size frame = kDesignSize;  // in pixels
    float scale = 1;           // pixels a design unit
    float dw = 0, dh = 0;      // the margins in design units, whole numbers

    static Screen fit(Size frame);
    Size whole() const { return {kDesignSize.w + dw, kDesignSize.h + dh}; }  // what a full-screen view covers
    Vec2 centre() const { return {kDesignSize.w / 2, kDesignSize.h / 2}; }   // in any layer of the root node
};

const Screen& screen();
void set_screen(const Screen& screen);  // by the root node

inline constexpr Size get_design_size() { return kDesignSize; }
inline float get_real_height() { return screen().whole().h; }
inline float get_more_height() { return screen().dh; }

/// Scales a node so that it covers a size exactly, fits into it, or covers it and keeps its shape.
void NtfScaleNode(Node& node, Size size);
void NtfScaleNodeMin(Node& node, Size size);
void NtfScaleNodeMax(Node& node, Size size);
