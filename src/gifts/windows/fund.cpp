// The growth fund: bought once, it pays at every milestone.

#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/hub/hub.h"
#include "gifts/gift_rules.h"
#include "gifts/parts/frame.h"
#include "gifts/records/plans.h"
#include "gifts/windows.h"
#include "protocol/gift.h"
#include "purchase/price.h"
#include "tables/gifts/plans.h"
#include "tables/item_kinds.h"
#include "tables/system_ids.h"

namespace {

int64_t count_fund_gems() {
    int64_t gems = 0;
    for (const GiftCsvFund& milestone : cfg_gift_fund()) {
        for (const auto& [item, count] : milestone.mReward) gems += item == ITM_MY_GEMS ? count : 0;
    }
    return gems;
}

Tier tier_of_milestone(const GiftCsvFund& milestone, const Fund& fund) {
    const RewardState state = fund.state_of(milestone);
    const bool locked = state == REWARD_READY && !fund.bought;  // its touch asks nobody, and only says so
    return {.id = milestone.mIdx,
            .title = milestone.mType == GIFT_BY_LEVEL ? format_game_text(2093, "等级达到%d级", {milestone.mParam})
                                                      : format_game_text(2092, "通关主线第%d关", {milestone.mParam}),
            .rewards = as_rewards(milestone.mReward),
            .progress = Tier::Way{gift_progress(milestone.mType), milestone.mParam, false},
            .state = claim_of(state, true),
            .refusal = locked ? get_game_text(2094, "请先购买成长基金") : ""};
}

class FundGiftView : public QVBaseUI {
public:
    FundGiftView() : ui_(load<GiftShelfLayout>()) {
        ui_.frame.dress(
            {"libao/head_fund.png", "sea", "成长基金", format_text("一次购买，一路领到%d钻", {count_fund_gems()})});
        ui_.frame.show_balance();
        ui_.frame.keep_stock_below(*ui_.list);
        tiers_.on_claim(JexMsgFundGetMsg::kId, [](int32_t milestone) { JexSendMsgToS(JexMsgFundGetMsg{milestone}); });
        tiers_.on_go([this](int32_t) {
            onClose();
            get_main_ctrl().onGoToMoudle(SID_BATTLE);
        });
        listen(EVN_FUND, [this] { updateView(); });
        on_gift_progress(*this, [this] { updateView(); });
        updateView();
        see_fund();
        if (!getFundGiftData()) sendFundDataMsg();
    }

private:
    void updateView() {
        const auto& fund = getFundGiftData();
        if (!fund) return;
        const Purchase offer{.product = get_fund_product()};
        ui_.buy->set_visible(offer.product > 0);
        show_offer_button(*ui_.buy, get_game_text(2090, "已购买"), false, !fund->bought);
        if (!fund->bought) show_price(*ui_.buy, offer);
        ui_.buy->on_click([offer, bought = fund->bought] {
            if (!bought) buy_mall_gift(offer);
        });
        std::vector<Tier> tiers;
        for (const GiftCsvFund& milestone : cfg_gift_fund()) tiers.push_back(tier_of_milestone(milestone, *fund));
        tiers_.show(std::move(tiers));
    }

    GiftShelfLayout ui_;
    TierList tiers_{*ui_.list};
};

}  // namespace

void createFundGiftView() { open_one<FundGiftView>(); }
