#pragma once

#include <functional>

#include "engine/widget.h"

/// Dims the field under the line-up's editor; the slots that are being edited stand above it.
class EditMask : public Widget {
public:
    /// Over the campaign's tab it also covers the hall's bars, and keeps every touch from them and from the field. A
    /// touch that doesn't move calls `close`.
    void cover_hall(const std::function<void()>& close);

    bool hit(Vec2) const override { return true; }
    void draw(Canvas& canvas) override;
    void onCleanup() override;

private:
    Weak<Node> over_bars_;
};
