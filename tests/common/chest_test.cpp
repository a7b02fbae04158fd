#include "common/cells/chest.h"

#include "common/cells/box_node.h"
#include "common/hub/points.h"
#include "tables/item.h"
#include "tests/common/windows_test.h"

namespace {

struct ChestTest : WindowsTest {
    BoxNode* chest = nullptr;

    ChestTest() {
        table_of<JXItemCsv>().load();
        table_of<PointCsv>().load();
        chest = show_view(Layer::Main, make_node<BoxNode>());
    }
    bool shows_rewards() const { return !root->layer(Layer::Bubble).children().empty(); }
};

}  // namespace

TEST_F(ChestTest, TakesWhatIsReadyAndElseShowsWhatIsInIt) {
    RewardState state = REWARD_NOT_YET;
    std::vector<int32_t> claimed;
    point_keepers()[PKIND_D] = {.state = [&](int32_t) { return state; },
                                .claim = [&](const PointCsv& reward) { claimed.push_back(reward.mRewardID); }};
    const PointCsv& reward = *get_point_data_with_kind(PKIND_D).front();
    chest->updateView(reward);
    tap("box_1");
    EXPECT_TRUE(shows_rewards());
    tap("box_1");
    EXPECT_FALSE(shows_rewards());

    state = REWARD_READY;
    chest->updateBoxState();
    tap("box_1");
    EXPECT_FALSE(shows_rewards());
    EXPECT_EQ(claimed, std::vector{reward.mRewardID});
}

TEST_F(ChestTest, ACountedChestShowsItsThingsOverTheScreen) {
    auto& counted = *show_view(Layer::Main, make_node<QvBoxNd>());
    counted.show_box_contents({{.mCfgID = 100002, .mCount = 5}});
    EXPECT_TRUE(find("mybkg"));
    tap("cnts");
    EXPECT_TRUE(find("ItemBaseTip"));
    tap_outside();
    EXPECT_FALSE(find("ItemBaseTip"));
    EXPECT_TRUE(find("TopVew")) << "that touch was for the card";
    tap_outside();
    EXPECT_FALSE(find("TopVew"));
}

TEST_F(ChestTest, OwnerHearsOfEveryTouch) {
    std::vector<RewardState> heard;
    chest->setTouchNode([&](RewardState state) { heard.push_back(state); });
    chest->setRewardShow({{.mCfgID = 100002, .mCount = 5}});
    for (const RewardState state : {REWARD_NOT_YET, REWARD_READY, REWARD_TAKEN}) {
        chest->updateRewardState(state);
        tap("box_1");
        EXPECT_EQ(shows_rewards(), state == REWARD_NOT_YET);
        tap_outside();
    }
    EXPECT_EQ(heard, (std::vector{REWARD_NOT_YET, REWARD_READY, REWARD_TAKEN}));
}
