#include "app/countdown.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/hub/red_rule.h"
#include "common/kit/toast.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/theme.h"
#include "gifts/month_cards.h"
#include "gifts/welfare/pages.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/purchase/mall.h"

namespace {

constexpr int64_t kCardWarningDays = 3;

struct WelfareCard {
    RewardRow *at_once, *daily;
    Image* backing;
    Label *time, *warning, *tips;
    ClaimButton* button;
    void bind(Binder& b) {
        b("Reward1", at_once)("Reward2", daily)("Image_170", backing)("Label_time", time);
        b("Label_21", warning)("tips", tips)("GetBTN", button);
    }

    void show(MonthCardType type, CardSale sale, std::function<void()> at_end) const {
        const MonthCardState* card = getMonthCardData(type);
        const bool by_level = card && sale == CardSale::ByTopUps;
        const MallCsvMonthCard* row = get_monthCard_data(type, by_level ? std::optional(card->mMonLv) : std::nullopt);
        if (!row) return;
        at_once->show(row->mImmedRew);
        daily->set_state(card && card->taken_today ? NS_GOT : NS_NORMAL);
        daily->show(row->mDailyRew);
        backing->set_visible(card);
        button->set_visible(card);
        if (!card) return;
        show_button(type, *card, row->mID, sale);
        show_time(*card, get_monthCard_data(type)->is_forever(), std::move(at_end));
    }

    void show_button(MonthCardType type, const MonthCardState& card, int32_t product, CardSale sale) const {
        const Purchase offer{.product = product};
        const int32_t price = offer.yuan();
        tips->set_visible(sale == CardSale::ByTopUps);
        tips->set_text(format_text(card.runs() ? "月卡%d元已激活" : "累充%d元激活", {price}));
        button->claims_by(JexMsgMCardRewardGetMsg{type});
        button->on_go([offer, sale] {
            if (sale == CardSale::Direct) {
                buy_mall_gift(offer);
            } else {
                show_pop_tips("累充达到后将自动激活");
            }
        });
        if (card.runs()) return button->show(card.taken_today ? Claim::Taken : Claim::Ready);
        button->show(Claim::Go, yuan_text(price));
        if (sale == CardSale::Direct) show_price(*button, offer);
    }

    void show_time(const MonthCardState& card, bool forever, std::function<void()> at_end) const {
        time->set_color(theme_text(card.runs() ? "good" : "bad").color);
        const auto words = [panel = *this, forever](int64_t left) {
            const int64_t days = left / 86'400;
            const bool ends_soon = left > 0 && !forever && days < kCardWarningDays;
            panel.backing->set_picture(left == 0 || ends_soon ? "fuli/sz02.png" : "fuli/sz01.png");
            panel.warning->set_visible(ends_soon);
            panel.warning->set_text(days > 0 ? format_game_text(2241, "月卡将在%d天后到期", {days})
                                             : get_game_text(46000106, "月卡即将到期"));
            if (left == 0) return get_game_text(1618, "未激活");
            return forever ? "永久" : format_time_seconds(static_cast<double>(left));
        };
        count_down(*time, {card.end, words, std::move(at_end)});
    }
};

struct WelfareCardsLayout {
    static constexpr auto kLayout = "welfare/FuLiYueCrd";
    std::array<WelfareCard, 2> cards;
    void bind(Binder& b) { b("card{n}", cards); }
};

class ViewMonthCrd : public BaseNode {
public:
    explicit ViewMonthCrd(CardSale sale) : ui_(load<WelfareCardsLayout>()), sale_(sale) {
        listen(EVN_MONTH_CARDS, [this] { updateView(); });
        updateView();
    }

private:
    void updateView() {
        const auto at_end = [this] {
            updateView();
            add_dirty_red(RID_FULI_601003);
        };
        ui_.cards[0].show(MONTH_CARD_PLAIN, sale_, at_end);
        ui_.cards[1].show(MONTH_CARD_SUPER, sale_, at_end);
    }

    WelfareCardsLayout ui_;
    CardSale sale_;
};

}  // namespace

Owned<Node> create_view_month_card(CardSale sale) { return make_node<ViewMonthCrd>(sale); }
