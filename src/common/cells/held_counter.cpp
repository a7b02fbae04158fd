#include "common/cells/held_counter.h"

#include "app/bubble.h"
#include "common/kit/names.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "player/bag_update.h"
#include "tables/player_facts.h"

void follow_held_item(Widget& counter, int32_t item, NumberStyle style) {
    auto* icon = getWidgetByName<Image>(&counter, "icon_count");
    auto* count = getWidgetByName<Label>(&counter, "txt_count");
    if (!icon || !count) return;
    const Size place = icon->size();
    icon->set_picture(getItemIconByCfgID(item));
    icon->set_size(place);
    add_base_tip2(&counter, item);
    const auto show = [count, item, style] {
        count->set_text(get_num_show(static_cast<double>(player_facts().get_my_unique_item(item)), style));
    };
    counter.listen(BAG_UPDATE, show);
    show();
}
