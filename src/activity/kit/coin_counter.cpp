#include "activity/kit/coin_counter.h"

#include "app/bubble.h"
#include "base/numbers.h"
#include "common/kit/names.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/item.h"

void CoinCounter::show(int32_t item) const {
    const bool known = item != 0 && get_item_of(item);
    count->parent()->set_visible(known);
    if (!known) return;
    const Size room = icon->size();
    icon->set_picture(getItemIconByCfgID(item));
    icon->set_size(room);
    add_base_tip2(icon, item);
    const auto show_count = [label = count, item] {
        label->set_text(get_num_show(static_cast<double>(get_battle_bag().get_my_unique_item(item))));
    };
    show_count();
    count->listen(BAG_UPDATE, show_count);
}
