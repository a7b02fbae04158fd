#include "hall/campaign.h"
#include "common/hub.h"
#include "hall/hall_test.h"
#include "protocol/battle.h"
#include "protocol/idle_reward.h"
#include "protocol/player_info.h"
#include "tables/system_ids.h"

struct CampaignTest : HallTest {
    int64_t gold() { return get_battle_bag().get_my_unique_item(ITM_MY_GOLD); }
};

TEST_F(CampaignTest, IdleRewardsAreCollected) {
    enter_hall();
    const int64_t before = gold();
    tap("btnJinB");
    pass(0.5);  // the newest figures come into the open box
    EXPECT_EQ(text("QvOffBox/times").substr(0, 5), "03:00");
    int collected = 0;
    servers.on([&](const GJMsgCSPick&) { return GJMsgSCPick{.mCode = ++collected}; });
    tap("QvOffBox/ok");
    pass(0.5);
    EXPECT_TRUE(find("QvOffBox")) << "refused: the player may try again";

    answer_battles(servers);
    tap("QvOffBox/ok");
    pass(1);
    EXPECT_FALSE(find("QvOffBox"));
    EXPECT_GT(gold(), before);
    EXPECT_TRUE(get_battle_bag().mItmGJ->empty());
}

TEST_F(CampaignTest, AFullChestOpensByItself) {
    servers.account.idle_since = game_clock().device() - 3 * 86'400;
    enter_hall();
    pass(1);
    EXPECT_EQ(text("QvOffBox/times"), "24:00:00");
}

TEST_F(CampaignTest, FastIdleShowsWhatTheNextUseCosts) {
    FastMsgSCResu uses{.mMaxNum = 5, .mfreeN = 0};
    servers.on([&](const FastMsgCSReq&) { return uses; });
    enter_hall();
    struct {
        int32_t left;
        std::string caption, price;
    } const cases[] = {{5, "使用", "20"}, {3, "使用", "60"}, {0, "获取更多次数", ""}};
    for (const auto& [left, caption, price] : cases) {
        uses.mRemainNum = left;
        get_main_ctrl().onGoToMoudle(SID_FASTGUAJI);
        pass(0.3);
        EXPECT_EQ(text("Button_8/Label_11"), caption);
        EXPECT_EQ(text("Button_8/Label_10"), price);
        tap("btn_close");
    }

    // One use at a time: the next one has another price.
    uses.mRemainNum = 5;
    servers.on([](const FastMsgCSUseReq&) {});
    get_main_ctrl().onGoToMoudle(SID_FASTGUAJI);
    pass(0.3);
    tap("Button_8");
    tap("Button_8");
    EXPECT_EQ(servers.count_asked(FastMsgCSUseReq::kId), 1);
    pass(5);  // no answer
    tap("Button_8");
    EXPECT_EQ(servers.count_asked(FastMsgCSUseReq::kId), 2);
}

TEST_F(CampaignTest, ABattleBeginsWhenTheServerAgrees) {
    int begun = 0;
    BattleCode code = BATTLE_RET_SYSDATA;
    enter_hall();
    get_main_ctrl().add(30200, [&](const OpenRequest&) { ++begun; });
    servers.on([&](const BatMsgCSStart& ask) { return BatMsgSCStart{.mIdOfSys = ask.mIdOfSys, .mCode = code}; });
    const int asked = servers.count_asked(JexMsgPlayerInfo::kId);
    tap("btnStart");
    EXPECT_EQ(begun, 0);
    EXPECT_EQ(servers.count_asked(JexMsgPlayerInfo::kId), asked + 1) << "at which stage does the server see us?";

    code = BATTLE_RET_SUCCESS;
    tap("btnStart");
    EXPECT_EQ(begun, 1);
    EXPECT_FALSE(find("btnStart"));
    get_auto_battle_scene()->enable_auto_battle(true);
    EXPECT_TRUE(find("btnStart"));
}
