// Pop-ups that are one shelf: the day's deals, and the three privileges.

#include "app/on_message.h"
#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/hub/once_red.h"
#include "common/hub/questions.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "gifts/daily_deals.h"
#include "gifts/gift_rules.h"
#include "gifts/parts/frame.h"
#include "gifts/windows.h"
#include "player/events.h"
#include "protocol/small_activities.h"
#include "purchase/pack_shelf.h"
#include "purchase/privileges.h"
#include "tables/error_text.h"
#include "tables/gifts/daily_gift.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/plans.h"

namespace {

struct DailyDealsLayout {
    static constexpr auto kLayout = "gifts/DailyDeals";
    GiftFrame frame;
    List* list;
    void bind(Binder& b) { b("frame", frame)("ListView_1", list); }
};

class DailyDealsView : public BaseTip {
public:
    DailyDealsView() : ui_(load<DailyDealsLayout>()) {
        ui_.frame.dress({"libao/top_deals.png", "leaf", "每日特惠", "天天超值，明天就换一批"});
        ui_.frame.show_balance();
        listen(EVN_BUY_DAILY, [this] { updateView(); });
        on_gift_progress(*this, [this] { updateView(); });
        updateView();
        try_send_daily_buy_msg();
    }

private:
    void updateView() {
        std::vector<Pack> packs;
        for (const auto& [product, times] : daily_deals().deals) {
            const GiftCsvBuyDaily* deal = get_gift_daily_buy_data(product);
            if (!deal || gift_progress(GIFT_BY_STAGE) < deal->mCdtShow) continue;
            const bool locked = gift_progress(GIFT_BY_STAGE) < deal->mCdtBuy;
            packs.push_back({.product = product,
                             .name = deal->mGifName,
                             .rewards = as_rewards(deal->mReward),
                             .limit = deal->mNumBuy,
                             .bought = times,
                             .daily = true,
                             .note = locked ? format_text("通关%d关解锁", {deal->mCdtBuy}) : "",
                             .refusal = locked ? format_text("通关主线%d关后可购买", {deal->mCdtBuy}) : ""});
        }
        shelf_.show(std::move(packs));
        ui_.frame.count_to_refresh(daily_deals().end);
    }

    DailyDealsLayout ui_;
    PackShelf shelf_{*ui_.list};
};

struct PrivilegeGiftLayout {
    static constexpr auto kLayout = "gifts/PrivilegeGift";
    GiftFrame frame;
    List *offer, *daily;
    void bind(Binder& b) { b("frame", frame)("ListView_1", offer)("ListView_2", daily); }
};

/// What a privilege gives at once, and what on every day. The super privilege's days are boxes that wait to be taken;
/// the others' come by themselves.
class PrivilegeGiftView : public BaseTip {
public:
    PrivilegeGiftView(int32_t product, const GiftLook& look) : ui_(load<PrivilegeGiftLayout>()), product_(product) {
        ui_.frame.dress(look);
        ui_.frame.show_balance();
        days_.on_claim(CSSuperTQ::kId, [](int32_t) {
            if (begin_for_all(CSSuperTQ::kId)) JexSendMsgToS(CSSuperTQ{OPT_TAKE});
        });
        listen(EVN_MALL_RED, [this] {
            if (ui_.offer->count() > 0) updateView();  // else it tells of another privilege
        });
        on_message(*this, [this](const SCYJiuCrd& cards) {
            if (!is_super()) take_answer(cards.kId, cards.mCodes);
        });
        on_message(*this, [this](const SCSuperTQ& reply) {
            if (is_super()) take_answer(reply.kId, reply.mCodes, reply.mCurOpt);
        });
        if (is_super()) {
            JexSendMsgToS(CSSuperTQ{});
        } else {
            JexSendMsgToS(CSYJiuCrd{});
        }
    }

private:
    bool is_super() const { return product_ == prisup_crd_gift_id; }

    /// Without an answer there is nothing to show, and it may be sold already.
    void take_answer(int32_t message, int32_t code, AskOrTake asked = OPT_ASK) {
        if (code == 0) return updateView();
        const int question = is_super() ? CSSuperTQ::kId : CSYJiuCrd::kId;
        if (asked == OPT_ASK && ui_.offer->count() > 0 && is_unbidden(question)) return;  // he has just paid, say
        show_pop_tips(error_text(message, code).value_or(asked == OPT_TAKE ? "领取失败" : "特权数据获取失败"));
        if (ui_.offer->count() == 0) onClose();
    }

    void updateView() {
        const PrivilegeGiftCsv* gift = get_privilege_gift(product_);
        if (!gift) return;
        const bool bought = !can_buy_tq_gift(product_);
        shelf_.show({{.product = product_,
                      .name = "购买立得",
                      .rewards = as_rewards(gift->mReward),
                      .limit = 1,
                      .bought = bought,
                      .sold = get_game_text(2090, "已购买")}});
        Tier day{.title = gift->mDays > 0 ? format_text("%d天内，每天送到", {gift->mDays}) : "从此每天送到",
                 .rewards = as_rewards(gift->mDaily),
                 .button = bought ? "生效中" : "未激活"};
        if (is_super()) day.title = "每天一只特权宝箱";
        if (is_super() && bought) {
            day.state = get_super_boxs() > 0 ? Claim::Ready : Claim::Taken;
            day.button = get_super_boxs() > 1 ? format_text("领取×%d", {get_super_boxs()}) : "";
        }
        days_.show({day});
    }

    PrivilegeGiftLayout ui_;
    int32_t product_;
    PackShelf shelf_{*ui_.offer};
    TierList days_{*ui_.daily};
};

}  // namespace

void create_view_daily_buy() { open_one<DailyDealsView>(); }

void create_tqmonth_view() {
    close_once_red(RID_GIFT_604507);
    open_one<PrivilegeGiftView>(
        kSubscriptionGift, GiftLook{"libao/top_subscription.png", "royal", "特权礼包", "订一个月，补给天天送上门"});
}

void create_yjcard_view() {
    close_once_red(RID_GIFT_604508);
    open_one<PrivilegeGiftView>(kLifetimeGift,
                                GiftLook{"libao/top_lifetime.png", "purple", "终身礼包", "只买一次，城在礼就在"});
}

void create_supertq_view() {
    open_one<PrivilegeGiftView>(prisup_crd_gift_id,
                                GiftLook{"libao/top_super.png", "wine", "超级特权", "宝箱会替你攒着，想起来再领"});
}
