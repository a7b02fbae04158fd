#include "common/hub/red_dot.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "base/owner.h"
#include "engine/action.h"
#include "engine/image.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "protocol/red_dot.h"
#include "tables/module_rules.h"
#include "tables/red_dot.h"

namespace {

constexpr int kDeepest = 8;  // steps from the town to a button; whoever leads back to himself ends here too

struct LitDots {
    std::map<int32_t, std::set<int64_t>> keys;  // by id
};

std::map<int32_t, std::set<int64_t>>& lit_dots() { return session().get<LitDots>().keys; }

bool is_locked(int32_t red) {
    const RedCsv* row = get_red_cfg(red);
    return row && row->mOpenSysId != 0 && !get_modoule_openSt(row->mOpenSysId);
}

bool is_any_lit(int32_t red, int depth);

bool leads_to_lit(int32_t red, int depth) {
    return depth > 0 && std::ranges::any_of(get_red_children(red),
                                            [&](const RedCsv* child) { return is_any_lit(child->mRedId, depth - 1); });
}

bool is_any_lit(int32_t red, int depth) {
    return !is_locked(red) && (lit_dots().contains(red) || leads_to_lit(red, depth));
}

/// To the marks of this id and of those that lead to it.
void tell(int32_t red, int depth = kDeepest) {
    events().raise(RED_UI_UPDATE, red);
    const RedCsv* row = get_red_cfg(red);
    if (!row || depth == 0) return;
    for (const int32_t parent : row->mParent) tell(parent, depth - 1);
}

/// Sits on the upper right corner of its parent and beats like a heart while it is lit.
class RedNode : public Image {
public:
    RedNode(const Node& widget, int32_t red, int64_t key, UpdateRedAnim changed)
        : Image("A01Com/tishi.png"), red_(red), key_(key), changed_(std::move(changed)) {
        set_name(RND_NAME);
        set_touch_enabled(false);
        set_anchor({0.5f, 0.5f});
        const RedCsv* row = get_red_cfg(red);
        const auto rest = static_cast<float>(row ? row->mScale : 1);
        const Vec2 moved = row ? Vec2{static_cast<float>(row->mOffsetX), static_cast<float>(row->mOffsetY)} : Vec2{};
        set_scale(rest);
        set_position(Vec2{widget.size().w, widget.size().h} + moved);
        run(repeat_forever(sequence({wait(1.6), scale_to(0.12, rest * 1.18f), scale_to(0.2, rest)})));
        listen(RED_UI_UPDATE, [this](int32_t dot) {
            if (dot == red_) look();
        });
        listen(LEVEL_UPDATE, [this] { look(); });  // new levels and stages open systems
        listen(MAIN_STATE_UPDATE, [this] { look(); });
        look();
    }
    void onEnter() override { look(); }

private:
    void look() {
        const bool lit = getRedDotState(red_, key_);
        if (shown_ == lit) return;
        shown_ = lit;
        set_visible(lit);
        if (changed_) changed_(lit);
    }

    const int32_t red_;
    const int64_t key_;
    UpdateRedAnim changed_;
    std::optional<bool> shown_;
};

Node* find_widget(Node& view, int32_t red) {
    const RedCsv* row = get_red_cfg(red);
    return row && !row->mWidGetN.empty() ? view.find(row->mWidGetN) : nullptr;
}

}  // namespace

void setRedDotState(int32_t red, bool lit, int64_t key) {
    auto& dots = lit_dots();
    if (key == red) key = 0;
    if (lit ? !dots[red].insert(key).second : !dots.contains(red) || dots[red].erase(key) == 0) return;
    if (dots[red].empty()) dots.erase(red);
    tell(red);
}

bool getRedDotState(int32_t red, int64_t key) {
    if (is_locked(red)) return false;
    const auto found = lit_dots().find(red);
    if (found != lit_dots().end() && found->second.contains(key == red ? 0 : key)) return true;
    return leads_to_lit(red, kDeepest);
}

void set_system_reds(int32_t system, bool lit) {
    if (system == 0) return;
    for (const RedCsv& row : get_red_data()) {
        if (row.mSystemId == system) setRedDotState(row.mRedId, lit);
    }
}

void see_system_reds(int32_t system) {
    const bool lit = system != 0 && std::ranges::any_of(get_red_data(), [&](const RedCsv& row) {
                         return row.mSystemId == system && lit_dots().contains(row.mRedId);
                     });
    if (!lit) return;
    set_system_reds(system, false);
    JexSendMsgToS(JexRedCancelReq{system});
}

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
