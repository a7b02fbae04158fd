#pragma once

#include <memory>
#include <string>

#include "engine/geometry.h"
#include "engine/gl_canvas.h"

struct SDL_Window;

/// The window with its graphics context. The frame keeps the shape that it had at the start: a window of another shape
/// shows it scaled, with black beside it.
class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    Size frame() const { return frame_; }
    GlCanvas& begin(Color background);
    void show();  // what has been drawn; waits for the screen
    /// What has been drawn since `begin`, before `show`.
    Pixels read() const;

    /// From the window's own points (y down, 0 to 1 or in points) to frame pixels.
    Vec2 from_points(float x, float y) const;
    Vec2 from_fractions(float x, float y) const;
    /// Tells the input method where on the screen is being written, in frame pixels.
    void place_input(const Rect& box) const;

private:
    GlCanvas::View view() const;

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    Size frame_;
    std::unique_ptr<GlCanvas> canvas_;
};
