#include "activity/events/offers/pages.h"
#include "activity/events/pieces.h"
#include "activity/events/windows.h"
#include "activity/kit/news.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/kit/fill_list.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/image.h"
#include "protocol/mall.h"
#include "purchase/price.h"
#include "tables/activity/ids.h"

namespace {

/// The owner's rewards of the days up to this one.
std::vector<ItemCount> sum_of_owner(const WeekCardPage::Shown& card, int32_t last_day) {
    std::vector<ItemCount> sum;
    for (int32_t day = 1; day <= last_day; ++day) {
        if (const auto* row = get_act_week_card(card.days.mWeek, day, card.type)) add_up_items(sum, row->mReward2);
    }
    return sum;
}

struct WeekCardBuyLayout {
    static constexpr auto kLayout = "events/ActWeekCardBuyView";
    RewardRow *all, *at_once;
    Button* buy;
    Widget* balance;
    Label* held;
    void bind(Binder& b) {
        b("ListView_1", all)("ListView_2", at_once)("Button_buy", buy)("balance", balance)("txt_balance", held);
    }
};

class ActWeekCardBuyView : public BaseTip {
public:
    ActWeekCardBuyView(const WeekCardPage::Shown& card, int32_t product) : product_(product) {
        set_name("ActWeekCardBuyView");
        show(card, product);
        const Purchase offer{.product = product};
        show_price(*ui_.buy, offer);
        show_balance(*ui_.balance, *ui_.held);
        ui_.buy->on_click([offer] { buy_mall_gift(offer); });
        close_with_offer(*this, offer);
        on_message(*this, [this](const JexMsgMallBuyMsgAck& paid) {
            if (get_week_crd_cfg(paid.mGiftId)) remove();
        });
    }

    /// Each day adds to what is paid at once.
    void show(const WeekCardPage::Shown& card, int32_t product) const {
        if (product != product_) return;
        ui_.all->show(sum_of_owner(card, kEventDays));
        ui_.at_once->show(sum_of_owner(card, card.today));
    }

private:
    const int32_t product_;
    const WeekCardBuyLayout ui_ = load<WeekCardBuyLayout>();
};

struct CardDayRow {
    static constexpr auto kTemplate = "item";
    Label* day;
    Image* point;
    Widget *upper, *lower, *upper_fill, *lower_fill;
    RewardRow *free, *owners;
    ClaimButton* button;
    void bind(Binder& b) {
        b("Label_day", day)("Image_pt", point)("bar_bg1", upper)("bar_bg2", lower)("bar_bg1/bar", upper_fill);
        b("bar_bg2/bar", lower_fill)("icon1", free)("icon2", owners)("Button_get", button);
    }

    /// The rows' halves make one line, which is filled down to today.
    void show_line(int32_t number, int32_t today) const {
        day->set_text(std::to_string(number));
        point->set_picture(number <= today ? "events/day_on.png" : "events/day_off.png");
        upper->set_visible(number > 1);
        lower->set_visible(number < kEventDays);
        upper_fill->set_visible(number <= today);
        lower_fill->set_visible(number < today);
    }

    void show_rewards(const ActCsvWeekCard& row, const CardDays& days) const {
        const WeekCardDay state = days.day(row.mDay);
        free->set_state(state.mState1 == WEEK_CARD_TAKEN ? NS_GOT : NS_NORMAL);
        free->show(row.mReward1);
        owners->set_state(days.is_locked() ? NS_LOCK : state.mState2 == WEEK_CARD_TAKEN ? NS_GOT : NS_NORMAL);
        owners->show(row.mReward2);
        for (int place = 0; days.is_locked() && place < owners->count(); ++place) {
            owners->cell(place)->left_bottom_lock(0.5f);
            owners->cell(place)->showMengBan(false);
        }
    }

