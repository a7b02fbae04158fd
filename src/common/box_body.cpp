#include "common/box_body.h"

#include <algorithm>

#include "common/item_cell.h"
#include "common/reward_cell.h"
#include "engine/layout.h"
#include "engine/list.h"

namespace {

constexpr float kMostThings = 520;  // more of them scroll

struct ThingsPart {
    static constexpr auto kTemplate = "things";
    Widget* ground;
    List* list;
    void bind(Binder& b) { b("list", list).self(ground); }

    void show(const std::vector<Reward>& things) {
        std::vector<Owned<Cell>> cells;
        for (const Reward& thing : things) cells.push_back(create_reward_cell(thing));
        const bool heroes = std::ranges::any_of(things, [](const Reward& thing) { return thing.what.index() == 1; });
        auto grid = make_cell_grid(std::move(cells), {124, heroes ? 154.f : 124.f});
        const float height = std::min(grid->size().h, kMostThings), around = ground->size().h - list->size().h;
        ground->set_size({ground->size().w, height + around});
        list->set_size({list->size().w, height});
        list->set_scrolling(grid->size().h > height);
        list->set_clipping(grid->size().h > height);
        auto row = make_node<Node>();
        row->set_size({list->size().w, grid->size().h});
        grid->set_position({(row->size().w - grid->size().w) / 2, 0});
        row->add(std::move(grid));
        list->push(std::move(row));
    }
};

/// One part below the other, in the middle; the place becomes as high as they are.
void stack(Node& place, std::vector<Owned<Node>> parts, float gap = 26) {
    float height = -gap;
    for (const auto& part : parts) height += part->size().h + gap;
    place.set_size({place.size().w, std::max(0.f, height)});
    for (float top = height; auto& part : parts) {
        part->set_anchor({0.5f, 1});
        part->set_position({place.size().w / 2, top});
        top -= part->size().h + gap;
        place.add(std::move(part));
    }
}

template <class... Parts>
void stack_all(Node& place, Parts... parts) {
    std::vector<Owned<Node>> all;
    (all.push_back(std::move(parts)), ...);
    stack(place, std::move(all));
}

struct Filler {
    Node& place;
    int64_t& count;

    void operator()(std::monostate) const {}
    void operator()(const BoxThings& body) const {
        auto things = make_row<ThingsPart>(place);
        things->row.show(body.things);
        stack_all(place, std::move(things));
    }
    void operator()(const BoxOwned&) const {}
    void operator()(const BoxSkills&) const {}
    void operator()(const BoxLevels&) const {}
    void operator()(const BoxPurchase&) const {}
};

}  // namespace

void fill_box_body(Node& place, const BoxBody& body, int64_t& count) { std::visit(Filler{place, count}, body); }
