// The race of a server's players for who spends most, and what its stages pay.

#include "activity/events/windows.h"
#include "activity/spending.h"
#include "base/format.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/kit/one_window.h"
#include "common/kit/toast.h"
#include "tables/events/entries.h"

namespace {

struct SpendLayout {
    static constexpr auto kLayout = "events/RankUseView";
    List* list;
    void bind(Binder& b) { b("ListView", list); }
};

class RankUseView : public QVBaseUI {
public:
    RankUseView() : ui_(load<SpendLayout>()) {
        set_name("RankUseView");
        tiers_.on_claim(CSPickUsePrz::kId, [](int32_t spent) {
            JexSendMsgToS(CSPickUsePrz{spend_ranking().mRnkId, {spent}});
        });
        on_message(*this, [](const SCPickUsePrz& taken) {
            if (taken.mCodes != 0) show_pop_tips("领取失败");
        });
        listen(RNK_USE_EVN, [this] { updateView(); });
        updateView();
        JexSendMsgToS(CSRnkUseGET{});
    }

private:
    void updateView() {
        std::vector<Tier> tiers;
        for (const auto& [spent, state] : spend_ranking().mCosts) {
            const SpendTier* row = table_of<SpendTier>().find(joined_key(spend_ranking().mRnkId, spent));
            if (!row) continue;
            tiers.push_back({.id = spent,
                             .title = format_text("累计消耗{0xFFC93C%d}钻石", {spent}),
                             .rewards = as_rewards(row->mReward),
                             .state = claim_of(static_cast<RewardState>(state))});
        }
        tiers_.show(std::move(tiers));
    }

    SpendLayout ui_;
    TierList tiers_{*ui_.list};
};

}  // namespace

void create_rank_svr_view() { open_one<RankUseView>(); }
