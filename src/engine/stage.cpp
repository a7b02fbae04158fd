#include "engine/stage.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <optional>

#include "base/clock.h"
#include "base/owner.h"
#include "engine/audio.h"
#include "engine/glyph_sheet.h"
#include "engine/node_tree.h"
#include "engine/picture_file.h"
#include "engine/survey.h"
#include "engine/texture.h"
#include "engine/window.h"

namespace {

constexpr double kTick = 1.0 / 60;
constexpr int kMostTicks = 5;  // that are made up for after a slow frame

Stage* the_stage = nullptr;
Survey the_survey;  // of the frame that was rehearsed last

/// Seconds that nobody can set, and that go on while the device sleeps.
double now() {
#ifdef CLOCK_BOOTTIME
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
#else
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

/// Sees a frame without drawing it: wants its pictures, and tells what it looks like and costs.
class Onlooker : public Canvas {
public:
    explicit Onlooker(Size frame) : Canvas(frame) {}
    void begin(Size real_pixels) {
        start_frame(real_pixels);
        mark = {};
        set_scissor({0, 0, frame().w, frame().h});  // as the real canvas begins
    }
    FrameMark mark;

protected:
    void submit(const Batch& batch) override {
        for (const auto& texture : batch.textures) {
            if (texture) texture->want();
        }
        mark.add(batch);
    }
    void set_scissor(const Rect& box) override { mark.add(box); }
    void set_stencil(Stencil, int) override {}
};

/// Counts what a frame would cost.
class Surveyor : public Onlooker {
public:
    explicit Surveyor(Size frame) : Onlooker(frame) { begin(frame); }
    Stage::Cost cost;
    Survey survey;

private:
    void submit(const Batch& batch) override {
        Onlooker::submit(batch);
        ++cost.batches;
        cost.quads += static_cast<int>(batch.corners.size() / 4);
        for (size_t i = 0; i < batch.corners.size(); i += 4) survey.painted += painted(batch.corners.subspan(i, 4));
        survey.look = mark.value();
    }
    void set_scissor(const Rect& box) override {
        Onlooker::set_scissor(box);
        clip_ = box;
    }
    /// How much of the frame a quad covers. Of a turned one that is cut, about so much.
    double painted(std::span<const Vertex> quad) const {
        const auto [left, right] = std::ranges::minmax(quad, {}, &Vertex::x);
        const auto [low, high] = std::ranges::minmax(quad, {}, &Vertex::y);
        const Rect box{left.x, low.y, right.x - left.x, high.y - low.y}, seen = box.meet(clip_);
        if (seen.w <= 0 || seen.h <= 0) return 0;
        const auto triangle = [&](size_t a, size_t b, size_t c) {
            const Vec2 one{quad[b].x - quad[a].x, quad[b].y - quad[a].y};
            const Vec2 other{quad[c].x - quad[a].x, quad[c].y - quad[a].y};
            return std::abs(one.x * other.y - one.y * other.x) / 2;
        };
        const double area = triangle(0, 1, 2) + triangle(1, 2, 3);
        return area * (seen.w * seen.h) / (box.w * box.h) / (frame().w * frame().h);
    }

    Rect clip_;
};

void set_device_clock() {
    tzset();  // the calendar goes by the zone that was read last, and the player may have travelled
    game_clock().set_device(std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count());
}

}  // namespace

struct Stage::Inside {
    explicit Inside(const StageOptions& options) : touches(tree.root()) {
        if (!options.blind) window.emplace(options.title, options.width, options.height);
        frame = window ? window->frame() : Size{static_cast<float>(options.width), static_cast<float>(options.height)};
        tree.root().set_size(frame);
    }

    void tick();
    void end_frame();
    void pass(double seconds);
    void handle(const SDL_Event& event);
    void handle_key(SDL_Keycode key);
    void enter_background(bool in_background);
    bool rests();
    void want_covered();
    void look_on(const std::function<void()>& draw);
    int finger_number(SDL_FingerID id);

    std::optional<Window> window;
    Size frame;
    NodeTree tree;
    TouchDispatcher touches;
    Color background{0, 0, 0, 255};

    Listeners<double> tick_listeners;
    Listeners<> back_listeners;
    Listeners<bool> background_listeners;
    Listeners<const Writing&> writers;

