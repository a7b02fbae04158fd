#include "common/cells/item_ways.h"

#include "base/text.h"
#include "common/hub/hub.h"
#include "engine/rich_text.h"
#include "tables/bag/ids.h"
#include "tables/load_steps.h"
#include "tables/player_facts.h"
#include "tables/system.h"
#include "tests/common/windows_test.h"

namespace {

constexpr int32_t kGold = 100001, kDust = 102002, kHorn = 102030, kPlans = 104001, kBanners = 242002, kGem = 90001;
constexpr int32_t kEpicFragment = 310104, kLegendFragment = 310505;

struct Owner : PlayerFacts {
    ModuleFacts facts{.server_time = 1'735'624'800};  // a Tuesday
    int32_t box = 0;
    int64_t get_my_unique_item(int32_t item) const override { return item == box; }
    ModuleFacts module_facts() const override { return facts; }
};

/// The game's own tables, and features that only say that they were opened.
struct ItemWaysTest : WindowsTest {
    std::shared_ptr<Owner> owner = std::make_shared<Owner>();
    int32_t opened = 0;
    int64_t looked_for = 0;  // in what was opened
    int left = 0;

    ItemWaysTest() {
        session().put<PlayerFacts>(owner);
        load_all_tables();
        for (const int32_t system : {SID_ITEM_BAG, 10200, 20300, 30000, 60100})
            get_main_ctrl().add(system, [this](const OpenRequest& request) {
                opened = request.system;
                looked_for = request.subject;
            });
    }

    RichText& tell(int32_t thing) {
        root->layer(Layer::Main).remove_children();
        RichText& words = root->layer(Layer::Main).add(make_node<RichText>());
        add_item_ways(words, thing, [this] { ++left; });
        return words;
    }
    /// Where the first way leads.
    int32_t follow(int32_t thing) {
        const RichText& words = tell(thing);
        opened = 0;
        Vec2 at{0, words.size().h - 10};
        while (at.x < words.size().w && !words.hit(words.to_world(at))) ++at.x;
        tap(words.to_world(at) + Vec2{2, 0});
        return opened;
    }
};

}  // namespace

TEST_F(ItemWaysTest, NameWhatIsOpenFirstAndNothingThatIsOver) {
    const struct {
        int32_t stage, thing, box;
        const char* ways;
    } cases[] = {
        {9, kDust, 0, "来自：挂机奖励、主线任务、冒险之旅"},
        {60, kDust, 0, "来自：挂机奖励、主线任务、每日签到"},  // the journey is over
        {9, kGold, 0, "来自：挂机奖励、日常任务、主线任务"},
        {1, kGold, 0, "来自：挂机奖励、冒险之旅、日常任务"},
        {4, kPlans, 0, "来自：通关第5关、图纸自选筒、冒险之旅"},
        {5, kPlans, 0, "来自：图纸自选筒、冒险之旅"},
        {2, kHorn, 0, "来自：通关第20关、军旗自选箱"},  // tasks are still closed
        {9, kHorn, 0, "来自：军旗自选箱、通关第20关"},
        {2, kHorn, kBanners, "来自：军旗自选箱、通关第20关"},
        {20, kGem, 0, "来自：晶石商店、分解商店"},
        {60, kEpicFragment, 0, "来自：种族征召"},
        {60, kLegendFragment, 0, "来自：许愿、英雄试炼"},
        {20, 121001, 0, ""},
    };
    for (const auto& [stage, thing, box, ways] : cases) {
        owner->facts.stage = stage, owner->box = box;
        EXPECT_EQ(replace_all(tell(thing).text(), "\n　　　", "、"), ways) << thing << " at stage " << stage;
    }
}

TEST_F(ItemWaysTest, LeadThere) {
    owner->facts.stage = 9;
    EXPECT_EQ(follow(kDust), 30000);
    EXPECT_EQ(follow(kHorn), 60100);
    owner->box = kBanners;
    EXPECT_EQ(follow(kHorn), SID_ITEM_BAG);
    EXPECT_EQ(looked_for, kBanners);
    EXPECT_EQ(left, 3);

    owner->facts.stage = 0, owner->box = 0;
    EXPECT_EQ(follow(112002), 30000);  // to stage 40
}
