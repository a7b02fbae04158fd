#include "territory/sites/kitchen.h"

#include <algorithm>

#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/item_tip.h"
#include "common/cells/reward_row.h"
#include "common/kit/kit_parts.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "engine/theme.h"
#include "mini_games/cards.h"
#include "protocol/territory_site.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/illu.h"
#include "tables/territory/ids.h"
#include "tables/territory/offers.h"

namespace {

std::string card_name(int32_t id) {
    const GameIlluCsv* card = get_illu_cfg(id);
    return card ? card->mIlluName : "";
}

struct Ingredient {
    static constexpr auto kTemplate = "item_need";
    Widget* cell;
    Image* icon;
    Label* count;
    void bind(Binder& b) { b.self(cell)("Image_food", icon)("Label_num", count); }
};

struct DishLayout {
    static constexpr auto kLayout = "territory/InnFoodInfo";
    Image* dish;
    Label *name, *words;
    Node *ingredients, *cost_box;
    RewardRow* rewards;
    HaveNeed cost;
    Button *refuse, *cook;
    void bind(Binder& b) {
        b("Panel_food/Image_food", dish)("Label_name", name)("Label_desc", words)("Panel_need", ingredients);
        b("Panel_reward", rewards)("Image_diamondBg", cost_box)("Image_diamondBg", cost);
        b("Button_refuse", refuse)("Button_cook", cook).row<Ingredient>();
    }
};

class InnFoodInfo : public QVBaseUI {
public:
    InnFoodInfo(const InnGuestStruct& guest, int32_t refusals, int32_t inn, std::function<void()> cook);

private:
    bool show_recipe(const JXInnMakeCsv& recipe);
    bool show_refusal(int32_t refusals);
    void take(const JxOpInnMsgAck& done);

    DishLayout ui_;
    RequestButton refuse_{{ui_.refuse}};
};

InnFoodInfo::InnFoodInfo(const InnGuestStruct& guest, int32_t refusals, int32_t inn, std::function<void()> cook)
    : ui_(load<DishLayout>()) {
    set_name("InnFoodInfo");
    if (const GameIlluCsv* dish = get_illu_cfg(guest.mDishes)) {
        ui_.dish->set_picture(dish->getFishRes());
        ui_.name->set_text(dish->mIlluName);
        ui_.words->set_text(dish->mIlluDesc);
    }
    const JXInnMakeCsv* recipe = get_cfg_inn_make_data(guest.mDishes);
    const bool can_cook = recipe && show_recipe(*recipe), can_refuse = show_refusal(refusals);
    ui_.cook->set_grey(!can_cook);
    ui_.refuse->set_grey(!can_refuse);
    ui_.cook->on_click([can_cook, cook = std::move(cook)] {
        if (can_cook) {
            cook();
        } else {
            show_tips_pop(46000005, "材料不足！");
        }
    });
    ui_.refuse->on_click([this, can_refuse, inn, table = guest.mTabelPos] {
        if (can_refuse) {
            refuse_.send(JxOpInnMsg{inn, INN_KICKOUT, InnKickOut{table}});
        } else {
            show_tips_pop(46000001, "道具不足");
        }
    });
    listen(LORD_Ref_Food, [this](const JxOpInnMsgAck& done) { take(done); });
    add_mask_touch();
    onActionScale();
}

/// Whether the player has all that goes into it.
bool InnFoodInfo::show_recipe(const JXInnMakeCsv& recipe) {
    bool complete = true;
    for (const ItemCount& needed : recipe.mUpSItem) {
        const Ingredient& shown = ui_.ingredients->add(make_row<Ingredient>(layout())).row;
        const int64_t held = get_card_count(needed.mCfgID);
        if (const GameIlluCsv* card = get_illu_cfg(needed.mCfgID)) shown.icon->set_picture(card->getFishRes());
        shown.count->set_text(format_text("%d/%d", {held, needed.mCount}));
        shown.cell->on_click([&shown, card = needed.mCfgID] { openItemBaseTip({card}, *shown.cell); });
        if (held >= needed.mCount) continue;
        shown.count->set_color(theme_text("bad").color);
        complete = false;
    }
    ui_.rewards->show(std::vector<ItemCount>(recipe.mPerfectRew.begin(), recipe.mPerfectRew.end()));
    return complete;
}

/// Whether the player can afford it.
bool InnFoodInfo::show_refusal(int32_t refusals) {
    const bool is_free = refusals < get_const_value(CONST_INN_5155);
    const ItemCount price = get_const_price(CONST_INN_5156);
    ui_.cost_box->set_visible(!is_free);
    ui_.cost.show(price);
    return is_free || can_afford(price);
}

/// Guests who come and go are none of the player's doing.
void InnFoodInfo::take(const JxOpInnMsgAck& done) {
    if (done.mOptType != INN_KICKOUT && done.mOptType != INN_DISHESEND) return;
    if (done.mRet != 0) return show_tips_pop(1209, "操作失败");
    if (done.mOptType == INN_KICKOUT) show_tips_pop(2259, "操作成功");
    onClose();
}

struct CookingLayout {
    static constexpr auto kLayout = "territory/InnCooking";
    Node *cook, *finish, *perfect, *ok, *needle, *pot;
    Progress* bar;
    Button *stop, *serve;
    Image* picture;
    Label *result, *words;
    void bind(Binder& b) {
        b("cook", cook)("pot", pot)("Slider_19", bar)("Image_perfect", perfect)("Image_ok", ok)("needle", needle);
        b("Button_finish", stop)("finish", finish)("Image_result", picture)("Label_result", result);
        b("Label_desc", words)("Button_go", serve);
    }
};

class InnCooking : public QVBaseUI {
public:
    InnCooking(const InnGuestStruct& guest, int32_t inn);
    void tick(double dt) override;

private:
    static constexpr int kServeWithin = 10;  // seconds
    static constexpr double kBreath = 2;     // before the pan is hot, to read what is asked for

