#include "arena/ladder/views.h"

#include "base/game_text.h"
#include "base/numbers.h"
#include "player/events.h"

namespace {

struct ViewsBehindDuels {
    std::vector<Weak<Node>> all;
    std::vector<Subscription> hidden;
};

}  // namespace

void hide_during_duels(Node& view) {
    auto& views = session().get<ViewsBehindDuels>().all;
    std::erase_if(views, [](const Weak<Node>& known) { return !known.get(); });
    views.emplace_back(&view);
}

void show_arena_views(bool shown) {
    events().raise(EVN_SHOW_LORD, shown);
    auto& [all, hidden] = session().get<ViewsBehindDuels>();
    hidden.clear();
    for (const Weak<Node>& view : all) {
        if (view && !shown) hidden.push_back(view->hide());
    }
}

void show_head(PlayerIconNode& icon, const HeadDT& head, int64_t player) {
    icon.updateView(head);
    icon.showLvInfo(false);
    icon.setUserUID(player);
    icon.setIsCanClick(player != 0);
}

std::string rank_or_none(int32_t rank) { return rank > 0 ? std::to_string(rank) : get_game_text(30001017, "未上榜"); }

std::string duel_power_text(int64_t power) {
    return get_num_show(static_cast<double>(power), {.comma = true, .digits = 5});
}
