#include "tests/hands/hands.h"

#include <chrono>
#include <stdexcept>
#include <thread>

#include "app/root_node.h"
#include "app/screen.h"
#include "base/clock.h"
#include "base/text.h"
#include "common/popups/reward_window.h"
#include "device/http.h"
#include "device/mailbox.h"
#include "engine/edit_box.h"
#include "engine/scroll_view.h"
#include "engine/stage.h"
#include "net/packet_mgr.h"
#include "tests/hands/need.h"
#include "tests/hands/views.h"

namespace hands {
namespace {

constexpr double kOneTick = 1.0 / 60;
constexpr double kAfterTouch = 0.3;   // for the server's answer, and for a pop-up to come to rest
constexpr double kLongestAnswer = 9;  // of a server that answers at all
constexpr double kLateNews = 1;       // until all that belongs to an answer has come, too

struct Memory {
    std::function<void(const std::string&)> complain;
    Subscription ticks;
    Weak<Node> toast;  // the last one that was read
    std::string toast_text;
    std::function<bool()> patient;  // none: never
} memory;

/// What was asked before that gets no answer any more.
bool is_unanswered() { return get_packet_mgr().awaits_answer(game_clock().steady() - kLongestAnswer); }

void read_toasts() {
    DORoruSCN* scene = get_dororu_scene();
    if (!scene) return;
    Node* last = nullptr;
    for (const auto& view : scene->layer(Layer::Message).children()) {
        if (view->name() == "toast") last = view.get();
    }
    if (!last || last == memory.toast.get()) return;
    memory.toast = last;
    memory.toast_text = text(*last);
}

void complain(std::string_view path) {
    if (memory.complain) memory.complain("\"" + std::string(path) + "\" isn't shown.\n" + describe_screen());
}

Node* look_for(std::string_view path) {
    Node* node = find(path);
    if (!node) complain(path);
    return node;
}

Vec2 middle_of(const Node& node) { return node.to_world({node.size().w / 2, node.size().h / 2}); }

/// Lists learn which rows are seen when they are drawn, and only those can be touched.
void bring_into_sight(const Node& node) {
    for (Node* above = node.parent(); above; above = above->parent()) {
        auto* view = dynamic_cast<ScrollView*>(above);
        if (!view) continue;
        const Vec2 at = view->from_world(middle_of(node));
        const Size room = view->size();
        if (!Rect{4, 4, room.w - 8, room.h - 8}.contains(at)) {
            view->scroll_to(view->offset() + Vec2{at.x - room.w / 2, room.h / 2 - at.y}, 0);
        }
    }
    stage().rehearse();
}

void finger_down(Vec2 point) {
    read_toasts();
    memory.toast_text.clear();
    stage().finger_down(0, point);
}

void touch(Vec2 point, double seconds) {
    finger_down(point);
    stage().step(seconds);
    stage().finger_up(0, point);
    pass(kAfterTouch);
}

/// The finger stands still before it lets go, so that nothing glides on.
void slide(Vec2 from, Vec2 to, double rest) {
    constexpr int kSteps = 12;
    finger_down(from);
    stage().step(rest);
    for (int step = 1; step <= kSteps; ++step) {
        stage().finger_move(0, from + (to - from) * (static_cast<float>(step) / kSteps));
        stage().step(kOneTick);
    }
    stage().step(0.15);
    stage().finger_up(0, to);
    pass(kAfterTouch);
}

Node* reach(std::string_view path) {
    Node* node = look_for(path);
    if (node) bring_into_sight(*node);
    return node;
}

}  // namespace

Subscription begin(std::function<void(const std::string&)> complain) {
    memory = {.complain = std::move(complain), .ticks = stage().on_tick([](double) { read_toasts(); })};
    return when_ended([] { memory = {}; });
}

void lack(std::string_view path) {
    complain(path);
    throw std::runtime_error("no " + std::string(path));
}

// Waiting -------------------------------------------------------------------------------------------------------------

void pass(double seconds) {
    if (seconds <= 0) return;
    const bool patient = memory.patient && memory.patient(), asked = is_unanswered();
    stage().step(seconds);
    if (!patient || (!asked && !is_unanswered())) return;
    for (const double end = game_clock().steady() + kLongestAnswer; is_unanswered() && game_clock().steady() < end;) {
        stage().step(kOneTick);
    }
    stage().step(kLateNews);
}

void await_answers(std::function<bool()> patient) { memory.patient = std::move(patient); }

bool wait_until(const std::function<bool()>& holds, double seconds) {
    for (const double end = game_clock().steady() + seconds; !holds();) {
        if (game_clock().steady() > end) return false;
        while (http_requests_under_way() > 0) {  // time stands still for the web service
            poll_device();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        stage().step(kOneTick);
    }
    return true;
}

bool wait_for(std::string_view path, double seconds) {
    return wait_until([path] { return find(path) != nullptr; }, seconds);
}

// Touching ------------------------------------------------------------------------------------------------------------

bool tap(const Node& widget) {
    bring_into_sight(widget);
    touch(middle_of(widget), 0);
    return true;
}

bool tap(std::string_view path) {
    const Node* widget = look_for(path);
    return widget && tap(*widget);
}

void tap_at(Vec2 part) { touch({stage().frame().w * part.x, stage().frame().h * part.y}, 0); }
void tap_outside() { tap_at({0.5f, 0.995f}); }

bool hold(std::string_view path, double seconds) {
    const Node* widget = reach(path);
    if (widget) touch(middle_of(*widget), seconds);
    return widget != nullptr;
}

bool drag(std::string_view from, std::string_view to, double rest) {
    const Node *end = look_for(to), *start = reach(from);
    if (start && end) slide(middle_of(*start), middle_of(*end), rest);
    return start && end;
}

bool drag(std::string_view from, Vec2 way, double rest) {
    const Node* start = reach(from);
    if (start) slide(middle_of(*start), middle_of(*start) + way * screen().scale, rest);
    return start != nullptr;
}

bool type(std::string_view path, std::string_view words) {
    const Node* box = look_for(path);
    if (!box) return false;
    const size_t written = count_utf8(text(*box));
    tap(*box);
    for (size_t i = 0; i < written; ++i) stage().write({.kind = Stage::Writing::Backspace});
    stage().write({.text = std::string(words)});
    stage().write({.kind = Stage::Writing::Done});
    pass(kOneTick);
    return true;
}

bool scroll_to(std::string_view path) { return reach(path) != nullptr; }

bool scroll_to_end(std::string_view list) {
    auto* view = dynamic_cast<ScrollView*>(reach(list));
    if (!view) return false;
    const Vec2 last_way = view->direction() == Direction::Horizontal ? Vec2{-120, 0} : Vec2{0, 120};
    view->scroll_to(view->most_offset() + Vec2{last_way.x, -last_way.y} * 0.25f, 0);
    stage().rehearse();
    slide(middle_of(*view), middle_of(*view) + last_way * screen().scale, 0);
    return true;
}

// What all screens share ----------------------------------------------------------------------------------------------

std::string toast() {
    read_toasts();
    return memory.toast_text;
}

std::string box() { return text("CommonWindow/txt_content"); }
bool confirm() { return tap("CommonWindow/btn_ok"); }
bool cancel() { return tap("CommonWindow/btn_cancel"); }

bool go_back() {
    for (Node* view : open_views()) {
        for (const char* name : {"btn_close", "btn_back"}) {
            if (const Node* button = view->find(name); button && button->shown()) return tap(*button);
        }
    }
    return tap("btn_back");
}

bool close_rewards() {
    if (!wait_until(is_reward_window_show, 3)) return false;
    for (int touches = 0; touches < 100 && is_reward_window_show(); ++touches) tap_outside();
    const bool closed = !is_reward_window_show();
    pass(0.8);  // he looks at what lay below them
    return closed;
}

}  // namespace hands
