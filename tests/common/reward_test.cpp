#include "common/popups/reward_window.h"

#include "app/events.h"
#include "common/cells/hero_cell.h"
#include "common/popups/reward_split.h"
#include "engine/list.h"
#include "player/popups.h"
#include "tables/item.h"
#include "tables/player_facts.h"
#include "tables/unit.h"
#include "tests/common/windows_test.h"

namespace {

constexpr int32_t kGems = 100002;
const Reward kHero{.what = HeroDT{.mCfgID = 10101, .mColor = 5, .mCount = 1}};

Reward things(int64_t count, int64_t mailed = 0) {
    return {.what = ItemDT{.mCfgID = kGems, .mCount = count}, .mailed = mailed};
}

struct RewardTest : WindowsTest {
    int32_t sword = 0;

    RewardTest() {
        table_of<JXItemCsv>().load();
        table_of<JXUnitDT>().load();
        for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
            if (item.is_item_kind(IKND_EQP)) sword = item.mItemID;
        }
    }

    /// The cells that can be seen now, in all rows.
    int cells() const {
        const auto* list = dynamic_cast<const List*>(find("listView"));
        int seen = 0;
        for (int i = 0; list && i < list->count(); ++i) {
            for (const auto& place : list->row(i)->children()) {
                for (const auto& cell : place->children()) seen += dynamic_cast<Cell*>(cell.get()) && cell->visible();
            }
        }
        return seen;
    }
};

}  // namespace

