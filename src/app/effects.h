#pragma once

#include <functional>
#include <string>

#include "engine/skeleton.h"
#include "engine/widget.h"

/// A moving picture that plays at once. Never none: without art, whoever waits for its cues and its end hears of them.
Owned<Skeleton> CreateSkeletonAnimation(const std::string& path, const std::string& animation, bool loop = false);

/// Fades reach everything below the node. What comes `then` is called once, when the fade is over.
void NtfRunfadeIn(Node& node, double delay, double seconds, std::function<void()> then = {});
void NtfRunfadeOut(Node& node, double delay, double seconds, std::function<void()> then = {});
/// For ever: seen for so long, out, and in again.
void NtfRunfadeOutIn(Node& node, double delay, double out, double in);

/// What is no button but feels like one shrinks under the finger: `card.on_touch([&](const Touch& touch) {
/// RunBTNClickAnima(card, touch); })`. `scale` is its size at rest.
void RunBTNClickAnima(Node& node, const Touch& touch, float scale = 1);
