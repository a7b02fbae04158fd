#include "base/log.h"
#include "tables/artifact.h"
#include "tables/item.h"
#include "tables/player_facts.h"
#include "tables/relic.h"
#include "tables/rune_rules.h"
#include "tables/unit.h"
#include "tests/tables/table_files.h"

namespace {

struct Bag : PlayerFacts {
    std::map<int32_t, int64_t> items, relics;

    int64_t get_my_unique_item(int32_t item) const override { return count(items, item); }
    int64_t get_bag_relic(int32_t relic) const override { return count(relics, relic); }
    static int64_t count(const std::map<int32_t, int64_t>& held, int32_t id) {
        const auto found = held.find(id);
        return found == held.end() ? 0 : found->second;
    }
};

struct Items : TableFiles {
    std::shared_ptr<Bag> bag = std::make_shared<Bag>();

    Items() {
        session().put<PlayerFacts>(bag);
        table_of<JXUnitDT>().load_text("UnitID,UnitRace,UnitJob\n10,2,3\n11,1,3\n");
    }
};

}  // namespace

TEST_F(Items, SuitSomeHeroesBetterThanOthers) {
    table_of<JXItemCsv>().load_text(
        "ItemID,ItemRace,ItemJob,ItemHero\n"
        "1,2|1,3|0,\n"   // only for race 2, rather for job 3
        "2,2|0,,11|0\n"  // rather for race 2 and for hero 11
        "3,2,,\n");      // no flag: for everybody
    const auto fit = [](int32_t item, int32_t hero) { return get_item_of(item)->getEquipType(hero); };
    EXPECT_EQ(fit(1, 10), 6);
    EXPECT_EQ(fit(1, 11), 0);
    EXPECT_EQ(fit(2, 10), 2);
    EXPECT_EQ(fit(2, 11), 7);
    EXPECT_EQ(fit(3, 10), 1);
    EXPECT_EQ(fit(3, 99), 0);
}

TEST_F(Items, DoWhatTheirPositionSays) {
    table_of<JXItemCsv>().load_text(
        "ItemID,ItemKind,ItemPos,ItemAttr,AddCdt1,AddCdtKind1,AddAttr1,MaxStack\n"
        "1,2,35,,,,,\n2,2,9,,,,,\n3,2,90,,,,,\n4,3,1,\"101,5,2,0|101,9,2,0\",1,3,\"102,1,2,0|bad\",5\n5,6,2,,,,,\n");
    EXPECT_TRUE(get_item_of(1)->is_selectfunc_item());
    EXPECT_TRUE(get_item_of(2)->is_usefunc_item());
    EXPECT_TRUE(get_item_of(3)->is_mul_item());
    EXPECT_FALSE(get_item_of(3)->is_usefunc_item());
    const JXItemCsv& sword = *get_item_of(4);
    EXPECT_EQ(sword.get_func_id(), -1);
    EXPECT_EQ(sword.get_item_prop(101)->mAttVal, 9);
    EXPECT_EQ(sword.get_item_up_prop(0, 101)->mAttVal, 5);
    ASSERT_EQ(sword.mSubAtr.size(), 1u);
    EXPECT_EQ(sword.mSubAtr[0].split_item_atrs(false).size(), 1u);
    EXPECT_EQ(get_item_of(1)->mMaxStack, -1);
    ASSERT_EQ(get_all_djqB().size(), 1u);
    EXPECT_TRUE(get_all_djqA().empty());
}

