// Four boxes of ten heroes. The player looks into all, takes one for nothing, and may buy the others.

#include <array>

#include "base/game_text.h"
#include "common/cells/hero_cell.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "gifts/gift_rules.h"
#include "gifts/menu_news.h"
#include "gifts/parts/frame.h"
#include "gifts/records/offers.h"
#include "gifts/windows.h"
#include "player/popups.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"
#include "tables/gifts/plans.h"
#include "tavern/tavern.h"

namespace {

constexpr int32_t kTenPullFigure = 1601;
constexpr int32_t kTenPullIntro = 2;  // the tavern's kind of draw whose chest opens

struct TenPullBox {
    Button* button;
    HeroNode* hero;
    Widget* chest;
    void bind(Binder& b) { b("btn_name", button)("Image_icon", hero)("chest", chest); }
};

struct TenPullLayout {
    static constexpr auto kLayout = "gifts/Act10cardUI";
    GiftFrame frame;
    std::array<TenPullBox, 4> boxes;
    Button *buy, *rules;
    Label* hint;
    Widget* figure;
    void bind(Binder& b) {
        b("frame", frame)("Button_{n}", boxes)("Button_buy", buy)("Button_tip", rules)("txt_hint", hint)("model_node",
                                                                                                         figure);
    }
};

class SLZXGiftView : public BaseTip {
public:
    SLZXGiftView() : ui_(load<TenPullLayout>()) {
        ui_.frame.dress({"libao/top_ten_pull.png", "wine", "十连自选", "四箱随便看，免费带走一箱"});
        ui_.frame.show_balance();
        show_figure(*ui_.figure, kTenPullFigure);
        for (size_t place = 0; place < ui_.boxes.size(); ++place)
            ui_.boxes[place].button->on_click([this, place] { onClickSubBtn(static_cast<int32_t>(place) + 1); });
        ui_.rules->on_click([] { openRuleDescView(G_SLZX_SYS_ID); });
        listen(EVN_MENU_GIFT, [this](const int32_t& system) {
            if (system != G_SLZX_SYS_ID) return;
            updateView();
            if (PubResult* cards = pubResultView.get(); cards && record()->mSelectID > 0) cards->setGetBtnState(true);
        });
        on_gift_progress(*this, [this] { updateView(); });
        updateView();
        ask_menu_news(G_SLZX_SYS_ID);
    }

private:
    static const std::optional<JexMsgSLZXDataMsgAck>& record() { return menu_news().ten_draws; }
    static bool is_open(int32_t box) { return record() && record()->mPaidTime <= 0 && record()->mSelectID != box; }

    void updateView() {
        const GiftCsvSLZX* gift = get_gift_slzx();
        if (!record() || !gift) return;
        const bool claimed = record()->mSelectID > 0, bought = record()->mPaidTime > 0;
        for (size_t place = 0; place < std::min(ui_.boxes.size(), gift->mReward.size()); ++place)
            show_box(ui_.boxes[place], static_cast<int32_t>(place) + 1, number_at(gift->mReward[place], 0));
        ui_.buy->set_visible(claimed && !bought);
        const Purchase offer{.product = gift->mGiftID};
        show_price(*ui_.buy, offer);
        ui_.buy->on_click([offer] { buy_mall_gift(offer); });
        const bool ready = gift_progress(GIFT_BY_STAGE) >= gift->mParam;
        if (claimed && !bought) {
            const std::string words = format_text("其余三箱原价%d元，现在只要", {gift->mCount});
            return show_full_price(*ui_.hint, offer, gift->mCount, words);
        }
        ui_.hint->set_text(bought  ? "四十位英雄都已经来到青砖城"
                           : ready ? "看中哪一箱，现在就能免费带走"
                                   : format_text("通关战役%d关，即可免费领取任意一箱", {gift->mParam}));
    }

    static void show_box(const TenPullBox& shown, int32_t box, const ItemCount& first_card) {
        const bool seen = has_seen_cards(box) || !is_open(box);
        const std::string title = record()->mSelectID == box ? get_game_text(1901, "已领取")
                                  : !is_open(box)            ? get_game_text(2090, "已购买")
                                  : seen                     ? get_game_text(1902, "领取")
                                                             : get_game_text(2098, "免费十连");
        show_offer_button(*shown.button, title, !seen, is_open(box));
        shown.chest->set_visible(!seen);
        if (seen && first_card.mCfgID > 0) {
            shown.hero->updateView(as_hero(first_card));
        } else {
            shown.hero->clear();
        }
        shown.hero->isCanClick(true);
        shown.hero->setSwallow(true);
    }

    static HeroDT as_hero(const ItemCount& card) {
        return {.mCfgID = card.mCfgID, .mColor = static_cast<int32_t>(card.mCount)};
    }

    void onClickSubBtn(int32_t box) {
        if (!is_open(box)) return;
        const bool seen = has_seen_cards(box);
        std::vector<HeroDT> heroes;
        for (const ItemCount& card : getCardTbl(box)) heroes.push_back(as_hero(card));
        if (heroes.empty()) return;
        const auto claim = [window = Weak<SLZXGiftView>(this), box] {
            if (window) window->onClickGetBtn(box);
        };
        const auto make = [&] { return make_card_show({seen, claim}); };
        pubResultView.open(Layer::Main, make)->updateView(kTenPullIntro, 10, std::move(heroes));
        updateView();
    }

    void onClickGetBtn(int32_t box) {
        const int32_t stage = get_gift_slzx()->mParam;
        if (record()->mSelectID > 0) return show_tips_pop(2099, "你已经免费领取过该礼包");
        if (gift_progress(GIFT_BY_STAGE) < stage)
            return show_pop_tips(format_game_text(2235, "通关战役%d关后即可领取！", {stage}));
        popups().openTipBox(
            {.text = get_game_text(2101, "只能免费领取任意1个宝箱,是否确定"),
             .buttons = {{get_game_text(1013, "确定"), [box] { JexSendMsgToS(JexMsgSLZXGetMsg{box}); }, 3},
                         {get_game_text(2100, "我再考虑下")}}});
    }

    TenPullLayout ui_;
    ViewSlot<PubResult> pubResultView;
};

}  // namespace

void createSLZXGiftView() { open_one<SLZXGiftView>(); }
