#pragma once

#include "engine/canvas.h"

/// What a frame looks like, in one number: frames with the same one needn't be drawn again.
class FrameMark {
public:
    void add(const Canvas::Batch& batch);
    void add(const Rect& clip);
    uint64_t value() const { return value_; }
    friend bool operator==(const FrameMark&, const FrameMark&) = default;

private:
    void add(uint64_t word) {
        value_ = (value_ ^ word) * 0x9e3779b97f4a7c15u;
        value_ ^= value_ >> 32;
    }

    uint64_t value_ = 0;
};