TEST_F(RewardTest, GainsAreListedByWhereTheyWent) {
    struct Owner : PlayerFacts {
        bool has_gems = false;
        int64_t get_my_unique_item(int32_t) const override { return has_gems; }
    };
    const auto owner = std::make_shared<Owner>();
    session().put<PlayerFacts>(owner);
    const auto swords = [&](int64_t count, int64_t mailed) {
        return Reward{.what = ItemDT{.mCfgID = sword, .mCount = count}, .mailed = mailed};
    };
    Reward heroes = kHero, lost_hero = kHero;
    std::get<HeroDT>(heroes.what).mCount = 3;
    std::get<HeroDT>(lost_hero.what).mCount = 0;
    lost_hero.mailed = 1;

    const struct {
        const char* name;
        std::vector<Reward> rewards;
        std::string bag, mailed;
        RewardMail why;
        bool has_gems = false;
    } cases[] = {
        {"nothing", {things(0), things(5, -5)}, "", "", RDATA_NORMAL},
        {"a stack", {things(12)}, "12 ", "", RDATA_NORMAL},
        {"a full stack", {things(10, 5)}, "10 ", "5 ", RDATA_INUM_MAX, true},
        {"a full bag", {things(0, 5)}, "", "5 ", RDATA_IBAG_MAX},
        {"one by one", {swords(1, 2), heroes}, "1 1 1 1 ", "1 1 ", RDATA_IBAG_MAX},
        {"more than anybody counts", {swords(300'000, 0)}, "300000 ", "", RDATA_NORMAL},
        {"a hero without a number", {{HeroDT{.mCfgID = 10101}}}, "1 ", "", RDATA_NORMAL},
        {"no room for heroes", {lost_hero}, "", "1 ", RDATA_HBAG_MAX},
        {"no room at all", {lost_hero, things(1, 1)}, "1 ", "1 1 ", RDATA_BAG_MAX},
    };
    for (const auto& wanted : cases) {
        SCOPED_TRACE(wanted.name);
        owner->has_gems = wanted.has_gems;
        const auto counts = [](const std::vector<Reward>& rewards) {
            std::string text;
            for (const Reward& reward : rewards) {
                const auto* hero = std::get_if<HeroDT>(&reward.what);
                text += std::to_string(hero ? hero->mCount : *std::get<ItemDT>(reward.what).mCount) + " ";
            }
            return text;
        };
        const ShownRewards shown = reward_filter_data(wanted.rewards);
        EXPECT_EQ(counts(shown.bag), wanted.bag);
        EXPECT_EQ(counts(shown.mailed), wanted.mailed);
        EXPECT_EQ(shown.dataType, wanted.why);
    }
}

TEST_F(RewardTest, OneTouchShowsTheRestAndTheNextCloses) {
    int closed = 0;
    popups().show_reward_window(std::vector(12, things(1)), [&] { ++closed; });
    tick(1);
    EXPECT_GT(cells(), 0);
    EXPECT_LT(cells(), 12);
    tap_outside();
    tick(0.5);
    tap_outside();  // a steady finger, before anybody can have read them
    tick(0.8);
    EXPECT_EQ(cells(), 12);

    popups().show_reward_window({things(7)}, [&] { ++closed; });  // meanwhile
    EXPECT_EQ(cells(), 12);
    tap_outside();
    tap_outside();  // before the light has come
    tick(1);
    EXPECT_EQ(cells(), 1);
    EXPECT_EQ(closed, 0);
    tap_outside();
    EXPECT_EQ(closed, 2);
    EXPECT_FALSE(is_reward_window_show());
}

TEST_F(RewardTest, HeroStepsForwardAndTheOthersWait) {
    bool there = true;
    SHOW_NEW_HERO.answer([&](const HeroDT&) { return there; });
    show_reward_window({kHero, kHero, kHero, kHero, kHero, things(1)});
    for (int hero = 1; hero <= 5; ++hero) {
        tick(2);
        EXPECT_TRUE(is_reward_window_show());
        EXPECT_EQ(cells(), 0) << "hidden behind hero " << hero;
        if (hero == 2) show_reward_window({things(3)});  // the gift in his story
        events().raise(HERO_DETAIL_CLOSE);
    }
    tick(2);
    EXPECT_EQ(cells(), 6);
    remove_reward_window();

    there = false;  // it can't be shown, so nobody would ever close it
    show_reward_window({kHero, things(1)});
    tick(2);
    EXPECT_EQ(cells(), 2);
}

TEST_F(RewardTest, WhatWentToTheMailIsToldFirst) {
    show_reward_window({things(2, 3)});
    EXPECT_FALSE(is_reward_window_show());
    EXPECT_TRUE(tap("btn_ok"));
    EXPECT_TRUE(is_reward_window_show());
    remove_reward_window();
    show_reward_window({things(0, 3)});
    EXPECT_TRUE(tap("btn_ok"));
    EXPECT_FALSE(is_reward_window_show());
}

TEST_F(RewardTest, WhatComesWhileTheMailIsToldOfIsShownToo) {
    int closed = 0;
    for (const int64_t count : {1, 2}) {
        popups().show_reward_window(std::vector(static_cast<size_t>(count), things(1, 1)), [&] { ++closed; });
    }
    EXPECT_TRUE(tap("btn_ok"));
    tick(2);
    EXPECT_EQ(cells(), 2) << "the first, in the bag and in the mail";
    tap_outside();
    tick(4);
    EXPECT_EQ(cells(), 4);
    tap_outside();
    EXPECT_EQ(closed, 2);

    show_reward_window({things(1, 1)});
    tick(0.3);
    tap_outside();  // he doesn't care
    show_reward_window({things(0, 1)});
    EXPECT_TRUE(tap("btn_ok"));
    EXPECT_FALSE(is_reward_window_show());
}

TEST_F(RewardTest, NextWindowMayOpenWhileThisOneCloses) {
    show_reward_window({things(1)});
    const Subscription next = events().on(CLOSE_REWARD_LAYER, [] { show_reward_window({things(2)}); });
    remove_reward_window();
    EXPECT_TRUE(is_reward_window_show());
    tick(2);
    EXPECT_EQ(cells(), 1);
}

TEST_F(RewardTest, WordsNeverLieOverWhatWasWon) {
    popups().show_tips_pop("found");
    show_reward_window(std::vector(12, things(1)));
    tick(1);
    popups().show_tips_pop("bought");
    const auto* list = dynamic_cast<const List*>(find("listView"));
    ASSERT_GT(list->count(), 0);
    int seen = 0;
    for (const auto& toast : root->layer(Layer::Message).children()) {
        const Node* ground = toast->name() == "toast" ? toast->find("bkg") : nullptr;
        if (!ground) continue;
        ++seen;
        EXPECT_LT(ground->to_world({0, ground->size().h}).y, list->row(list->count() - 1)->to_world({}).y);
    }
    EXPECT_EQ(seen, 2);
}
