#include "gifts/gifts.h"

#include "common/hub/game_world.h"
#include "gifts/daily_deals.h"
#include "gifts/gift_pages.h"
#include "gifts/menu_news.h"
#include "gifts/month_cards.h"
#include "gifts/pass_card.h"
#include "gifts/shop_tab.h"

void add_gifts() {
    add_tab_scene("guildBTN", [] { return make_node<ScnMall>(); });
    hear_in_world(hear_menu_news);
    hear_in_world(hear_daily_deals);
    on_game_world(hear_gift_pages);
    on_game_world(hear_month_cards);
    on_game_world(hear_pass_card);
}
