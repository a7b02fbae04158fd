#pragma once

#include <utility>

#include "engine/canvas.h"

/// Draws nothing, and tells how much it would have been.
class CountingCanvas : public Canvas {
public:
    explicit CountingCanvas(Size frame = {1080, 1920}) : Canvas(frame) { start_frame(frame); }

    size_t quads() {
        flush();
        return std::exchange(quads_, 0);
    }

private:
    void submit(const Batch& batch) override { quads_ += batch.corners.size() / 4; }
    void set_scissor(const Rect&) override {}
    void set_stencil(Stencil, int) override {}

    size_t quads_ = 0;
};
