#pragma once

#include <functional>
#include <vector>

#include "engine/widget.h"

/// Dims the field under the line-up's editor; the slots that are being edited stand above it.
class EditMask : public Widget {
public:
    /// Over the campaign's tab it also takes the hall's bars under itself for as long as it is there, and keeps every
    /// touch from them. A touch that doesn't move calls `close`.
    void cover_hall(std::function<void()> close);

    bool hit(Vec2) const override { return true; }
    void draw(Canvas& canvas) override;
    void onCleanup() override;

private:
    Weak<Node> shelf_;  // below the mask, with the hall's own coordinates
    std::vector<Weak<Node>> bars_;
    bool mbTchMv = false;
};
