#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/widget.h"
#include "tavern/config.h"

class Image;

/// The open draws as cards in a ring, which the player turns by a swipe or by a touch on a neighbour.
class DrawRing : public Widget {
public:
    DrawRing();

    /// Keeps its chosen draw where that is still among them.
    void show(std::vector<const PubCommonProp*> draws, int32_t wanted_system);
    const PubCommonProp* chosen() const { return draws_.empty() ? nullptr : draws_[sub_tag]; }
    std::function<void()> on_turn;

private:
    Image& card_of(size_t draw) const;
    float offset_of(size_t draw) const;
    float shown_part(size_t draw) const;
    void dress(size_t draw);
    void touched_card(const Image& card, const Touch& touch);
    void turn(int way);  // 1: to the right

    std::array<Image*, kPubCommonProps.size()> cards_{};
    std::vector<const PubCommonProp*> draws_;
    size_t sub_tag = 0;
    bool turning_ = false;
};
