#include "common/hub/hub.h"

#include "common/hub/jumps.h"
#include "engine/rich_text.h"
#include "tables/arena/ids.h"
#include "tables/gifts/ids.h"
#include "tables/hall/ids.h"
#include "tables/hero/ids.h"
#include "tables/player_facts.h"
#include "tables/purchase/ids.h"
#include "tables/shop/ids.h"
#include "tables/system.h"
#include "tables/system_ids.h"
#include "tables/tavern/ids.h"
#include "tests/common/windows_test.h"

namespace {

struct Facts : PlayerFacts {
    ModuleFacts facts;
    ModuleFacts module_facts() const override { return facts; }
};

/// Every feature of the game, each only saying that it was opened.
struct HubTest : WindowsTest {
    std::string opened;
    MainCtrl& hub = get_main_ctrl();
    std::shared_ptr<Facts> facts = std::make_shared<Facts>();

    HubTest() {
        session().put<PlayerFacts>(facts);
        load_system_cfg();
        for (const Jump& jump : all_jumps()) add(jump.feature);
        for (const int32_t system : {SID_LAND, SID_BATTLE, SID_HERO, SID_FASTGUAJI, SID_MIN_WANG, G_JJLB_SYS_ID}) {
            add(system);
        }
    }
    void add(int32_t system) {
        if (system == 0) return;
        hub.add(system, [this, system](const OpenRequest& request) {
            opened += (opened.empty() ? "" : " ") + std::to_string(system) + "/" + std::to_string(request.page);
        });
    }
    std::string jump_to(int32_t system) {
        opened.clear();
        hub.onGoToMoudle(system);
        return opened;
    }
    size_t tips() const { return root->layer(Layer::Message).children().size(); }
};

}  // namespace

TEST_F(HubTest, EveryJumpLeadsToTheFeatureThatLiesThere) {
    for (const Jump& jump : all_jumps()) {
        if (jump.feature == 0) continue;
        const SystemCsv* feature = get_system_cfg(jump.feature);
        ASSERT_TRUE(feature) << jump.feature;
        EXPECT_EQ(std::pair(feature->mRoot1, feature->mRoot2), std::pair(jump.module, jump.sub)) << jump.feature;
    }
}

TEST_F(HubTest, PagesOpenTheirFeatureBehindItsTab) {
    facts->facts.debug = true;
    const struct {
        int32_t system;
        const char* opened;
    } jumps[] = {
        {SID_PUB_HIGH, "10300/3"},
        {SID_ALTAR, "10900/1"},
        {SID_SKILL_20801, "20000/1 20800/1"},
        {21100, "20000/0"},
        {SID_LAND, "20000/0"},
        {SID_FASTGUAJI, "30000/0 30300/0"},
        {SID_CASH_COW, "30000/0"},
        {SID_HERODRAW, "40000/0"},
        {F_HYTQ_ID, "50100/7"},
        {SID_MIN_WANG, "50902/2"},
        {SID_MAll_ZS, "50901/0"},
        {G_JJLB_SYS_ID, "70500/0"},
        {10100, ""},
    };
    for (const auto& [system, expected] : jumps) EXPECT_EQ(jump_to(system), expected) << system;
    EXPECT_EQ(tips(), 0);
}

TEST_F(HubTest, WhatCannotBeOpenedSaysWhy) {
    EXPECT_EQ(jump_to(SID_SHOP), "");  // too early in the game
    EXPECT_EQ(tips(), 1);
    EXPECT_EQ(jump_to(SID_PUB), "");
    EXPECT_TRUE(find("words"));  // its panel
    facts->facts.debug = true;
    EXPECT_EQ(jump_to(G_MHLB_SYS_ID), "");  // nobody has built it yet
    EXPECT_EQ(tips(), 2);
    EXPECT_EQ(jump_to(4711), "");
    EXPECT_EQ(tips(), 3);
}
