#include <algorithm>

#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/hub/hub.h"
#include "engine/layout.h"
#include "gifts/welfare/pages.h"
#include "gifts/welfare/state.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/welfare.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/level_gift.h"
#include "tables/purchase/ids.h"

namespace {

struct LevelGiftLayout {
    static constexpr auto kLayout = "welfare/LevelGifts";
    List* gifts;
    Button* vip;
    void bind(Binder& b) { b("ListView", gifts)("Button_ck", vip); }
};

class LevelGiftView : public BaseNode {
public:
    LevelGiftView() : ui_(load<LevelGiftLayout>()) {
        for (const GiftCsvLevel& row : cfg_level_gift_data()) rows_.push_back(&row);
        std::ranges::sort(rows_, {}, [](const GiftCsvLevel* row) {
            return std::pair{welfare().getLevelGiftRewardState(row->mLevel) == REWARD_TAKEN, row->mLevel};
        });
        gifts_.on_claim(JexMsgLevelGiftGetMsg::kId, [](int32_t level) { JexSendMsgToS(JexMsgLevelGiftGetMsg{level}); });
        ui_.vip->on_click([] { get_main_ctrl().onGoToMoudle(SID_MIN_WANG); });
        listen(EVN_WELFARE, [this](const int32_t& page) {
            if (page == F_DJLB_ID) updateView();
        });
        listen(LEVEL_CHANGE, [this] { updateView(); });
        updateView();
    }

private:
    void updateView() {
        const int32_t own = get_battle_bag().mPlyLvl;
        std::vector<Tier> gifts;
        for (const GiftCsvLevel* row : rows_) {
            const int32_t level = row->mLevel;
            gifts.push_back({level, format_game_text(2242, "等级达到%d可领取", {level}), as_rewards(row->mReward),
                             Tier::Way{own, level, false},
                             own < level ? Claim::NotYet : claim_of(welfare().getLevelGiftRewardState(level))});
        }
        gifts_.show(std::move(gifts));
    }

    LevelGiftLayout ui_;
    TierList gifts_{*ui_.gifts, TierList::Order::AsGiven};
    std::vector<const GiftCsvLevel*> rows_;  // sorted once: a claim moves none
};

}  // namespace

Owned<Node> make_level_gift_page() { return make_node<LevelGiftView>(); }
