#include "common/hub/red_dot.h"

#include <optional>

#include "base/clock.h"
#include "common/hub/red_tree.h"
#include "engine/action.h"
#include "engine/image.h"
#include "tables/red_dot.h"

namespace {

constexpr double kWhileItFills = 5;  // seconds: a new screen is told bit by bit what is lit
constexpr float kCalm = 0.7f;
constexpr int kBeat = 1;

/// Sits on the upper right corner of its parent. What lights up under the player's eyes beats like a heart; what has
/// waited for him before he came is a calm small mark, so that in a town full of them something still stands out.
class RedNode : public Image {
public:
    RedNode(const Node& widget, int32_t red, int64_t key, UpdateRedAnim changed)
        : Image("A01Com/tishi.png"), red_(red), key_(key), changed_(std::move(changed)) {
        set_name(RND_NAME);
        set_touch_enabled(false);
        set_anchor({0.5f, 0.5f});
        const RedCsv* row = get_red_cfg(red);
        scale_ = static_cast<float>(row ? row->mScale : 1);
        const Vec2 moved = row ? Vec2{static_cast<float>(row->mOffsetX), static_cast<float>(row->mOffsetY)} : Vec2{};
        set_position(Vec2{widget.size().w, widget.size().h} + moved);
        listen(RED_UI_UPDATE, [this](int32_t dot) {
            if (dot == red_) look();
        });
        look();
    }
    void onEnter() override { look(); }

private:
    void look() {
        const bool lit = getRedDotState(red_, key_);
        if (shown_ == lit) return;
        shown_ = lit;
        set_visible(lit);
        beat(lit && game_clock().steady() > made_ + kWhileItFills);
        if (changed_) changed_(lit);
    }

    void beat(bool on) {
        stop_action(kBeat);
        set_scale(on ? scale_ : scale_ * kCalm);
        if (on)
            run(repeat_forever(sequence({wait(1.6), scale_to(0.12, scale_ * 1.18f), scale_to(0.2, scale_)})), kBeat);
    }

    const int32_t red_;
    const int64_t key_;
    UpdateRedAnim changed_;
    std::optional<bool> shown_;
    const double made_ = game_clock().steady();
    float scale_ = 1;
};

Node* find_widget(Node& view, int32_t red) {
    const RedCsv* row = get_red_cfg(red);
    return row && !row->mWidGetN.empty() ? view.find(row->mWidGetN) : nullptr;
}

}  // namespace

bool getRedDotState(int32_t red, int64_t key) { return get_ctrl_red().getRedDotState(red, key); }
void setRedDotState(int32_t red, bool lit, int64_t key) { get_ctrl_red().setRedDotState(red, key, lit); }
void setRedDotStateEx(int32_t red, bool lit, int64_t key) { get_ctrl_red().setRedDotStateEx(red, key, lit); }
void set_system_reds(int32_t system, bool lit) { get_ctrl_red().onRedPush(system, lit); }
void see_system_reds(int32_t system) { get_ctrl_red().on_door_opened(system); }
void update_dirty_reds() { get_ctrl_red().update_dirty_reds(); }

void attach_red_inf(Node& widget, int32_t red, int64_t key, UpdateRedAnim updateRedAnim) {
    if (Node* earlier = widget.child(RND_NAME)) earlier->remove();
    widget.add(make_node<RedNode>(widget, red, key, std::move(updateRedAnim)), 101);
}

void update_red_func2(Node& widget, int32_t red, int64_t key) {
    if (get_red_cfg(red)) attach_red_inf(widget, red, key);
}

void update_red_func(Node& view, int32_t red, int64_t key) {
    if (Node* widget = find_widget(view, red)) attach_red_inf(*widget, red, key);
}

void update_func_red(Node& view, int32_t red, int64_t key) {
    Node* widget = find_widget(view, red);
    update_red_func2(widget ? *widget : view, red, key);
}

void init_red_view(Node& view, std::string_view view_class, int64_t key) {
    for (const RedCsv* row : get_class_reds(std::string(view_class))) update_red_func(view, row->mRedId, key);
}
