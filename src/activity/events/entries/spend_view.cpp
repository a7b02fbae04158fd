// What the player has spent, drawn or wished this week, and what its stages pay.

#include "activity/events/windows.h"
#include "activity/spending.h"
#include "base/format.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"

namespace {

struct SpendLayout {
    static constexpr auto kLayout = "events/RankUseView";
    Label* line;
    List* list;
    void bind(Binder& b) { b("Label_line", line)("ListView", list); }
};

class RankUseView : public QVBaseUI {
public:
    RankUseView() : ui_(load<SpendLayout>()) {
        set_name("RankUseView");
        tiers_.on_claim(CSPickUsePrz::kId, [](int32_t spent) {
            JexSendMsgToS(CSPickUsePrz{spend_ranking().mRnkId, {spent}});
        });
        on_message(*this, [](const SCPickUsePrz& taken) {
            if (taken.mCodes == 0) return;
            show_pop_tips("领取失败");
            JexSendMsgToS(CSRnkUseGET{});  // another device may have been first
        });
        listen(RNK_USE_EVN, [this] { updateView(); });
        updateView();
        JexSendMsgToS(CSRnkUseGET{});
    }

private:
    void updateView() {
        const SpendWords* words = table_of<SpendWords>().find(spend_ranking().mRnkId);
        ui_.line->set_text(words ? words->mLine : "");
        std::vector<Tier> tiers;
        for (const auto& [tier, state] : spend_stages()) {
            tiers.push_back({.id = tier->mNeeded,
                             .title = format_text(words ? words->mTier : "%d", {tier->mNeeded}),
                             .rewards = as_rewards(tier->mReward),
                             .state = claim_of(state)});
        }
        tiers_.show(std::move(tiers));
    }

    SpendLayout ui_;
    TierList tiers_{*ui_.list};
};

}  // namespace

void create_rank_svr_view() { open_one<RankUseView>(); }
