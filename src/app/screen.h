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
inline constexpr float get_design_height() { return kDesignSize.h; }
inline Size get_frame_size() { return screen().frame; }
inline float GetAutoFitScale() { return screen().scale; }
inline float get_real_height() { return screen().whole().h; }
inline float get_dif_y() { return screen().dh; }
float get_ios_top();  // what the system keeps for itself at the upper edge

/// A node's size with its own scale, in whole units.
Size GetRealContentSize(const Node& node);

/// Scales a node so that it covers a size exactly, fits into it, or covers it and keeps its shape. One without a size
/// stays as it is.
void NtfScaleNode(Node& node, Size size);
void NtfScaleNodeMin(Node& node, Size size);
void NtfScaleNodeMax(Node& node, Size size);
/// A background, stretched for the tallest screen.
inline void NtfScaleOri(Node& node) { NtfScaleNode(node, {kDesignSize.w, 2694}); }
/// For what hangs right on the root node, where a unit is a pixel: from now on its units are the design's.
void NtfScaleDFMin(Node& node);

/// Puts a node in the middle of its parent, whatever its anchor and its scale.
void NtfCenterNode(Node& node, const Node& parent);
