#pragma once

#include <functional>

#include "activity/hunt/state.h"
#include "base/cells.h"
#include "engine/node.h"

class Image;
class Skeleton;

/// The 36 covers of the treasure hunt, with all that moves on them. It fills a square widget of the window.
class HuntBoard {
public:
    struct Touches {
        std::function<void(size_t cell)> cover;
        std::function<void()> gate;
    };
    HuntBoard(Node& board, Touches touches);

    /// Before a layer is in play, the chosen treasures and a coin on every other cell.
    void show(const HuntLayer& layer, const std::vector<ItemCount>& treasures);
    void show_gates(const HuntLayer& layer);

    void play_start(std::function<void()> done);  // the covers close and dance
    void press(size_t cell, std::function<void()> done);
    void shake(size_t cell, std::function<void()> done);
    /// The cover bursts, and what lay below flies into the bag.
    void reveal(size_t cell, ItemCount found, bool coins, std::function<void()> done = {});

private:
    struct Place {
        Image* cover = nullptr;
        Weak<> preview, gate;
    };
    Vec2 centre(Vec2 column_and_row) const;
    Vec2 centre(size_t cell) const;
    Size cell_size() const;
    template <class T>
    T& put(Owned<T> node, size_t cell, int z);

    void make_covers();
    void renew_covers();
    Owned<Node> make_preview(size_t cell, const std::vector<ItemCount>& treasures) const;
    void close_cover(size_t cell);
    void raise_multiplier(size_t cell, int64_t count);

    Node& board_;
    Touches touches_;
    std::array<Place, kHuntCells> places_;
    Skeleton* burst_ = nullptr;
};
