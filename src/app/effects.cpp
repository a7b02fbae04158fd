#include "app/effects.h"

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

void RunBTNClickAnima(Node& node, const Touch& touch, float scale) {
    if (touch.phase == TouchPhase::Moved) return;
    node.stop_action(kPressAction);
    const float wanted = touch.phase == TouchPhase::Began ? scale * 0.8f : scale;
    node.run(ease_elastic_out(scale_to(1, wanted)), kPressAction);
}
