// The day's three tiers of top-ups, and its free box.

#include <algorithm>
#include <array>

#include "app/on_message.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/hub/hub.h"
#include "common/popups/desc_view.h"
#include "gifts/gift_rules.h"
#include "gifts/mall/tabs.h"
#include "gifts/parts/frame.h"
#include "gifts/records/top_ups.h"
#include "gifts/windows.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/top_up.h"

namespace {

constexpr int32_t kDailyTopUpFigure = 1110;
constexpr int kDailyTiers = 3;

struct DailyTopUpLayout {
    static constexpr auto kLayout = "gifts/DailySC";
    GiftFrame frame;
    TabBar* tabs;
    RewardRow* rewards;
    ClaimButton* claim;
    Button* rules;
    Label* paid;
    Widget *box, *figure;
    void bind(Binder& b) {
        b("frame", frame)("tiers", tabs)("ListView_1", rewards)("Button_get", claim)("Button_tips", rules);
        b("Label_sum", paid)("Image_reward", box)("model_node", figure);
    }
};

class DailyChargeView : public BaseTip {
public:
    DailyChargeView() : ui_(load<DailyTopUpLayout>()) {
        ui_.frame.dress({"libao/top_daily.png", "fire", "每日充值", "每天三档豪礼，外加一只宝箱"});
        show_figure(*ui_.figure, kDailyTopUpFigure);
        ui_.rules->on_click([] { openRuleDescView(G_MRCZ_SYS_ID); });
        ui_.claim->on_go([] { get_main_ctrl().onGoToMoudle(G_XLLB_SYS_ID); });
        on_message(*this, [this](const JexMsgDailyRechargeDataMsgAck& data) { take_news(data.mRet, data.mType); });
        on_message(*this, [this](const JexMsgDailyRechargeGetMsgAck& taken) {
            if (taken.mRet == 0 && taken.mType == RECH_TYPE_DAILY) has_chosen_ = false;
            take_news(taken.mRet, taken.mType);
        });
        updateView();
        sendDailyRechargeDataMsg();
    }

private:
    /// The box is entry 0, and the tabs count from 1.
    static const std::vector<RechargeGift>& entries() { return getDailyRechargeData()->giftList; }
    static JexMsgDailyRechargeGetMsg claim_of_entry(int entry) {
        return {RECH_TYPE_DAILY, entries()[static_cast<size_t>(entry)].mID};
    }

    /// Other top-ups' news would throw him back from the tier that he looks at.
    void take_news(int32_t ret, RechargeType kind) {
        if (ret == 0 && kind == RECH_TYPE_DAILY) updateView();
    }

    void updateView() {
        if (!getDailyRechargeData() || entries().empty()) return;
        std::vector<TabBar::Tab> tabs;
        std::optional<int> first_open;
        for (int tag = 1; tag <= kDailyTiers && tag < std::ssize(entries()); ++tag) {
            const RechargeGift& tier = entries()[static_cast<size_t>(tag)];
            const GiftCsvDailyRecharge* row = get_gift_daily_item_recharge(tier.mID);
            tabs.push_back({tag, row ? format_game_text(2079, "%d元豪礼", {row->mCount}) : ""});
            if (!first_open && tier.mState != REWARD_TAKEN) first_open = tag;
        }
        if (!has_chosen_) tag_ = first_open.value_or(tag_);
        ui_.tabs->set_tabs(tabs, tag_, [this](int touched) {
            has_chosen_ = true;
            changeSubView(touched);
        });
        for (const TabBar::Tab& tab : tabs)
            show_page_dot(ui_.tabs->tab(tab.tag), entries()[static_cast<size_t>(tab.tag)].mState == REWARD_READY);
        changeSubView(tag_);
        box_.show(entries().front().mState);
        ui_.paid->set_text(format_text("今日已充值%d元", {getDailyRechargeData()->count}));
        ui_.frame.count_to_refresh(get_next_update_time());
    }

    void changeSubView(int tag) {
        if (tag >= std::ssize(entries())) return;
        tag_ = tag;
        const RechargeGift& tier = entries()[static_cast<size_t>(tag)];
        const GiftCsvDailyRecharge* row = get_gift_daily_item_recharge(tier.mID);
        ui_.rewards->set_state(tier.mState == REWARD_TAKEN ? NS_GOT : NS_NORMAL);
        ui_.rewards->show(row ? row->mReward : std::vector<ItemCount>());
        ui_.claim->show(claim_of(tier.mState, true),
                        tier.mState == REWARD_NOT_YET ? get_game_text(1920, "前往充值") : "");
        ui_.claim->claims_by(claim_of_entry(tag));
    }

    DailyTopUpLayout ui_;
    int tag_ = 1;
    bool has_chosen_ = false;  // by himself; until then, and after a claim, the first that isn't taken is shown
    DailyBox box_{*ui_.box, JexMsgDailyRechargeGetMsg::kId, [] {
                      if (!entries().empty()) JexSendMsgToS(claim_of_entry(0));
                  }};
};

}  // namespace

void createDailyChargeView() { open_one<DailyChargeView>(); }