    std::vector<std::optional<SDL_FingerID>> fingers;  // 0 is the mouse
    std::optional<int> exit_code;
    bool in_background = false;
    bool on_real_time = false;  // a stage that is stepped has only the time that it is given
    Cost cost;
    bool shown = true;           // since it was drawn: the picture is gone from memory
    GlCanvas* canvas = nullptr;  // that has drawn the last frame
    std::optional<Onlooker> onlooker;
    FrameMark mark;     // of the last frame
    int alike = 0;      // so many frames before it looked like it
    double behind = 0;  // seconds that the logic hasn't seen yet
};

void Stage::Inside::tick() {
    game_clock().step(kTick);
    tick_listeners.call(kTick);
    tree.tick(kTick);
}

void Stage::Inside::end_frame() {
    NodeTree::end_frame();
    end_picture_frame();
    if (Audio* const heard = app().find<Audio>()) heard->end_frame();
}

/// The clock follows real time, also over a pause; the logic makes up for a few ticks only.
void Stage::Inside::pass(double seconds) {
    behind += seconds;
    const double skipped = behind - kMostTicks * kTick;
    if (skipped > 0) {
        game_clock().step(skipped);
        behind -= skipped;
    }
    for (; behind >= kTick * 0.9; behind -= kTick) tick();  // frames that jitter a little still get one each
}

/// Whether the next frame looks like the last ones: then the screen keeps what it has, and the graphics chip sleeps.
bool Stage::Inside::rests() {
    if (alike < 2 || !pictures_ready()) return false;
    look_on([&] { tree.draw(*onlooker); });
    if (onlooker->mark != mark) return false;
    glyph_sheet().end_frame();
    return true;
}

/// What lies below a window that fills the frame isn't drawn, but wanted all the same: its pictures must be there when
/// the window goes.
void Stage::Inside::want_covered() {
    constexpr int kNowAndThen = 40;  // frames; pictures that nobody wants for longer may go
    if (canvas && current_frame() % kNowAndThen == 0) look_on([&] { tree.draw_all(*onlooker); });
}

void Stage::Inside::look_on(const std::function<void()>& draw) {
    if (!onlooker) onlooker.emplace(frame);
    onlooker->begin(canvas->real_pixels());
    draw();
    onlooker->flush();
}

// Input --------------------------------------------------------------------------------------------------------------

int Stage::Inside::finger_number(SDL_FingerID id) {
    if (fingers.empty()) fingers.resize(1);
    auto found = std::find(fingers.begin() + 1, fingers.end(), id);
    if (found == fingers.end()) found = std::find(fingers.begin() + 1, fingers.end(), std::nullopt);
    if (found == fingers.end()) found = fingers.insert(found, id);
    *found = id;
    return static_cast<int>(found - fingers.begin());
}

void Stage::Inside::enter_background(bool now_in_background) {
    if (in_background == now_in_background) return;
    in_background = now_in_background;
    touches.cancel_all();
    alike = 0;  // the screen may have forgotten its picture
    if (!in_background && on_real_time) set_device_clock();
    background_listeners.call(in_background);
}

void Stage::Inside::handle_key(SDL_Keycode key) {
    if (key == SDLK_AC_BACK || key == SDLK_ESCAPE) back_listeners.call();
    if (key == SDLK_BACKSPACE) writers.call({Writing::Backspace, ""});
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) writers.call({Writing::Done, ""});
}

void Stage::Inside::handle(const SDL_Event& event) {
    const auto mouse = [&](auto& told) {
        return window->from_points(static_cast<float>(told.x), static_cast<float>(told.y));
    };
    const auto finger = [&] { return window->from_fractions(event.tfinger.x, event.tfinger.y); };
    switch (event.type) {
        case SDL_QUIT: exit_code = exit_code.value_or(0); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) touches.down(0, mouse(event.button));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.state & SDL_BUTTON_LMASK) touches.move(0, mouse(event.motion));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) touches.up(0, mouse(event.button));
            break;
        case SDL_FINGERDOWN: touches.down(finger_number(event.tfinger.fingerId), finger()); break;
        case SDL_FINGERMOTION: touches.move(finger_number(event.tfinger.fingerId), finger()); break;
        case SDL_FINGERUP: {
            const int number = finger_number(event.tfinger.fingerId);
            touches.up(number, finger());
            fingers[static_cast<size_t>(number)] = std::nullopt;
            break;
        }
        case SDL_KEYDOWN: handle_key(event.key.keysym.sym); break;
        case SDL_TEXTINPUT: writers.call({Writing::Text, event.text.text}); break;
        case SDL_TEXTEDITING: writers.call({Writing::Composing, event.edit.text}); break;
        case SDL_APP_WILLENTERBACKGROUND: enter_background(true); break;
        case SDL_APP_DIDENTERFOREGROUND: enter_background(false); break;
        case SDL_WINDOWEVENT:
            alike = 0;  // it may have another size, or have lost its picture
            // a desk's background is its task bar
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) enter_background(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_MAXIMIZED) {
                enter_background(false);
            }
            break;
        default: break;
    }
}