    void show_button(int32_t number, const WeekCardPage::Shown& card) const {
        constexpr int32_t kOwnersOnly = 29'120;
        const WeekCardDay state = card.days.day(number);
        const auto offer = [&](WeekCardReward what) {
            button->show(Claim::Ready);
            button->on_claim(card.request,
                             [send = card.claim, take = WeekCardTake{card.type, number, what}] { send(take); });
        };
        if (number > card.today) return button->show(Claim::NotYet);
        if (state.mState1 == WEEK_CARD_OPEN)
            return offer(state.mState2 == WEEK_CARD_OPEN ? WEEK_CARD_BOTH : WEEK_CARD_FREE);
        if (state.mState2 == WEEK_CARD_TAKEN) return button->show(Claim::Taken);
        if (card.days.is_locked()) return button->show(Claim::Go, get_game_text(kOwnersOnly, "特权领取"));
        offer(WEEK_CARD_OWNER);
    }
};

struct WeekCardLayout {
    static constexpr auto kLayout = "events/ActWeekCardView";
    Image* banner;
    Label *title, *time, *held;
    Widget* balance;
    Button* rules;
    WeekCardPage page;
    void bind(Binder& b) {
        b("banner", banner)("Label_title", title)("Label_time", time)("Button_tip", rules)("card_page", page);
        b("balance", balance)("txt_balance", held);
    }
};

class ActWeekCardView : public QVBaseUI {
public:
    explicit ActWeekCardView(WeekCardType type) : type_(type), ui_(load<WeekCardLayout>()) {
        constexpr const char* kNames[] = {"高级招募周卡", "钻石周卡", "许愿币周卡"};
        set_name("ActWeekCardView");
        ui_.title->set_text(kNames[type - 1]);
        ui_.banner->set_picture(banner());
        show_balance(*ui_.balance, *ui_.held);
        ui_.rules->on_click([] { openRuleDescView(ACT_ZKHD_ID); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_ZKHD_ID) updateView();
        });
        updateView();
        JexSendMsgToS(JexMsgActZKDataMsg{{type}});
    }

private:
    /// The first card's changes with its period; the others have one of their own.
    std::string banner() const {
        if (type_ != WEEK_CRD_T1) return "events/card_banner" + std::to_string(type_) + ".png";
        const CardDays* card = week_cards().getActWeekCardData(type_);
        const int32_t period = card ? card->mWeek : 1;
        return std::string("activity/weekCard/zk_banner") + (period == 2 ? "" : period == 3 ? "3" : "2") + ".png";
    }

    void updateView() const {
        show_event_time(*ui_.time, ACT_ZKHD_ID);
        const auto claim = [](const WeekCardTake& take) { JexSendMsgToS(JexMsgActZKGetMsg{take}); };
        if (const CardDays* card = week_cards().getActWeekCardData(type_))
            ui_.page.show({type_, *card, get_week_card_day(), JexMsgActZKGetMsg::kId, claim});
    }

    WeekCardType type_;
    WeekCardLayout ui_;
};

}  // namespace

void WeekCardPage::bind(Binder& b) {
    b("ListView", list)("Image_117", lock)("Image_17", owned)("Button_buy", buy).row<CardDayRow>();
}

void WeekCardPage::show(const Shown& card) const {
    const ActCsvWeekCard* first = get_act_week_card(card.days.mWeek, 1, card.type);
    if (!first) return;
    const auto offer_card = [card, product = first->mCardID] { open_one<ActWeekCardBuyView>(card, product); };
    const bool locked = card.days.is_locked(), was_empty = list->count() == 0;
    lock->set_visible(locked);
    owned->set_visible(!locked);
    buy->set_visible(locked);
    if (!locked) close_one<ActWeekCardBuyView>();
    if (const auto* buying = session().get<ViewSlot<ActWeekCardBuyView>>().get()) buying->show(card, first->mCardID);
    const Purchase offer{.product = first->mCardID};
    show_price(*buy, offer, format_game_text("Oth102", "%d元解锁", {offer.yuan()}));
    buy->on_click(offer_card);
    for (int32_t day = 1; day <= kEventDays; ++day) {
        const CardDayRow& row = row_at<CardDayRow>(*list, static_cast<size_t>(day - 1));
        const ActCsvWeekCard* rewards = get_act_week_card(card.days.mWeek, day, card.type);
        list->row(day - 1)->set_visible(rewards != nullptr);
        if (!rewards) continue;
        row.show_line(day, card.today);
        row.show_rewards(*rewards, card.days);
        row.show_button(day, card);
        row.button->on_go(offer_card);
    }
    if (was_empty) list->jump_to(card.days.first_open(card.today).value_or(1) - 1);
}

void createActWeekCardView(int32_t type) {
    close_one<ActWeekCardView>();
    if (type >= 0 && type <= WEEK_CRD_T3) open_one<ActWeekCardView>(static_cast<WeekCardType>(std::max(type, 1)));
}
