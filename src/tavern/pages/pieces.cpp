#include "tavern/pages/pieces.h"

#include "app/bubble.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/kit/kit_parts.h"
#include "common/kit/names.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tavern/state.h"

void DrawButton::show(const DrawPrice& shown) {
    name->set_text(shown.free ? get_game_text(2138, "免费招募") : get_game_text(2139, "招募"));
    show_price(shown);
}

void DrawButton::show_price(const DrawPrice& shown) {
    icon->parent()->set_visible(!shown.free);
    icon->set_picture(getItemIconByCfgID(shown.cost.mCfgID));
    price->set_text(std::to_string(shown.cost.mCount));
    show_enough(*price, shown.can_pay);
    discount->set_visible(shown.discounted);
}

void HeldItem::show(int32_t item) {
    slot->set_visible(item != 0);
    if (item == 0) return;
    icon->set_picture(getItemIconByCfgID(item));
    add_base_tip2(icon, item);
    count->set_text(
        get_num_show_by_type(static_cast<double>(get_battle_bag().get_my_unique_item(item)), NUM_SHOW_TYPE5));
}

void WishSlot::show(int32_t unit) {
    if (unit <= 0) return hero->clear();
    hero->updateView({.mCfgID = unit, .mColor = kWishedGrade, .mHideLv = true});
    hero->addOpacityAni();
}

void RaceBalls::bind(Binder& b) {
    for (size_t i = 0; i < balls.size(); ++i) b("item_" + std::to_string(i + 1), balls[i]);
    b("mark", mark);
}

void RaceBalls::start(const std::function<void(int32_t race)>& on_touch) {
    for (size_t i = 0; i < balls.size(); ++i) {
        const auto race = static_cast<int32_t>(i + 1);
        balls[i]->on_click([on_touch, race] { on_touch(race); });
        if (auto* orb = dynamic_cast<Skeleton*>(balls[i]->find("orb"))) orb->setAnimation(0, QIU_ANIM[i], true);
        if (auto* name = dynamic_cast<Label*>(balls[i]->find("race"))) name->set_text(get_race_name_with_id(race));
    }
}

void RaceBalls::choose(int32_t race) {
    Widget& ball = *balls.at(static_cast<size_t>(race - 1));
    ball.add(mark->detach(), -1);
    mark->set_position({ball.size().w / 2, ball.size().h / 2});
    mark->set_visible(true);
}

void on_purse_change(Node& node, const std::function<void()>& look_again) {
    node.listen(PUB_UPDATE, look_again);
    node.listen(BAG_UPDATE, look_again);
}

Skeleton& play_once_on(Node& node, const std::string& name, const std::string& animation, const std::string& cue,
                       std::function<void()> at_cue) {
    Skeleton& played = node.add(make_skeleton("atlres/uiskle/" + name), 2);
    played.set_position({node.size().w / 2, node.size().h / 2});
    played.on_cue([cue, at_cue = std::move(at_cue)](const std::string& told) {
        if (told == cue && at_cue) at_cue();
    });
    played.setAnimation(0, animation, false);
    played.remove_at_end();
    return played;
}
