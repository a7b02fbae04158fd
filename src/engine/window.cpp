#include "engine/window.h"

#include <GLES2/gl2.h>
#include <SDL2/SDL.h>

#include <stdexcept>

#include "engine/texture.h"

namespace {

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

}  // namespace

Window::Window(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is told of once
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("no screen");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) fail("no window");
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) fail("no OpenGL ES 2");
    SDL_GL_SetSwapInterval(1);

    int w = 0, h = 0;
    SDL_GL_GetDrawableSize(window_, &w, &h);
    frame_ = {static_cast<float>(w), static_cast<float>(h)};
    begin_context();
    canvas_ = std::make_unique<GlCanvas>(frame_);
}

Window::~Window() {
    canvas_ = nullptr;
    end_context();
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

GlCanvas::View Window::view() const {
    int w = 0, h = 0;
    SDL_GL_GetDrawableSize(window_, &w, &h);
    const float scale = std::min(static_cast<float>(w) / frame_.w, static_cast<float>(h) / frame_.h);
    const int shown_w = static_cast<int>(std::lround(frame_.w * scale));
    const int shown_h = static_cast<int>(std::lround(frame_.h * scale));
    return {(w - shown_w) / 2, (h - shown_h) / 2, std::max(1, shown_w), std::max(1, shown_h)};
}

GlCanvas& Window::begin(Color background) {
    // Where no screen sets the pace, unfinished frames would pile up in the driver, and take more and more memory.
    static const bool has_screen = std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen";
    if (!has_screen) glFinish();
    canvas_->begin(view(), background);
    return *canvas_;
}

void Window::show() { SDL_GL_SwapWindow(window_); }

Pixels Window::read() const {
    const GlCanvas::View view = this->view();
    const auto line = static_cast<size_t>(view.w) * 4;
    Pixels pixels{view.w, view.h, {}};
    std::string upside_down(line * static_cast<size_t>(view.h), '\0');
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(view.x, view.y, view.w, view.h, GL_RGBA, GL_UNSIGNED_BYTE, upside_down.data());
    for (size_t i = 3; i < upside_down.size(); i += 4) upside_down[i] = '\xff';
    for (size_t row = static_cast<size_t>(view.h); row-- > 0;) pixels.rgba.append(upside_down, row * line, line);
    return pixels;
}

Vec2 Window::from_fractions(float x, float y) const {
    int w = 0, h = 0;
    SDL_GL_GetDrawableSize(window_, &w, &h);
    const GlCanvas::View view = this->view();
    const auto left = static_cast<float>(view.x), low = static_cast<float>(view.y);
    return {(x * static_cast<float>(w) - left) * frame_.w / static_cast<float>(view.w),
            ((1 - y) * static_cast<float>(h) - low) * frame_.h / static_cast<float>(view.h)};
}

Vec2 Window::from_points(float x, float y) const {
    int w = 1, h = 1;
    SDL_GetWindowSize(window_, &w, &h);
    return from_fractions(x / static_cast<float>(w), y / static_cast<float>(h));
}

void Window::place_input(const Rect& box) const {
    int w = 1, h = 1;
    SDL_GetWindowSize(window_, &w, &h);
    const float x = static_cast<float>(w) / frame_.w, y = static_cast<float>(h) / frame_.h;
    const SDL_Rect place{static_cast<int>(box.x * x), static_cast<int>((frame_.h - box.y - box.h) * y),
                         static_cast<int>(box.w * x), static_cast<int>(box.h * y)};
    SDL_SetTextInputRect(&place);
}
