#include "protocol/catalogue.h"

#include "net/heartbeat.h"
#include "protocol/arena.h"
#include "protocol/artifact.h"
#include "protocol/bag.h"
#include "protocol/battle.h"
#include "protocol/bond.h"
#include "protocol/building.h"
#include "protocol/celebration.h"
#include "protocol/champion.h"
#include "protocol/champion_team.h"
#include "protocol/chat.h"
#include "protocol/daily_battles.h"
#include "protocol/dynamic_gift.h"
#include "protocol/festival.h"
#include "protocol/formation.h"
#include "protocol/friends.h"
#include "protocol/gained_items.h"
#include "protocol/gem.h"
#include "protocol/gift.h"
#include "protocol/goddess.h"
#include "protocol/good_gift.h"
#include "protocol/guild.h"
#include "protocol/guild_chest.h"
#include "protocol/guild_life.h"
#include "protocol/hero.h"
#include "protocol/hero_change.h"
#include "protocol/idle_reward.h"
#include "protocol/investment.h"
#include "protocol/journey.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/mall.h"
#include "protocol/maze.h"
#include "protocol/mine.h"
#include "protocol/mini_game.h"
#include "protocol/opening_chest.h"
#include "protocol/opening_week.h"
#include "protocol/pass_card.h"
#include "protocol/patrol.h"
#include "protocol/player_info.h"
#include "protocol/point.h"
#include "protocol/ranking.h"
#include "protocol/recharge.h"
#include "protocol/red_dot.h"
#include "protocol/relic_run.h"
#include "protocol/relic_run_event.h"
#include "protocol/rune.h"
#include "protocol/score_arena.h"
#include "protocol/server_opening.h"
#include "protocol/server_setting.h"
#include "protocol/shop.h"
#include "protocol/small_activities.h"
#include "protocol/star_plan.h"
#include "protocol/statue.h"
#include "protocol/tarot.h"
#include "protocol/task.h"
#include "protocol/tavern.h"
#include "protocol/temple.h"
#include "protocol/territory.h"
#include "protocol/territory_city.h"
#include "protocol/territory_site.h"
#include "protocol/territory_tax.h"
#include "protocol/tower.h"
#include "protocol/tower_defence.h"
#include "protocol/training.h"
#include "protocol/treasure_hunt.h"
#include "protocol/turntable.h"
#include "protocol/week_card.h"
#include "protocol/welfare.h"

void add_all_messages(MessageCatalogue& all) {
    add_arena_messages(all);
    add_artifact_messages(all);
    add_bag_messages(all);
    add_battle_messages(all);
    add_bond_messages(all);
    add_building_messages(all);
    add_celebration_messages(all);
    add_champion_messages(all);
    add_champion_team_messages(all);
    add_chat_messages(all);
    add_daily_battles_messages(all);
    add_dynamic_gift_messages(all);
    add_festival_messages(all);
    add_formation_messages(all);
    add_friends_messages(all);
    add_gained_item_messages(all);
    add_gem_messages(all);
    add_gift_messages(all);
    add_goddess_messages(all);
    add_good_gift_messages(all);
    add_guild_chest_messages(all);
    add_guild_life_messages(all);
    add_guild_messages(all);
    add_heart_messages(all);
    add_hero_change_messages(all);
    add_hero_messages(all);
    add_idle_reward_messages(all);
    add_investment_messages(all);
    add_journey_messages(all);
    add_login_messages(all);
    add_mail_messages(all);
    add_mall_messages(all);
    add_maze_messages(all);
    add_mine_messages(all);
    add_mini_game_messages(all);
    add_opening_chest_messages(all);
    add_opening_week_messages(all);
    add_pass_card_messages(all);
    add_patrol_messages(all);
    add_player_info_messages(all);
    add_point_messages(all);
    add_ranking_messages(all);
    add_recharge_messages(all);
    add_red_dot_messages(all);
    add_relic_run_event_messages(all);
    add_relic_run_messages(all);
    add_rune_messages(all);
    add_score_arena_messages(all);
    add_server_opening_messages(all);
    add_server_setting_messages(all);
    add_shop_messages(all);
    add_small_activities_messages(all);
    add_star_plan_messages(all);
    add_statue_messages(all);
    add_tarot_messages(all);
    add_task_messages(all);
    add_tavern_messages(all);
    add_temple_messages(all);
    add_territory_city_messages(all);
    add_territory_messages(all);
    add_territory_site_messages(all);
    add_territory_tax_messages(all);
    add_tower_defence_messages(all);
    add_tower_messages(all);
    add_training_messages(all);
    add_treasure_hunt_messages(all);
    add_turntable_messages(all);
    add_week_card_messages(all);
    add_welfare_messages(all);
}
