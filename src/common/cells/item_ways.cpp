#include "common/cells/item_ways.h"

#include <algorithm>

#include "app/in_battle.h"
#include "base/text.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/jumps.h"
#include "common/hub/unlock_tip.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "tables/bag/ids.h"
#include "tables/item_way.h"
#include "tables/player_facts.h"
#include "tables/system.h"

namespace {

constexpr size_t kMostWays = 3;    // that a tip names
constexpr float kForFingers = 38;  // the words that lead on, each in a line of its own

/// What the player can do there, now.
bool is_offered(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    if (row && row->mOpenCdt == RULE_ID_PERIOD) return is_in_its_time(system);
    return get_modoule_ShowSt(system) && is_open_and_not_closed(system);
}

/// A box that he has is the nearest of all: he only has to open it.
bool has_box(const ItemWay& way) { return way.mBoxID > 0 && player_facts().get_my_unique_item(way.mBoxID) > 0; }

std::vector<const ItemWay*> nearest_ways(int32_t thing) {
    std::vector<const ItemWay*> ways = get_item_ways(thing);
    const int32_t stage = player_facts().module_facts().stage;
    std::erase_if(ways, [&](const ItemWay* way) { return way->mLastStage > 0 && way->mLastStage <= stage; });
    std::ranges::stable_partition(ways, [](const ItemWay* way) { return is_offered(way->mSystemID); });
    std::ranges::stable_partition(ways, [](const ItemWay* way) { return has_box(*way); });
    ways.resize(std::min(ways.size(), kMostWays));
    return ways;
}

void follow(const ItemWay& way) {
    const bool in_bag = has_box(way);
    const int32_t system = in_bag ? SID_ITEM_BAG : way.mSystemID;
    if (!is_offered(system)) return show_module_unopen_tip(system);
    // Nobody sees a tab below other windows.
    if (get_tab_of_module(get_system_cfg(system)->mRoot1) > 0) close_windows_over_hall();
    get_main_ctrl().onGoToMoudle(system, in_bag ? way.mBoxID : 0);
}

}  // namespace

void add_item_ways(RichText& words, int32_t thing, std::function<void()> leave) {
    const std::vector<const ItemWay*> ways = nearest_ways(thing);
    if (ways.empty()) return;
    const bool leads = !is_battle_run();
    for (const ItemWay* way : ways) {
        if (words.lines() > 0) words.push(RichBreak{});
        words.push(RichWords{way == ways.front() ? "来自：" : "　　　", theme_text("body")});
        TextStyle style = theme_text(is_offered(way->mSystemID) || has_box(*way) ? "good" : "note");
        style.size = kForFingers;
        words.push(RichWords{way->mWayName, std::move(style), leads ? std::to_string(way->mWayID) : "", leads});
    }
    if (!leads) return;
    words.on_link([leave = std::move(leave)](const std::string& link) {
        const ItemWay* way = table_of<ItemWay>().find(static_cast<int32_t>(to_integer(link).value_or(0)));
        if (leave) leave();
        if (way) follow(*way);
    });
}
