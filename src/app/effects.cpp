#include "app/effects.h"

#include <algorithm>

#include "engine/action.h"

namespace {

constexpr int kPressAction = 1002;

void fade(Node& node, float from, float to, double delay, double seconds, std::function<void()> then) {
    node.set_cascade_opacity(true);
    node.set_opacity(from);
    std::vector<Action> steps{wait(delay), fade_to(seconds, to)};
    if (then) steps.push_back(call(std::move(then)));
    node.run(sequence(std::move(steps)));
}

void make_children_opaque(Node& node) {
    for (const auto& child : node.children()) {
        child->set_opacity(1);
        make_children_opaque(*child);
    }
}

}  // namespace

Owned<Skeleton> CreateSkeletonAnimation(const std::string& path, const std::string& animation, bool loop) {
    auto made = make_skeleton(path);
    made->setAnimation(0, animation, loop);
    return made;
}

void NtfRunfadeIn(Node& node, double delay, double seconds, std::function<void()> then) {
    fade(node, 0, 1, delay, seconds, std::move(then));
}
void NtfRunfadeOut(Node& node, double delay, double seconds, std::function<void()> then) {
    fade(node, 1, 0, delay, seconds, std::move(then));
}
void NtfRunfadeOutIn(Node& node, double delay, double out, double in) {
    node.run(repeat_forever(sequence({wait(delay), fade_to(out, 0), fade_to(in, 1)})));
}
void NtfAttachDelayCb(Node& node, double delay, std::function<void()> then) {
    if (then) node.run(sequence({wait(delay), call(std::move(then))}));
}

Node& set_Opacity_Ex(Node& node, int opacity) {
    make_children_opaque(node);
    node.set_cascade_opacity(true);
    node.set_opacity(std::clamp(static_cast<float>(opacity) / 255, 0.f, 1.f));
    return node;
}

void RunBTNClickAnima(Node& node, const Touch& touch, float scale) {
    if (touch.phase == TouchPhase::Moved) return;
    const float wanted = touch.phase == TouchPhase::Began ? scale * 0.8f : scale;
    node.run(ease_elastic_out(scale_to(1, wanted)), kPressAction);
}
