#pragma once

#include <array>

#include "app/view.h"

class List;

/// The territory's side panel, which unfolds below the top bar: the little games, the springs that strengthen the
/// player, or the five dragons. One of them at most; beside it, fingers reach the map.
class LordAffairNode : public BaseNode {
public:
    enum Panel { Travel, Buff, Dragon };

    LordAffairNode();

    void toggle(Panel panel);
    void hideSubLayer();
    Node* getTagartNode() const;  // the open panel, or none

private:
    void list_games();
    void list_buffs();
    void list_dragons();
    void fit(Panel panel);  // as high as its rows need
    void find_in_map(int32_t territory);

    std::array<Node*, 3> panels_{};
    std::array<List*, 3> lists_{};
    Node* no_buff_ = nullptr;
};