TEST_F(Items, RelicsAreMadeOfFragmentsAndLowerRelics) {
    table_of<RelicCsv>().load_text(
        "RelicID,ApplyProps,CompSP,CompRelics\n1,106001,10,\n2,106001,5,\"1,2|0,3|\"\n3,106001,1,\"3,1\"\n");
    bag->items[ARTIFACT_SP] = 14;
    EXPECT_EQ(get_artiSp_needed(2, 2), 50);
    EXPECT_EQ(get_relic_comState(2).state, RSTATE_UNCOMPOSE);
    EXPECT_EQ(get_relic_comState(2).fragments, 25);
    bag->relics[1] = 1;
    EXPECT_EQ(get_relic_comState(2).fragments, 15);
    bag->items[ARTIFACT_SP] = 15;  // what is missing can be made on the way
    EXPECT_EQ(get_relic_comState(2).state, RSTATE_COMPOSE);
    EXPECT_EQ(get_relic_state(1, 1).state, RSTATE_EQUIP);

    const LogCapture log;
    EXPECT_EQ(get_artiSp_needed(3, 1), 1);  // needs itself
    EXPECT_EQ(log.lines(), 1);

    table_of<ArtifactCsv>().load_text("ArtifactID,ArtifactLv,ActPart1,ActPart2\n50,1,1|1,2|1\n50,0,,\n51,0,,\n");
    EXPECT_EQ(get_artifact_list().size(), 2u);
    EXPECT_EQ(get_artifact_data(50)->mArtifactLv, 1);
    EXPECT_TRUE(isCanComplex(50));  // the first relic is there, the second takes 15
    bag->items[ARTIFACT_SP] = 14;
    EXPECT_FALSE(isCanComplex(50));
    EXPECT_FALSE(isCanComplex(99));
}

TEST_F(Items, RuneSlotsAreNurturedBeforeTheyGainAStar) {
    table_of<RuneCsvStarUp>().load_text(
        "NouAttrGr,RuneStar,Lmt,AddAttr,EachAttr\n"
        "7,0,1,\"101,100,2,0|102,10,2,0\",\"101,30,2,0|102,5,2,0\"\n"
        "7,1,9,\"101,100,2,0\",\"101,30,2,0\"\n7,10,0,\"101,100,2,0\",\"101,30,2,0\"\n");
    const RuneCsvCompose rune{.mRuneBasicAttr = read_attr_operations("101,1,2,0|102,1,2,0"), .mNouAttrGr = 7};
    EXPECT_EQ(slot_growth(rune, 0, {{101, 20}}).steps_left, 3 + 2);
    const std::map<int32_t, double> full{{101, 120}, {102, 10}};
    EXPECT_EQ(slot_growth(rune, 0, full).next, SlotGrowth::StarUp);
    EXPECT_EQ(slot_growth(rune, 1, full).next, SlotGrowth::NeedsCastle);
    EXPECT_EQ(slot_growth(rune, 10, {}).next, SlotGrowth::Nurture);
    EXPECT_EQ(slot_growth(rune, 10, full).next, SlotGrowth::Full);
}

TEST_F(Items, RunesAreForgedAndTakeBetterExtras) {
    bag->items = {{1, 100}, {2, 7}, {3, 50}};
    RuneCsvMake recipe{.mBuildCost = {{1, 10}, {2, 2}, {3, 5}}};
    EXPECT_EQ(forgeable_runes(recipe), 3);
    recipe.mBuildCondition = 25;
    EXPECT_EQ(forgeable_runes(recipe), 0);

    table_of<RuneAddAttr>().load_text("AddAttrGroup,Priority\n1,1\n2,2\n3,3\n");
    const RolledExtra present[] = {{1, PROP_MaxHP, 1}, {3, PROP_Attack, 1}};
    EXPECT_FALSE(extra_fits({2, PROP_Attack, 1}, present, 3));  // not beside its better
    EXPECT_TRUE(extra_fits({2, PROP_Attack, 2}, present, 2));
    EXPECT_TRUE(extra_fits({1, PROP_Armor, 1}, present, 3));
    EXPECT_FALSE(extra_fits({1, PROP_Armor, 1}, present, 2));
}

TEST_F(Items, WearTheFrameOfTheirQuality) {
    EXPECT_EQ(quality_frame(4), "icons/icngrade/item/dj_icon_blue.png");
    EXPECT_EQ(quality_badge(4), "icons/icngrade/item/yx_corner_blue.png");
    EXPECT_EQ(quality_badge(3), "icons/icngrade/item/0.png");
    EXPECT_EQ(quality_frame(9), quality_frame(10));
    EXPECT_EQ(race_frame(1), "icons/icnrace/frame/dj_zhongzu_green.png");
    EXPECT_EQ(get_color_table(12), get_color_table(9));
    EXPECT_EQ(get_color_table(0), nullptr);
}