    float needle_x() const { return ui_.bar->size().w * ui_.bar->percent() / 100; }
    DishState judge() const;
    void stop();
    void serve();

    const InnGuestStruct guest_;
    const int32_t inn_;
    CookingLayout ui_;
    std::optional<DishState> result_;
    double clock_ = -kBreath;  // since the bar began, then since it stopped
};

InnCooking::InnCooking(const InnGuestStruct& guest, int32_t inn)
    : guest_(guest), inn_(inn), ui_(load<CookingLayout>()) {
    set_name("InnCooking");
    // The moment of the touch counts, not that of letting go.
    ui_.stop->on_touch([this](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) stop();
    });
    ui_.serve->on_click([this] { serve(); });
    ui_.pot->run(repeat_forever(sequence({rotate_to(0.12, 4), rotate_to(0.12, -4)})));
    add_mask_touch(false);
}

void InnCooking::tick(double dt) {
    clock_ += dt;
    if (result_) {
        const int left = kServeWithin - static_cast<int>(clock_);
        return left > 0 ? ui_.serve->set_title(format_game_text(2260, "上菜(%ds)", {left})) : serve();
    }
    const double steps = std::floor(clock_ * get_const_value(CONST_INN_5158, 50));
    ui_.bar->set_percent(static_cast<float>(std::clamp(steps, 0.0, 100.0)));
    ui_.needle->set_position({needle_x(), ui_.needle->position().y});
    if (ui_.bar->percent() >= 100) stop();
}

DishState InnCooking::judge() const {
    const auto is_in = [x = needle_x()](const Node* zone) {
        const Rect box = zone->bounding_box();
        return x > box.x && x < box.x + box.w;
    };
    return is_in(ui_.perfect) ? DISH_PERFECT : is_in(ui_.ok) ? DISH_NORMAL : DISH_FAILED;
}

void InnCooking::stop() {
    if (result_ || clock_ < 0) return;
    result_ = judge();
    clock_ = 0;
    const auto show = [this](const char* picture, const std::string& result, const std::string& words) {
        ui_.picture->set_picture(format_text("land/common/inn/%s.png", {picture}));
        ui_.result->set_text(result);
        ui_.words->set_text(format_text(words, {card_name(guest_.mDishes)}));
    };
    if (result_ == DISH_PERFECT) show("WanMei", get_game_text(2261, "完美"), get_game_text(2266, "获得极其美味的%s"));
    if (result_ == DISH_NORMAL) show("PuTong", get_game_text(2262, "普通"), get_game_text(2265, "获得勉强能入口的%s"));
    if (result_ == DISH_FAILED) show("ShiBai", get_game_text(2263, "失败"), get_game_text(2264, "菜被你炒成了黑炭"));
    ui_.cook->set_visible(false);
    ui_.finish->set_visible(true);
    onActionScale();
}

void InnCooking::serve() {
    JexSendMsgToS(JxOpInnMsg{inn_, INN_DISHESEND, InnServe{guest_.mTabelPos, guest_.mDishes, *result_}});
    remove();
}

}  // namespace

Owned<Node> make_dish_window(const InnGuestStruct& guest, int32_t refusals, int32_t inn, std::function<void()> cook) {
    return make_node<InnFoodInfo>(guest, refusals, inn, std::move(cook));
}

Owned<Node> make_cooking_window(const InnGuestStruct& guest, int32_t inn) { return make_node<InnCooking>(guest, inn); }
