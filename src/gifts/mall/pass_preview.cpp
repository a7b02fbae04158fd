// What the advanced pass brings at once and later, and the way to buy it.

#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "gifts/mall/mall.h"
#include "gifts/pass_card.h"
#include "protocol/mall.h"
#include "purchase/buy_tips.h"
#include "purchase/price.h"
#include "tables/purchase/mall.h"

namespace {

struct PassRewardLayout {
    static constexpr auto kLayout = "gifts/MallTXZReward";
    RewardRow *later, *at_once;
    Button* buy;
    void bind(Binder& b) { b("ListView_1", later)("ListView_2", at_once)("Button_buy", buy); }
};

class PassRewardView : public BaseTip {
public:
    PassRewardView(const PassRows& rows, int32_t point_lv) {
        const auto ui = load<PassRewardLayout>();
        const PaidTrack track = sum_paid_track(rows, point_lv);
        ui.later->show(track.later);
        ui.at_once->show(track.at_once);

        const int32_t product = rows.empty() ? 0 : rows.front()->mID, yuan = get_gift_price(product);
        const Purchase offer{.product = product};
        show_price(*ui.buy, offer, money_text(yuan));
        ui.buy->on_click([=] {
            onBuyGift(offer, {.text = format_game_text(2229, "是否花费%s%d解锁高级通行证", {MONEY_SIGN, yuan})});
        });
        close_with_offer(*this, offer);
        on_message(*this, [this](const JexMsgMallBuyMsgAck& paid) {
            if (is_product_of_kind(paid.mGiftId, PRODUCT_PASS)) onClose();
        });
    }
};

ViewSlot<PassRewardView>& pass_preview_slot() { return session().get<ViewSlot<PassRewardView>>(); }

}  // namespace

void addPassRewView(int32_t card_lv, int32_t point_lv) {
    open_one<PassRewardView>(get_passCard_data(card_lv), point_lv);
}

void closePassRewView() { pass_preview_slot().close(); }
