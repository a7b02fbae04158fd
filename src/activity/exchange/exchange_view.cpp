#include "activity/exchange/exchange.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/kit/quantity_popup.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/item_cell.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/hub/once_red.h"
#include "common/kit/fill_list.h"
#include "common/kit/markup.h"
#include "common/kit/names.h"
#include "common/kit/share_height.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/treasure_hunt.h"
#include "tables/activity/exchange.h"
#include "tables/activity/ids.h"
#include "tables/item.h"

namespace {

void go_to_treasure_hunt() {
    if (!is_in_its_time(ACT_YJXB_ID)) return show_tips_pop(1904, "已结束");
    get_main_ctrl().open_window(ACT_YJXB_ID);
}

void offer_exchange(int32_t activity, const ExchangeOffer& offer) {
    const ActCsvExItemPool& row = *offer.row;
    const auto send = [activity, &row](int64_t times) {
        sendActExchangeGetMsg(activity, row, static_cast<int32_t>(times));
    };
    const auto left = [activity, &row] { return get_exchange_left(activity, row); };
    if (createExchangeItemView({get_exchange_thing(row), {row.mCoinID, row.mCoinNum}, left, send})) return;
    if (activity != ACT_RCDH_ID) return show_pop_tips(prop_no_enough_tips(row.mCoinID));
    popups().openTipBox({.text = get_game_text("Oth123", "兑换道具不足,是否前往获取更多?"),
                         .buttons = {{.on_click = go_to_treasure_hunt}, {}}});
}

struct ExchangeRow {
    static constexpr auto kTemplate = "item";
    ItemNode* coin;
    Node* holder;
    Label *held, *price, *left;
    Button* get;
    const ActCsvExItemPool* shown = nullptr;
    float own_height = 0;
    void bind(Binder& b) {
        b("icon2", coin)("icon1", holder)("Label_n1", held)("Label_n2", price)("Label_num", left)("Button_get", get);
    }

    void show(int32_t activity, const ExchangeOffer& offer) {
        const ActCsvExItemPool& row = *offer.row;
        if (std::exchange(shown, &row) != &row) {
            coin->updateView({.mCfgID = row.mCoinID});
            coin->isCanClick(true);
            holder->remove_children();
            holder->add(create_thing_cell(get_exchange_thing(row))).fit_into(holder->size());
        }
        const int64_t coins = get_battle_bag().get_my_unique_item(row.mCoinID);
        held->set_text(get_num_show(static_cast<double>(coins)));
        held->set_color(theme_text(coins < row.mCoinNum ? "bad" : "good").color);
        price->set_text("/" + std::to_string(row.mCoinNum));
        left->set_text(format_game_text("Oth122", "可兑换%d/%d次", {offer.left, row.mExTimes}));
        get->set_title(offer.left > 0 ? get_game_text("Oth120", "兑换") : get_game_text("Oth121", "已兑完"));
        get->on_click([activity, offer] { offer_exchange(activity, offer); });
        get->set_touch_enabled(offer.left > 0);
        get->set_grey(offer.left == 0);
    }
};

struct ExchangeLayout {
    static constexpr auto kLayout = "activity/ActExchangeUI";
    Image *scene, *banner;
    Label *title, *time;
    RichText* introduction;
    CoinCounter coins;
    Button *more, *rules;
    List* offers;
    void bind(Binder& b) {
        b("scene", scene)("banner", banner)("Label_title", title)("Label_time", time)("introduction", introduction);
        b("Image_coin", coins)("Button_more", more)("Button_tip", rules)("ListView_1", offers).row<ExchangeRow>();
    }
};

class ActExchangeView : public QVBaseUI {
public:
    explicit ActExchangeView(int32_t activity) : ui_(load<ExchangeLayout>()), activity_(activity) {
        if (activity == ACT_EXCH_ID) dress_as_shining();
        const int32_t coin = get_exchange_coin(activity);
        ui_.coins.show(coin);
        if (const JXItemCsv* item = get_item_of(coin)) {
            const std::string words = "收集<#6fe36a>" + item->get_item_name() + "<!>兑换限时超值奖励, 不容错过哦!";
            TextStyle style = theme_text("name");
            style.size = 30;
            ui_.introduction->set(read_tags(words, style));
        }
        ui_.more->on_click(go_to_treasure_hunt);
        ui_.rules->on_click([activity] { openRuleDescView(activity); });
        listen(CLOSE_ACTIVITY_WINDOWS, [this] { onClose(); });
        listen(EVN_ACTIVITY, [this](const int32_t& changed) {
            if (changed == activity_) updateView();
        });
        listen(BAG_UPDATE, [this] {
            if (ui_.offers->count() > 0) updateView();
        });
        // Whoever is refused may have been forestalled by another device.
        on_message(*this, [activity](const JexMsgActDuiHuanGetMsgAck& done) {
            if (done.mRet != 0) sendActExchangeDataMsg(activity);
        });
        on_message(*this, [activity](const MsgSCOnExch& done) {
            if (done.mCodes != 0) sendActExchangeDataMsg(activity);
        });
        updateView();
        sendActExchangeDataMsg(activity);
    }

private:
    void dress_as_shining() {
        ui_.scene->set_picture("kit/ground_royal.png");
        ui_.banner->set_picture("activity/banner/shining.png");
        ui_.title->set_text("闪耀兑换");
        ui_.more->set_visible(false);
        close_once_red(RID_ACT_602281);
    }

    void updateView() {
        count_down_round(*ui_.time, activity_);
        const std::vector<ExchangeOffer> offers = get_exchange_offers(activity_).value_or(std::vector<ExchangeOffer>());
        const auto show_offer = [this, offers](size_t place) {
            ExchangeRow& row = row_at<ExchangeRow>(*ui_.offers, place);
            row.show(activity_, offers[place]);
            share_height(*ui_.offers, place, offers.size(), row.own_height);
        };
        fill_list(*ui_.offers, offers.size(), show_offer, 0.02);
    }

    ExchangeLayout ui_;
    int32_t activity_;
};

}  // namespace

void createActExchangeView(int32_t activity) { open_one<ActExchangeView>(activity); }
