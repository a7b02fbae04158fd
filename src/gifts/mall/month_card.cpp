// The mall's two month cards, and the member privilege.

#include "app/countdown.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/kit/request_button.h"
#include "common/kit/share_height.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "gifts/mall/tabs.h"
#include "gifts/month_cards.h"
#include "purchase/buy_tips.h"
#include "purchase/member_privilege.h"
#include "purchase/price.h"
#include "tables/purchase/mall.h"
#include "tables/territory/prerogative.h"

namespace {

constexpr int kCardsPage = 1, kPrivilegePage = 2;
constexpr int32_t kPrivilegeRules = 50104;

/// 1天1时1分后失效; below a day by the clock.
std::string privilege_time_text(int64_t left) {
    const SplitTime time = split_time_seconds(static_cast<double>(left));
    std::string text = to_hh_mm_ss(static_cast<double>(left));
    if (time.mDays > 0) {
        text = std::to_string(time.mDays) + get_game_text(1036, "天");
        if (time.mHour > 0) text += std::to_string(time.mHour) + get_game_text(1037, "时");
        if (time.mMini > 0) text += std::to_string(time.mMini) + get_game_text(1038, "分");
    }
    return format_game_text(1035, "%s后失效", {text});
}

struct CardPanel {
    RewardRow *at_once, *daily;
    Label* time;
    Button *buy, *box;
    Widget *running, *glow;
    void bind(Binder& b) {
        b("card_reward1", at_once)("card_reward2", daily)("card_time", time)("Button_buy", buy);
        b("Button_got", running)("Image_57", box)("Image_guang", glow);
    }

    void offer(const MallCsvMonthCard& row) const {
        at_once->show(row.mImmedRew);
        daily->show(row.mDailyRew);
        const Purchase card{.product = row.mID};
        show_price(*buy, card, money_text(card.yuan()));
        buy->on_click([card, &row] {
            onBuyGift(card,
                      {.text = get_game_text(2126, "购买后可立即获得以下奖励,并每日可领取1份奖励,是否购买该月卡?"),
                       .itemList = row.mImmedRew});
        });
        glow->run(repeat_forever(sequence({scale_to(1, 1.f), scale_to(1, 1.3f), wait(2)})));
    }

    void show(const MonthCardState& card, std::function<void()> at_end) const {
        buy->set_visible(!card.runs());
        running->set_visible(card.runs());
        glow->set_visible(card.reward_waits());
        time->set_visible(true);
        time->set_color(card.runs() ? theme_color("white") : theme_text("bad").color);
        count_down(*time, {.end = card.end, .at_zero = std::move(at_end)});
        if (!card.runs()) time->set_text(get_game_text(1618, "未激活"));
    }
};

struct PrivilegeButton {
    Button* button;
    Label* days;
    void bind(Binder& b) { b("", button)("Label_txt", days); }

    void offer(const PrivilegeOffer& sold) const {
        const Purchase privilege{.product = sold.product};
        show_price(*button, privilege, money_text(privilege.yuan()));
        days->set_text(format_game_text(2127, "购买特权(%d天)", {sold.days}));
        button->on_click([privilege, days = sold.days] {
            onBuyGift(privilege, {.text = format_game_text(2128, "购买后拥有%d天会员特权", {days})});
        });
    }
};

struct PrivilegeLine {
    static constexpr auto kTemplate = "item5";
    Label* text;
    void bind(Binder& b) { b("Label_txt", text); }
};

struct MonthCardLayout {
    static constexpr auto kLayout = "gifts/MallCards";
    TabBar* pages;
    Widget *cards_page, *privilege_page, *offers, *running;
    std::array<CardPanel, 2> cards;
    std::array<PrivilegeButton, 2> buy;
    Label *first_time, *time;
    Button* rules;
    List* lines;
    void bind(Binder& b) {
        b("ListView_btn", pages)("mcard_1", cards_page)("mcard_2", privilege_page)("card_bg{n}", cards);
        b("offers", offers)("Button_buy{n}", buy)("Image_tips", first_time)("running", running)("Label_time", time);
        b("Button_tips", rules)("ListView_1", lines).row<PrivilegeLine>();
    }
};

class MonthCardTab : public BaseNode {
public:
    explicit MonthCardTab(int32_t page) : ui_(load<MonthCardLayout>()) {
        for (const MonthCardType type : kTypes) {
            if (const MallCsvMonthCard* row = get_monthCard_data(type)) panel(type).offer(*row);
            panel(type).box->on_click([this, type] { open_box(type); });
        }
        build_privilege();
        ui_.pages->set_tabs(
            {{kCardsPage, get_game_text(2084, "月卡")}, {kPrivilegePage, get_game_text(2086, "会员特权")}}, page,
            [this](int touched) { show_page(touched); });
        listen(EVN_MONTH_CARDS, [this] { updateView(); });
        listen(EVN_MEM_PRIVILEGE, [this] { updateMemPrivilege(); });
        show_page(page == kPrivilegePage ? page : kCardsPage);
        updateView();
        updateMemPrivilege();
    }

private:
    static constexpr MonthCardType kTypes[] = {MONTH_CARD_PLAIN, MONTH_CARD_SUPER};
    const CardPanel& panel(MonthCardType type) const { return ui_.cards[static_cast<size_t>(type - 1)]; }

    void build_privilege() {
        const std::vector<PrivilegeOffer> offers = get_privilege_offers();
        for (size_t i = 0; i < ui_.buy.size(); ++i) {
            ui_.buy[i].button->set_visible(i < offers.size());
            if (i < offers.size()) ui_.buy[i].offer(offers[i]);
        }
        ui_.first_time->set_text(format_game_text(2129, "首次购买特权额外赠送%d天", {getMemPriAddNum()}));
        ui_.rules->on_click([] { openRuleDescView(kPrivilegeRules); });
        for (const std::string& line : get_member_privilege_lines())
            ui_.lines->add_row<PrivilegeLine>().text->set_text(line);
        share_height(*ui_.lines, 140, 230, 12);
    }

    void show_page(int page) {
        ui_.pages->choose(page);
        ui_.cards_page->set_visible(page == kCardsPage);
        ui_.privilege_page->set_visible(page == kPrivilegePage);
    }

    void updateView() {
        bool waits = false;
        for (const MonthCardType type : kTypes) {
            const MonthCardState* card = getMonthCardData(type);
            if (card) panel(type).show(*card, [this] { updateView(); });
            waits |= card && card->reward_waits();
        }
        show_page_dot(ui_.pages->tab(kCardsPage), waits);
    }

    void updateMemPrivilege() {
        const auto& privilege = getMemPrivilegeData();
        if (!privilege) return;
        ui_.first_time->set_visible(!privilege->ever_held);
        ui_.offers->set_visible(getMemPrivilegeTime() == 0);
        ui_.running->set_visible(getMemPrivilegeTime() > 0);
        count_down(*ui_.time, {privilege->end, privilege_time_text, [this] { updateMemPrivilege(); }});
    }

    void open_box(MonthCardType type) {
        const MonthCardState* card = getMonthCardData(type);
        if (!card) return;
        if (!card->runs()) {
            show_tips_pop(2130, "激活月卡可每日领取奖励");
        } else if (card->taken_today) {
            show_tips_pop(2131, "今日已领取");
        } else {
            taking_.send(JexMsgMCardRewardGetMsg{type});
        }
    }

    MonthCardLayout ui_;
    RequestButton taking_{{ui_.cards[0].box, ui_.cards[1].box}};
};

}  // namespace

Owned<BaseNode> make_month_card_tab(int32_t page) { return make_node<MonthCardTab>(page); }
