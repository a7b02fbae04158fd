#pragma once

#include "engine/canvas.h"

/// Takes everything that is drawn, up to the call that would hand it to OpenGL.
class BlindCanvas : public Canvas {
public:
    BlindCanvas() : Canvas({1080, 1920}) {}
    void begin() { start_frame({1080, 1920}); }

private:
    void submit(const Batch&) override {}
    void set_scissor(const Rect&) override {}
    void set_stencil(Stencil, int) override {}
};
