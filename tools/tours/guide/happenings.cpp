#include "happenings.h"

#include <map>

#include "base/clock.h"
#include "stall.h"
#include "standin/arena/arena.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/social/social.h"
#include "standin/till.h"
#include "tables/item_kinds.h"
#include "tables/player_tables.h"
#include "tables/purchase/chart.h"
#include "tables/special_items.h"
#include "tests/hands/hands.h"

namespace {

constexpr double kLeap = 6, kMinute = 61;  // seconds
constexpr int32_t kWeek = 7 * 86'400;
constexpr int32_t kJustAfter = 3;  // the client lets the servers go first

/// But for what nobody can spend.
void change_bag(StandIn& servers, int64_t (*become)(int64_t held)) {
    for (const auto& [item, held] : std::map(servers.account.items)) {
        if (item != ITM_MY_EXP && item != ITEM_VIP_EXP)
            change_item(servers, item, static_cast<int32_t>(become(held) - held));
    }
}

/// Neighbours talk, give, apply, hunt and attack. Some windows ask again every minute that they are looked at.
void pass_half_an_hour(StandIn& servers) {
    constexpr int32_t kLetter = 1;
    servers.account.of<NormalArena>().attacks_due = 1;
    fight_attacks_due(servers);  // else each window would have it at another time
    send_mail(servers, kLetter);
    rest(1'800, kLeap);
    hands::pass(kMinute);
}

/// The client's clock sleeps as long, and the line holds, since the servers speak first. What nobody looks at is asked
/// anew within a minute.
void pass_night(StandIn& servers, int32_t seconds) {
    game_clock().step(seconds);
    pass_time(servers, 0);
    hands::pass(kMinute);
}

/// What is spent meanwhile, the client isn't told.
void lose_line(StandIn& servers) {
    servers.trouble.gone = true;
    hands::pass(1);
    change_bag(servers, [](int64_t held) { return held / 2; });
    servers.trouble.gone = false;
}

void grow_rich(StandIn& servers) {
    change_bag(servers, [](int64_t held) { return held + 7; });
    change_item(servers, ITM_MY_EXP, get_userLV_cfg(servers.account.level)->mPlayerEXP);
}

void buy_everything(StandIn& servers) {
    for (const MallCsvChart& product : table_of<MallCsvChart>().rows()) pay_for(servers, {.product = product.mID});
}

const Happening kHappenings[] = {
    {"half an hour later", pass_half_an_hour},
    {"on the next day", [](StandIn& servers) { pass_night(servers, daily_reset_in() + kJustAfter); }},
    {"a week later", [](StandIn& servers) { pass_night(servers, daily_reset_in() + kWeek + kJustAfter); }},
    {"after a break", lose_line},
    {"when all is spent", [](StandIn& servers) { change_bag(servers, [](int64_t) { return int64_t{0}; }); }},
    {"a level higher, and richer", grow_rich},
    {"after purchases", buy_everything},
};

}  // namespace

std::span<const Happening> all_happenings() { return kHappenings; }
