// Rewards for paying: by days, by the week's sum, by the day's sum, and the rebate. Each is one list of tiers.

#include "gifts/records/top_ups.h"

#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/hub/hub.h"
#include "common/hub/server_day.h"
#include "gifts/gift_rules.h"
#include "gifts/parts/frame.h"
#include "gifts/windows.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/top_up.h"
#include "tables/item_kinds.h"

namespace {

/// "前往" only closes these windows: behind them lies the shop.
class TopUpView : public QVBaseUI {
protected:
    explicit TopUpView(const GiftLook& look) : ui_(load<GiftShelfLayout>()) {
        ui_.frame.dress(look);
        ui_.frame.keep_stock_below(*ui_.list);
        tiers_.on_go([this](int32_t) { onClose(); });
        listen(EVN_TOP_UPS, [this] { updateView(); });
    }
    virtual void updateView() = 0;

    void show_sum(const std::string& text) const {
        ui_.sum->set_visible(true);
        ui_.sum->set_text(text);
    }

    GiftShelfLayout ui_;
    TierList tiers_{*ui_.list};
};

Tier tier_of_sum(int32_t id, int32_t yuan, const std::vector<ItemCount>& rewards, int32_t paid, RewardState state) {
    return {id, format_game_text(2095, "累计充值%d元可获得", {yuan}), as_rewards(rewards), Tier::Way{paid, yuan},
            claim_of(state, true)};
}

class LCHLGiftView final : public TopUpView {
public:
    LCHLGiftView()
        : TopUpView({"libao/XS_BJ02.png", "wine", get_game_text(2103, "累充豪礼"), "每天充值任意金额，就算一天"}) {
        tiers_.on_claim(JexMsgLCHLGetMsg::kId, claim);
        listen(EVN_TOP_UP_TAKEN, [this](const int32_t& day) { updateRewardItem(day); });
        updateView();
        sendLCHLDataMsg();
    }

private:
    static void claim(int32_t day) { JexSendMsgToS(JexMsgLCHLGetMsg{day}); }

    void updateView() override {
        const auto& days = getLCHLGiftData();
        if (!days) return;
        std::vector<Tier> tiers;
        for (const GiftCsvLCHL* row : get_lchl_stage_gift(days->stage)) {
            const Claim state = claim_of(days->state_of(row->mDay), days->counts_next(row->mDay));
            tiers.push_back({row->mDay, format_game_text(2096, "累计充值%d天", {row->mDay}), as_rewards(row->mReward),
                             Tier::Way{days->dayNum, row->mDay}, state,
                             state == Claim::NotYet ? get_game_text(28001006, "未开启") : ""});
        }
        tiers_.show(std::move(tiers));
        show_box();
        show_sum(format_text("已充值%d天", {days->dayNum}));
    }

    /// Its row stays where it is, so that the next one can be claimed without looking for it.
    void updateRewardItem(int32_t day) {
        if (day == 0) {
            show_box();
        } else {
            tiers_.set_state(day, Claim::Taken);
        }
    }

    void show_box() { box_.show(getLCHLGiftData()->box_waits() ? REWARD_READY : REWARD_TAKEN); }

    DailyBox box_{*ui_.chest, JexMsgLCHLGetMsg::kId, [] { claim(0); }};
};

class KFKHGiftView final : public TopUpView {
public:
    KFKHGiftView() : TopUpView({"libao/head_carnival.png", "fire", get_carnival_name(), "七天一轮，充得越多拿得越多"}) {
        tiers_.on_claim(JexMsgKFKHGetMsg::kId, [](int32_t tier) { JexSendMsgToS(JexMsgKFKHGetMsg{tier}); });
        updateView();
        sendKFKHDataMsg();
    }

private:
    void updateView() override {
        const auto& carnival = getKFKHGiftData();
        if (!carnival) return;
        std::vector<Tier> tiers;
        for (const GiftCsvKFKH* row : get_kfkh_stage_gift(carnival->stage)) {
            const RewardState state = carnival->state_of(row->mIdx, row->mCount);
            tiers.push_back(tier_of_sum(row->mIdx, row->mCount, row->mReward, carnival->count, state));
        }
        tiers_.show(std::move(tiers));
        ui_.frame.title->set_text(get_carnival_name());
        ui_.frame.count_to_end(get_carnival_end());
        show_sum(format_text("本轮已充值%d元", {carnival->count}));
    }
};

class DailyPayView final : public TopUpView {
public:
    DailyPayView() : TopUpView({"libao/head_daily_pay.png", "royal", "每日累充", "今天的每一笔充值都算数"}) {
        tiers_.on_claim(JexMsgDailyRechargeGetMsg::kId, [](int32_t tier) {
            JexSendMsgToS(JexMsgDailyRechargeGetMsg{RECH_TYPE_DDPAY, tier});
        });
        updateView();
        sendDailyRechargeDataMsg(RECH_TYPE_DDPAY);
    }

private:
    void updateView() override {
        const DailyTopUp* today = getDailyRechargeData(RECH_TYPE_DDPAY);
        if (!today) return;
        std::vector<Tier> tiers;
        for (const RechargeGift& tier : today->giftList) {
            if (const GiftCsvDailyRecharge* row = get_gift_daily_item_recharge(tier.mID))
                tiers.push_back(
                    tier_of_sum(tier.mID, row->mCount, row->mReward, get_today_pay(), get_daily_pay_st(tier.mID)));
        }
        tiers_.show(std::move(tiers));
        ui_.frame.count_to_refresh(get_next_update_time());
        show_sum(format_text("今日已充值%d元", {get_today_pay()}));
    }
};

/// Nothing is claimed here: what the days have earned comes when the rebate ends.
class PayRebateView final : public TopUpView {
public:
    PayRebateView() : TopUpView({"libao/head_rebate.png", "sea", "超值返利", "每天达标的返利，活动结束时一并送到"}) {
        tiers_.on_go([](int32_t) { get_main_ctrl().onGoToMoudle(SID_MAll_ZS); });
        updateView();
        sendDailyRechargeDataMsg(RECH_TYPE_PAYFAN);
    }

private:
    void updateView() override {
        const DailyTopUp* rebate = getDailyRechargeData(RECH_TYPE_PAYFAN);
        if (!rebate) return;
        std::vector<Tier> tiers;
        for (const auto& [yuan, gems] : get_pay_rebates()) {
            const bool earned = rebate->count >= yuan;
            tiers.push_back({yuan, format_text("今日充值%d元", {yuan}), as_rewards({{ITM_MY_GEMS, gems}}),
                             Tier::Way{rebate->count, yuan},
                             claim_of(earned ? REWARD_TAKEN : REWARD_NOT_YET, rebate->mEndTM > 0),
                             earned ? "已计入" : ""});
        }
        tiers_.show(std::move(tiers));
        ui_.frame.count_to_end(rebate->mEndTM);
        show_sum(format_text("已累计返利%d钻", {rebate->mRebate}));
    }
};

}  // namespace

void createLCHLGiftView() { open_one<LCHLGiftView>(); }
void createKFKHGiftView() { open_one<KFKHGiftView>(); }
void create_view_daily_pay() { open_one<DailyPayView>(); }
void create_pay_fan_view() { open_one<PayRebateView>(); }