// The stage ----------------------------------------------------------------------------------------------------------

Stage::Stage(const StageOptions& options) : inside_(std::make_unique<Inside>(options)) { the_stage = this; }

Stage::~Stage() {
    inside_->tree.root().remove_children();
    NodeTree::end_frame();
    if (the_stage == this) the_stage = nullptr;
}

Stage& stage() { return *the_stage; }

Node& Stage::root() { return inside_->tree.root(); }
Size Stage::frame() const { return inside_->frame; }
Stage::Cost Stage::cost() const { return inside_->cost; }
void Stage::set_background(Color color) { inside_->background = color; }

int Stage::run() {
    inside_->on_real_time = true;
    set_device_clock();
    double last = now();
    const auto take_time = [&last] {
        const double before = std::exchange(last, now());
        return last - before;
    };
    while (!inside_->exit_code) {
        SDL_Event event;
        while (SDL_PollEvent(&event)) {
            if (inside_->in_background) game_clock().step(take_time());  // whoever wakes now sees how long he slept
            inside_->handle(event);
        }
        if (inside_->writers.empty() && SDL_IsTextInputActive()) SDL_StopTextInput();

        const double passed = take_time();
        inside_->cost.seconds = passed;
        if (inside_->in_background) {
            game_clock().step(passed);
            SDL_Delay(100);
            continue;
        }
        inside_->pass(passed);
        inside_->touches.next_frame();
        inside_->end_frame();
        inside_->want_covered();
        if (!inside_->rests()) {
            draw();
            inside_->window->show();
            inside_->shown = true;
        }

        const double spare = kTick - (now() - last);  // where nothing waits for a screen
        if (spare > 0.002) SDL_Delay(static_cast<uint32_t>(spare * 1000));
    }
    return *std::exchange(inside_->exit_code, {});
}

void Stage::quit(int code) { inside_->exit_code = code; }

void Stage::step(double seconds) {
    for (int ticks = std::max(1, static_cast<int>(std::lround(seconds / kTick))); ticks > 0; --ticks) {
        inside_->tick();
        inside_->end_frame();
    }
}

void Stage::rehearse() {
    Surveyor canvas(frame());
    inside_->tree.draw(canvas);
    canvas.flush();
    canvas.cost.seconds = inside_->cost.seconds;
    inside_->cost = canvas.cost;
    the_survey = canvas.survey;
    glyph_sheet().end_frame();
}

void Stage::draw() {
    if (!inside_->window) return rehearse();
    GlCanvas& canvas = inside_->window->begin(inside_->background);
    inside_->tree.draw(canvas);
    canvas.end();
    inside_->canvas = &canvas;
    inside_->alike = canvas.work().mark == std::exchange(inside_->mark, canvas.work().mark) ? inside_->alike + 1 : 0;
    inside_->cost.batches = canvas.work().batches;
    inside_->cost.quads = canvas.work().quads;
    glyph_sheet().end_frame();
    inside_->shown = false;
}

bool Stage::save_picture(const std::string& png) {
    if (!inside_->window) return false;
    if (inside_->shown) draw();
    return write_png(png, inside_->window->read());
}

Subscription Stage::on_tick(std::function<void(double)> callback) {
    return inside_->tick_listeners.add(std::move(callback));
}
Subscription Stage::on_back(std::function<void()> callback) { return inside_->back_listeners.add(std::move(callback)); }
Subscription Stage::on_background(std::function<void(bool)> callback) {
    return inside_->background_listeners.add(std::move(callback));
}

void Stage::finger_down(int finger, Vec2 point) { inside_->touches.down(finger, point); }
void Stage::finger_move(int finger, Vec2 point) { inside_->touches.move(finger, point); }
void Stage::finger_up(int finger, Vec2 point) { inside_->touches.up(finger, point); }
void Stage::press_back() { inside_->back_listeners.call(); }
void Stage::set_in_background(bool gone) { inside_->enter_background(gone); }

Subscription Stage::on_writing(const Rect& box, std::function<void(const Writing&)> callback) {
    if (inside_->window) {
        inside_->window->place_input(box);
        SDL_StartTextInput();
    }
    return inside_->writers.add(std::move(callback));
}
void Stage::write(const Writing& writing) { inside_->writers.call(writing); }

Survey last_survey() { return the_survey; }

void preload_shown_pictures() {
    if (!the_stage || current_context() == 0) return;
    Onlooker onlooker(the_stage->frame());
    onlooker.begin(the_stage->frame());
    the_stage->root().draw_children(onlooker);
    onlooker.flush();
}
