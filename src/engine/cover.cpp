#include "engine/cover.h"

#include <algorithm>
#include <ranges>
#include <typeinfo>

#include "engine/board.h"
#include "engine/panel.h"
#include "engine/texture.h"

namespace {

class Search {
public:
    Search(Size frame, WayToCover& way, std::vector<BoardAhead>& boards, std::vector<ReplacedBoard>& replaced)
        : frame_(frame), way_(way), boards_(boards), replaced_(replaced) {}

    /// Builds the way from its end. Whatever clips may show only a part of the picture, and has most of all nodes.
    bool seek(const Node& node, const Affine& outer) {
        constexpr float kSmall = 200;  // most nodes are, and have none in them
        if (node.size().w < kSmall && node.children().empty()) return false;
        constexpr Vec2 kFarAway{-1e6f, -1e6f};
        if (!node.visible() || node.opacity() < 1 || !node.shows(kFarAway)) return false;
        const Affine space = outer * node.transform();
        const bool inside = std::ranges::any_of(node.children() | std::views::reverse,
                                                [&](const Owned<Node>& child) { return seek(*child, space); });
        if (!inside && typeid(node) == typeid(Board)) add_board(static_cast<const Board&>(node), space);
        if (!inside && !covers(node, space)) return false;
        way_.push_back(&node);
        return true;
    }

private:
    void add_board(const Board& board, const Affine& space) {
        if (!board.picture() || board.color().a < 255 || space.b != 0 || space.c != 0) return;
        constexpr float kRound = 1 / 3.f;  // of its edges: there a round corner has come to an end
        const Insets& edges = board.picture().insets;
        const Vec2 one = space({edges.left * kRound, edges.bottom * kRound});
        const Vec2 other = space({board.size().w - edges.right * kRound, board.size().h - edges.top * kRound});
        const Rect hides{one.x, one.y, other.x - one.x, other.y - one.y};
        constexpr float kTitle = 100;
        const auto above = std::ranges::find_if(
            boards_, [&](const BoardAhead& ahead) { return replaces(ahead.hides, hides, kTitle * space.a); });
        if (above != boards_.end()) {
            replaced_.push_back({&board, above->board});
        } else {
            boards_.push_back({&board, hides});
        }
    }

    static bool replaces(const Rect& above, const Rect& below, float gap) {
        return above.x - below.x < gap && below.x + below.w - above.x - above.w < gap && above.y - below.y < gap &&
               below.y + below.h - above.y - above.h < gap;
    }

    bool covers(const Node& node, const Affine& space) const {
        if (node.color().a < 255 || space.b != 0 || space.c != 0) return false;
        constexpr float kSliver = 0.1f;  // of a pixel: rounding, not a gap
        const Vec2 one = space({0, 0}), other = space({node.size().w, node.size().h});
        return std::min(one.x, other.x) < kSliver && std::min(one.y, other.y) < kSliver &&
               std::max(one.x, other.x) > frame_.w - kSliver && std::max(one.y, other.y) > frame_.h - kSliver &&
               lets_nothing_through(node);
    }

    /// Kinds derived from these may draw something else.
    static bool lets_nothing_through(const Node& node) {
        if (typeid(node) == typeid(Panel)) return node.color() != Color{};  // else it isn't filled
        if (typeid(node) != typeid(Image)) return false;
        const auto& texture = static_cast<const Image&>(node).picture().texture;
        return texture && texture->opaque();
    }

    Size frame_;
    WayToCover& way_;
    std::vector<BoardAhead>& boards_;
    std::vector<ReplacedBoard>& replaced_;
};

}  // namespace

void find_cover(const Node& root, WayToCover& way, std::vector<BoardAhead>& boards,
                std::vector<ReplacedBoard>& replaced) {
    way.clear();
    boards.clear();
    replaced.clear();
    Search(root.size(), way, boards, replaced).seek(root, {});
    std::ranges::reverse(way);
}
