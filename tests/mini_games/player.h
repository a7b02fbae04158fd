#pragma once

#include <cmath>
#include <vector>

#include "app/screen.h"
#include "engine/node.h"
#include "tests/hands/need.h"

/// Plays the little games by what the screen shows, for tests and for the tour.
namespace game_player {

inline Vec2 middle(const Node& node) { return node.to_world({node.size().w / 2, node.size().h / 2}); }

inline void drag_to(std::string_view what, Vec2 world) {
    hands::drag(what, (world - middle(hands::need(what))) * (1 / screen().scale));
}

inline Node* highest_falling() {
    for (const auto& node : hands::need("Image_bg").children()) {
        if ((node->name() == "bomb" || node->name() == "CardNode") && node->position().y > 1000) return node.get();
    }
    return nullptr;
}

/// Puts the tub under the next thing that falls, or far from it, and waits until that has passed.
inline bool meet_next(bool catch_cards, bool catch_bombs) {
    Weak<> next;
    if (!hands::wait_until([&] { return bool(next = highest_falling()); }, 3.2)) {
        return false;
    }
    const float x = next->position().x;
    const float to = (next->name() == "bomb" ? catch_bombs : catch_cards) ? x : x < 540 ? 900 : 180;
    const Node& tub = hands::need("Image_beforeTub");
    drag_to("Image_beforeTub", tub.parent()->to_world({to, tub.position().y}));
    return hands::wait_until([&] { return !next || next->name() == "caught" || next->position().y < 300; }, 4);
}

inline std::vector<const Node*> dealt(const std::string& panel, size_t count) {
    std::vector<const Node*> cards;
    for (const auto& card : hands::need(panel + "/deal").children()) cards.push_back(card.get());
    if (cards.size() < count) hands::lack(panel + "/deal/#" + std::to_string(count));
    return cards;
}

/// Lays the frame on the first block that shows the targets, or on the first that doesn't.
inline void lay_frame(bool on_targets) {
    const auto targets = dealt("Panel_showFrame", 4), board = dealt("Panel_frame", 30);
    for (size_t first = 0; first < 24; ++first) {
        bool same = true;
        for (size_t i = 0; i < 4; ++i) same &= board[first + i / 2 * 5 + i % 2]->extra_tag() == targets[i]->extra_tag();
        if (first % 5 == 4 || same != on_targets) continue;
        return drag_to("Image_select", (middle(*board[first]) + middle(*board[first + 6])) * 0.5f);
    }
}

/// The cards of the find game that show the target, or the others. They can be followed through the shuffle.
inline std::vector<Node*> find_cards(bool target) {
    const int wanted = hands::need("Panel_show/card").extra_tag();
    std::vector<Node*> cards;
    for (const auto& card : hands::need("Panel_59").children()) {
        if ((card->child("card")->extra_tag() == wanted) == target) cards.push_back(card.get());
    }
    return cards;
}

}  // namespace game_player
