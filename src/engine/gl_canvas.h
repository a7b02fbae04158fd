#pragma once

#include "engine/frame_mark.h"

/// Draws batches with OpenGL ES 2: one shader for everything.
class GlCanvas : public Canvas {
public:
    explicit GlCanvas(Size frame);
    ~GlCanvas() override;

    /// Where the frame lies in the window, in real pixels from its lower-left corner.
    struct View {
        int x = 0, y = 0, w = 0, h = 0;
    };
    void begin(const View& view, Color background);
    void end() { flush(); }

    struct Work {
        int batches = 0, quads = 0;
        FrameMark mark;
    };
    const Work& work() const { return work_; }  // since the beginning of the frame

    Size real_pixels() const { return {static_cast<float>(view_.w), static_cast<float>(view_.h)}; }

private:
    void submit(const Batch& batch) override;
    void set_scissor(const Rect& frame_box) override;
    void set_stencil(Stencil stencil, int depth) override;

    struct Program {
        unsigned id = 0;
        int frame = -1, pages = -1;
    };
    Program build(bool carving) const;
    void use(const Program& program) const;

    Program drawing_, carving_;
    bool carves_ = false;
    unsigned corners_ = 0, order_ = 0;
    View view_;
    Work work_;
};
