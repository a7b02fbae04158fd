#include "standin/guild/guild.h"

#include "guild/windows.h"
#include "tables/guild/ids.h"
#include "tools/tours/tour.h"

namespace {

void open_guild_house(const char* house) {
    open_system(SID_UNION);
    tap(house);
    pass(0.4);
}

void open_management(const char* entry) {
    open_system(SID_UNION);
    tap("btn_manage");
    tap(entry);
}

void see_hall_page() {
    open_guild_house("btn_info");
    take_picture("guild_members");
    tap("members/rows/#3/btn_opt");
    take_picture("guild_member_menu");
    tap("tabs/@记录");
}

void see_lairs() {
    open_guild_house("btn_dungeon");
    take_picture("guild_dungeon");
    tap("btn_lair");
    take_picture("guild_lair");
    tap("btn_next");
}

void see_hunt_ranks() {
    open_system(SID_UNION_11103);
    take_picture("guild_hunt");
    tap("btn_rank");
    pass(0.3);
    take_picture("guild_hunt_ranks");
    tap("tabs/@排行奖励");
}

void see_donations() {
    open_system(SID_UNION);
    createUnionGXView();
    pass(0.6);
    take_picture("guild_donations");
    tap("btn_submit");
    tap("btn_plus");
    take_picture("guild_donate");
    go_back();
    tap("btn_record");
}

void open_guild_list() {
    expel_player(stand_in());
    pass(0.3);
    open_system(SID_UNION);
}

void see_founding() {
    open_guild_list();
    take_picture("guild_list");
    tap("btn_create");
    take_picture("guild_create");
    tap("btn_icon");
    tap("cloths/btn_next");
}

const bool guild_visits[] = {
    tour.visit("guild_home", [] { open_system(SID_UNION); }),
    tour.visit("guild_menu", [] { open_system(SID_UNION), tap("btn_manage"); }),
    tour.visit("guild_rule", [] { open_management("btn_setcheck"); }),
    tour.visit("guild_applications", [] { open_management("btn_approve"); }),
    tour.visit("guild_settings", [] { open_management("btn_setinfo"); }),
    tour.visit("guild_log", see_hall_page),
    tour.visit("guild_ranking", [] { open_guild_house("btn_list"); }),
    tour.visit("guild_rewards",
               [] {
                   open_guild_house("btn_box");
                   tap("list/#2/Button_get");
                   close_rewards();
               }),
    tour.visit("guild_elite_lair", see_lairs),
    tour.visit("guild_hunt_rank_rewards", see_hunt_ranks),
    tour.visit("guild_hunt_tiers", [] { open_system(SID_UNION_11103), tap("btn_award"); }),
    tour.visit("guild_hunt_report", [] { open_system(SID_UNION_11103), tap("btn_report"); }),
    tour.visit("guild_donors", see_donations),
    // From here on the player has no guild.
    tour.visit("guild_banner", see_founding),
    tour.visit("guild_preview", [] { open_guild_list(), tap("rows/#0"); }),
};

}  // namespace
