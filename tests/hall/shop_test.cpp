#include "base/times.h"
#include "common/hub/hub.h"
#include "common/hub/tab_scene.h"
#include "gifts/gift_list.h"
#include "gifts/records/dynamic_gifts.h"
#include "hall/hall_test.h"
#include "protocol/gift.h"
#include "tables/gifts/ids.h"

TEST_F(HallTest, TheShopsCardsTurnAndOpen) {
    enter_hall();
    int opened = 0;
    get_main_ctrl().add(G_LCHL_SYS_ID, [&](const OpenRequest&) { ++opened; });
    switch_bottom_button("guildBTN");
    pass(0.5);
    ASSERT_EQ(text("Image_1/title"), "累充豪礼");

    const Node& first = *find("Image_1");
    const Vec2 middle = first.to_world({first.size().w / 2, first.size().h / 2});
    const auto slide = [&](float up) {
        stage().finger_down(0, middle);
        stage().finger_move(0, middle + Vec2{0, up});
        stage().finger_up(0, middle + Vec2{0, up});
        pass(0.8);
    };
    slide(20);  // a finger that trembles
    EXPECT_EQ(opened, 1);
    slide(30);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(text("ScrollView_14/Image_1/title"), "特权礼包");
    slide(-30);
    slide(-30);
    EXPECT_EQ(text("ScrollView_14/Image_1/title"), "材料礼包") << "the last card comes above the first";
}

TEST_F(HallTest, TheShopOpensOneThingAtATime) {
    enter_hall();
    tap("btmBTN/guildBTN");
    const int pages = servers.count_asked(JexMsgGiftMallMsg::kId);
    const Vec2 chest = find("Image_box")->to_world({100, 100});
    for (int i = 0; i < 2; ++i) {
        stage().finger_down(0, chest);
        stage().finger_up(0, chest);
    }
    pass(0.5);
    EXPECT_EQ(servers.count_asked(JexMsgGiftMallMsg::kId), pages + 1);
    go_back();
    EXPECT_TRUE(find("SuperTQ/red")) << "at every login, until the player has looked";
    tap("SuperTQ");
    EXPECT_FALSE(find("SuperTQ/red"));
}

TEST_F(HallTest, GiftsOfTheServersOwnMakingComeAndGo) {
    const auto cards = getAllShowGiftList().size();
    const auto now = static_cast<int32_t>(get_local_time());
    DynamicActivity gift{.mState = 1, .mActType = DYNAMIC_GIFT_MATERIAL, .mStartTime = now - 10, .mEndTime = now + 10};
    setDynamicGiftList({gift});
    EXPECT_EQ(getAllShowGiftList().size(), cards + 1);
    pass(11);
    EXPECT_EQ(getAllShowGiftList().size(), cards);
}
