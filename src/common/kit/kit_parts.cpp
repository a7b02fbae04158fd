#include "common/kit/kit_parts.h"

#include "base/numbers.h"
#include "engine/theme.h"
#include "player/bag_update.h"
#include "tables/can_afford.h"
#include "tables/item_face.h"

namespace {

std::string short_number(int64_t count, NumShowType kind) {
    return get_num_show_by_type(static_cast<double>(count), kind);
}

const Button* button_around(const Node& part) {
    const Node* around = part.parent();
    while (around && !dynamic_cast<const Button*>(around)) around = around->parent();
    return static_cast<const Button*>(around);
}

void show_icon(Image& icon, int32_t thing) {
    const auto face = get_item_face(thing);
    icon.set_visible(face.has_value());
    if (face) icon.set_picture(face->icon);
}

}  // namespace

void show_enough(Label& number, bool enough) {
    const Button* button = button_around(number);  // a grey one says by itself that something is missing
    const bool plain = enough || (button && button->grey());
    const TextStyle& look = theme_text(plain ? "number" : button ? "bad_on_button" : "bad");
    number.set_color(look.color);
    if (look.outline > 0) number.set_outline(look.outline, look.outline_color);
}

void PriceButton::show(const ItemCount& cost) {
    show_icon(*icon, cost.mCount > 0 ? cost.mCfgID : 0);
    price->set_text(cost.mCount > 0 ? short_number(cost.mCount, NUM_SHOW_TYPE5) : "免费");
    const auto look = [number = price, cost] { show_enough(*number, can_afford(cost)); };
    price->listen(BAG_UPDATE, look);
    look();
}

void HaveNeed::show(const ItemCount& needed) {
    show_icon(*icon, needed.mCfgID);
    auto look = [part = *this, needed]() mutable {
        part.show(player_facts().get_my_unique_item(needed.mCfgID), needed.mCount);
    };
    have->listen(BAG_UPDATE, look);
    look();
}

void HaveNeed::show(int64_t have_count, int64_t needed_count) {
    have->set_text(short_number(have_count, NUM_SHOW_TYPE4));
    need->set_text("/" + short_number(needed_count, NUM_SHOW_TYPE4));
    show_enough(*have, have_count >= needed_count);
}
