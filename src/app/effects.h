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
/// Among the node's actions, so `stop_actions` drops it; `after` of a node would outlast that.
void NtfAttachDelayCb(Node& node, double delay, std::function<void()> then);

/// The node and all below it are seen so much, 0 to 255, whatever each of them had before. Fades go on from there.
Node& set_Opacity_Ex(Node& node, int opacity = 255);
inline void set_children_opacity(Node& node, int opacity = 255) { set_Opacity_Ex(node, opacity); }

/// What the player can't have yet has no colours; that holds for all below the node too.
inline void set_sprite_gray(Node& node) { node.set_grey(true); }
inline void set_sprite_normal(Node& node) { node.set_grey(false); }

/// What is no button but feels like one shrinks under the finger: `card.on_touch([&](const Touch& touch) {
/// RunBTNClickAnima(card, touch); })`. `scale` is its size at rest.
void RunBTNClickAnima(Node& node, const Touch& touch, float scale = 1);
