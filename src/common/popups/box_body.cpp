#include "common/popups/box_body.h"

#include <algorithm>

#include "base/game_text.h"
#include "common/cells/arrange.h"
#include "common/cells/tip_parts.h"
#include "engine/list.h"
#include "player/as_thing.h"
#include "player/bag_update.h"
#include "tables/player_facts.h"

namespace {

constexpr float kWidth = 700, kMostThings = 570;  // more things scroll

Owned<Node> on_ground(Owned<Node> content) {
    auto ground = make_node<Image>("common/JT_ditu03.png");
    ground->set_size({kWidth + 24, content->size().h + 40});
    content->set_anchor({0.5f, 0.5f});
    content->set_position({ground->size().w / 2, ground->size().h / 2});
    ground->add(std::move(content));
    return ground;
}

Owned<Node> make_costs(const std::vector<ItemCount>& costs) {
    std::vector<Owned<Node>> parts;
    for (const ItemCount& cost : costs) {
        auto part = cloneShowItem<TipItemNum>();
        part->row.updateView(as_thing(cost));
        parts.push_back(std::move(part));
    }
    return line_up(Way::Across, std::move(parts), 30);
}

Owned<Node> make(std::monostate) { return nullptr; }

Owned<Node> make(const BoxThings& body) {
    if (body.things.empty()) return nullptr;
    std::vector<Owned<Cell>> cells;
    for (const Reward& thing : body.things) cells.push_back(create_thing_cell(thing.what));
    const bool heroes = std::ranges::any_of(body.things, [](const Reward& thing) { return thing.what.index() == 1; });
    auto grid = make_cell_grid(std::move(cells), {124, heroes ? 154.f : 124.f});
    if (grid->size().h <= kMostThings) return on_ground(std::move(grid));

    auto list = make_node<List>();
    list->set_size({grid->size().w, kMostThings});
    list->push(std::move(grid));
    return on_ground(std::move(list));
}

Owned<Node> make(const BoxOwned& body) {
    auto part = cloneShowItem<TipItemNum>();
    part->row.updateView(body.thing, get_game_text(2170, "当前拥有"));
    if (body.thing.mCount) return part;
    const auto count = [row = &part->row, item = body.thing.mCfgID] {
        row->setNumTxt(player_facts().get_my_unique_item(item));
    };
    count();
    part->listen(BAG_UPDATE, count);
    return part;
}

Owned<Node> make(const BoxSkills& body) {
    std::vector<Owned<Node>> icons;
    const bool new_one = body.skills.size() == 1;
    for (const QvPanelSkl& skill : body.skills) {
        if (!icons.empty()) icons.push_back(make_node<Image>("common/jiantou02.png"));
        auto icon = make_node<SkillIcon>();
        icon->updateView(new_one ? SKI_SHOW3 : icons.empty() ? SKI_SHOW5 : SKI_SHOW4, skill);
        icons.push_back(std::move(icon));
    }
    return line_up(Way::Down, 40, line_up(Way::Across, std::move(icons), 50), make_costs(body.costs));
}

Owned<Node> make(const BoxLevels& body) {
    auto levels = cloneShowItem<TipSkipLevel>();
    levels->row.updateView(body.from, body.to);
    return line_up(Way::Down, 40, std::move(levels), make_costs(body.costs));
}

/// One can't choose less than one, nor more than is allowed; the buttons show where the end is.
Owned<Node> make(const BoxPurchase& body, int64_t& count) {
    const auto allowed = [limit = body.allowed](int64_t wanted) { return wanted >= 1 && (!limit || limit(wanted)); };
    auto price = cloneShowItem<TipItemNum>();
    auto choice = cloneShowItem<TipItemChoice>();
    const auto show = [&count, allowed, total = &price->row, chosen = &choice->row, of_one = body.price] {
        total->setNumTxt(of_one.mCount * count);
        chosen->sub->set_dimmed(!allowed(count - 1));
        chosen->add->set_dimmed(!allowed(count + 1));
    };
    price->row.updateView(as_thing(body.price), get_game_text(2177, "购买总价"));
    choice->row.updateView(
        body.goods,
        [&count, allowed, show](int step) {
            if (!allowed(count + step)) return false;
            count += step;
            show();
            return true;
        },
        count);
    show();
    return line_up(Way::Down, 30, std::move(choice), std::move(price));
}

}  // namespace

Owned<Node> make_box_body(const BoxBody& body, int64_t& count) {
    const auto make_one = [&count](const auto& one) {
        if constexpr (std::is_same_v<decltype(one), const BoxPurchase&>)
            return make(one, count);
        else
            return make(one);
    };
    return std::visit(make_one, body);
}
