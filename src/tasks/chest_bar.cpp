#include "tasks/chest_bar.h"

#include <numbers>

#include "base/random.h"
#include "common/cells/chest.h"
#include "common/kit/delay_push.h"
#include "common/kit/names.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "tables/item.h"

void ShowBoxLayout::bind(Binder& b) {
    b("", panel_)("Image_27", badge_)("point_label", number_)("bar", bar_)("chests", places_);
}

const Node& ShowBoxLayout::badge() const { return *badge_; }

void ShowBoxLayout::show(TaskTab tab, bool animate) {
    panel_->set_visible(tab != TaskTab::Main);
    panel_->stop_timer("chests");
    if (tab == TaskTab::Main) return;
    badge_->set_picture(tab == TaskTab::Daily ? "task/huoyue_1.png" : "task/huoyue_2.png");
    setBarPercent(tab, animate);
    panel_->after(
        animate ? 1 : 0.05, [this, tab] { updateBoxNode(tab); }, "chests");
}

void ShowBoxLayout::setBarPercent(TaskTab tab, bool animate) {
    constexpr int kFilling = 1;
    const auto& chests = get_point_data_with_kind(static_cast<int32_t>(tab));
    const auto full = static_cast<float>(chests.empty() ? 0 : chests.back()->mPointGet);
    const auto fill = [this, full, from = shown_, to = task_ctrl().getTaskPoint(tab)](Node&, float part) {
        const float points = std::lerp(static_cast<float>(from), static_cast<float>(to), part);
        shown_ = part < 1 ? static_cast<int32_t>(points) : to;
        number_->set_text(std::to_string(shown_));
        bar_->set_percent(full > 0 ? std::min(100.f, points / full * 100) : 0);
    };
    bar_->stop_action(kFilling);
    if (animate) {
        bar_->run(sequence({wait(0.7), change(0.3, fill)}), kFilling);
    } else {
        fill(*bar_, 1);
    }
}

void ShowBoxLayout::updateBoxNode(TaskTab tab) {
    if (tab == TaskTab::Main) return;
    const auto& chests = get_point_data_with_kind(static_cast<int32_t>(tab));
    const auto show_chest = [this, &chests](size_t i) {
        BoxNode& chest = *box_list[i];
        chest.set_position({places_->size().w * static_cast<float>(i + 1) / static_cast<float>(chests.size()), 0});
        chest.updateView(*chests[i]);
    };
    for (; box_list.size() > chests.size(); box_list.pop_back()) box_list.back()->remove();
    for (size_t i = 0; i < box_list.size(); ++i) show_chest(i);
    start_delay_push(*places_, 0.01, [this, &chests, show_chest](int) {
        if (box_list.size() >= chests.size()) return false;
        BoxNode& chest = *box_list.emplace_back(&places_->add(make_node<BoxNode>()));
        chest.set_anchor({0.5f, 0.5f});
        chest.set_scale(0.8f);
        show_chest(box_list.size() - 1);
        return true;
    });
}

/// They hop apart to both sides, then gather speed.
void fly_task_points(Node& window, const Node& from, const Node& to, int32_t item, int32_t points) {
    const auto middle = [&window](const Node& node) {
        return window.from_world(node.to_world({node.size().w / 2, node.size().h / 2}));
    };
    const Vec2 start = middle(from), goal = middle(to);
    const int count = std::min((points + 4) / 5 + 2, 30);
    for (int i = 0; i < count; ++i) {
        const auto step = static_cast<float>(i);
        const Vec2 turn = start + Vec2{(i % 2 == 0 ? -35 : 35) * step, 40};
        const auto hop = [=](Node& node, float part) {
            const float height = (40 - 3 * step) * std::sin(part * std::numbers::pi_v<float>);
            node.set_position(start + (turn - start) * part + Vec2{0, height});
        };
        const auto dash = [=](Node& node, float part) { node.set_position(turn + (goal - turn) * (part * part)); };
        const double flight = LCRandAB(40, 60) / 100.0;
        Image& piece =
            window.add(make_node<Image>(get_item_of(item) ? getItemIconByCfgID(item) : "common/TZ_01.png"), 9000);
        piece.set_position(start);
        piece.run(sequence({ease_sine_out(parallel({change(0.5, hop), scale_to(0.5, 0.6f)})),
                            parallel({change(flight, dash), scale_to(flight, 0.3f)}), remove_self()}));
    }
}
