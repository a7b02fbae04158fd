#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "engine/label.h"
#include "player/change_bag.h"
#include "tables/artifact.h"
#include "tables/gem.h"
#include "tables/hero_grade.h"
#include "tables/item.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/unit.h"
#include "tests/common/windows_test.h"

namespace {

constexpr int32_t GOLD = 1, SWORD = 2, SHARD = 3, RING = 4, RELIC = 50, CROWN = 60, RUNE = 70, GEM = 80;
constexpr int32_t ELF = 11, TOWER = 12;

struct CellsTest : WindowsTest {
    CellsTest() {
        table_of<JXItemCsv>().load_text(
            "ItemID,ItemKind,ItemPos,ItemColor,ItemStar,ItemRace,ItemSp,MaxStack,ItemEquip\n1,1,0,6,0,,,99,\n"
            "2,3,1,9,2,3|0,,,1\n3,1,0,9,0,,3|10,,\n4,4,5,5,0,,,,5\n");
        table_of<RelicCsv>().load_text("RelicID,RelicColor\n50,3\n");
        table_of<ArtifactCsv>().load_text("ArtifactID,ArtifactLv,ArtifactColor\n60,1,8\n60,2,8\n");
        table_of<RuneCsvCompose>().load_text("RuneId,AttrColor\n70,5\n");
        table_of<GemCsv>().load_text("DmdID,JobLm\n80,2\n2,0\n");
        table_of<JXUnitDT>().load_text("UnitID,UnitKind,UnitRace\n11,1,2\n12,8,0\n");
        table_of<HeroGrade>().load_text("UnitType,HeroGrade,GradeColor,HeroStar\n1,1,2,1|0\n1,12,6,1|3\n1,15,7,1|5\n");
        create_battle_bag();
    }

    static std::string text(Node& cell, std::string_view name) {
        const auto* label = dynamic_cast<const Label*>(cell.find(name));
        return label && label->shown() ? label->text() : "";
    }
    template <class Cell>
    Cell& put(Owned<Cell> cell, Vec2 at = {100, 100}) {
        cell->set_position(at);
        return root->layer(Layer::Main).add(std::move(cell));
    }
};

}  // namespace

TEST_F(CellsTest, EveryKindOfThingHasItsLook) {
    const auto look = [](const ItemDT& thing) { return get_item_look(thing).value_or(ItemLook{}); };
    const struct {
        ItemDT thing;
        PoolKind kind;
        const char *count, *glow;
        bool badge;
    } kCases[] = {
        {{.mCfgID = GOLD}, POL_ITEM, "", "", true},
        {{.mCfgID = GOLD, .mCount = 0}, POL_ITEM, "", "", true},
        {{.mCfgID = GOLD, .mCount = 99'999}, POL_ITEM, "99999", "", true},
        {{.mCfgID = GOLD, .mCount = 123'456}, POL_ITEM, "12万", "", true},
        {{.mCfgID = RING, .mCount = 1}, POL_ITEM, "1", "4", false},
        {{.mCfgID = RELIC, .mCount = 123'456}, POL_RELI, "123456", "", false},
        {{.mCfgID = CROWN, .mCount = 1, .mArtiLv = 1}, POL_ARTI, "", "5", true},
        {{.mCfgID = CROWN, .mCount = 2, .mArtiLv = 2}, POL_ARTI, "2", "5", true},
        {{.mCfgID = CROWN, .mArtiLv = 9}, POL_NONE, "", "", false},
        {{.mCfgID = RUNE, .mCount = 3}, POL_RUNE, "", "", false},
        {{.mCfgID = GEM, .mCount = 2}, POL_DMDS, "2", "", false},
        {{.mCfgID = SWORD, .mGrade = 1}, POL_DMDS, "", "", false},  // a grade makes it a gem, whatever its id
        {{.mCfgID = 999}, POL_NONE, "", "", false},
    };
    for (const auto& one : kCases) {
        SCOPED_TRACE(std::to_string(one.thing.mCfgID) + " × " + std::to_string(one.thing.mCount.value_or(-1)));
        const ItemLook shown = look(one.thing);
        EXPECT_EQ(shown.kind, one.kind);
        EXPECT_EQ(shown.count, one.count);
        EXPECT_EQ(shown.glow, one.glow);
        EXPECT_EQ(!shown.badge.empty(), one.badge);
    }
    EXPECT_TRUE(look({.mCfgID = CROWN, .mArtiLv = 1}).behind.ends_with("artifactTg_7.png"));
    EXPECT_EQ(look({.mCfgID = SWORD}).race, 3);

    // Grey, green, blue, purple, orange, red: the higher tier's stars come last.
    const std::map<int32_t, std::string> kRuneStars = {{0, "00 00 00 00 00 "},  {3, "00 00 03 03 03 "},
                                                       {5, "03 03 03 03 03 "},  {7, "03 03 03 04 04 "},
                                                       {25, "02 02 02 02 02 "}, {90, "02 02 02 02 02 "}};
    for (const auto& [stars, tiers] : kRuneStars) {
        std::string shown;
        for (const std::string& star : look({.mCfgID = RUNE, .mStar = stars}).stars) {
            shown += star.substr(star.size() - 6, 2) + " ";
        }
        EXPECT_EQ(shown, tiers) << stars;
    }
}

TEST_F(CellsTest, EachFillShowsOnlyItsThing) {
    ItemNode& cell = put(create_com_node_item({.mCfgID = SHARD, .mCount = 3}, TFRAG_NUM_BAR));
    EXPECT_EQ(text(cell, "Label_38"), "3/10");
    cell.showGou(true);

    cell.updateView({.mCfgID = CROWN, .mArtiLv = 1});
    EXPECT_TRUE(cell.find("behind")->shown());
    EXPECT_FALSE(cell.find("barBg")->shown() || cell.find("spTag")->shown());

    cell.updateView({.mCfgID = GOLD, .mCount = 5});
    cell.setExtreNum(3);
    cell.setExtreNum(3);
    EXPECT_EQ(text(cell, "extraNum") + text(cell, "itemNum"), "3/5");
    EXPECT_FALSE(cell.is_enough() || cell.find("behind")->shown());

    cell.updateView({.mCfgID = GOLD, .mCount = 99});
    EXPECT_EQ(text(cell, "extraNum"), "");
    cell.isMaxNum();
    EXPECT_EQ(text(cell, "itemNum"), "已满");
    cell.setGray();
    EXPECT_EQ(text(cell, "itemNum"), "");
    cell.setNormal();
    EXPECT_EQ(text(cell, "itemNum"), "已满");

    cell.updateView({.mCfgID = 999});
    EXPECT_FALSE(cell.visible());
    cell.updateView({.mCfgID = RUNE});
    EXPECT_TRUE(cell.visible() && cell.getIsSelect());
}

TEST_F(CellsTest, SomeOfAStackCanBeChosen) {
    ItemNode& cell = put(create_com_node_item({.mCfgID = GOLD, .mCount = 2}));
    for (int i = 0; i < 5; ++i) cell.addSelectNum();
    EXPECT_EQ(text(cell, "itemNum"), "2/2");
    EXPECT_FALSE(cell.decreaseSelectNum());
    EXPECT_TRUE(cell.decreaseSelectNum());
    EXPECT_TRUE(cell.decreaseSelectNum());
    EXPECT_EQ(text(cell, "itemNum"), "2");
}

TEST_F(CellsTest, TouchOpensTheCardUnlessTheScreenKnowsBetter) {
    ItemNode& cell = put(create_click_node_item({.mCfgID = GOLD, .mCount = 5}));
    tap({150, 150});
    EXPECT_TRUE(find("ItemBaseTip"));
    tap({150, 150});  // outside of the tip: it goes, and the cell opens the next
    EXPECT_EQ(root->layer(Layer::Bubble).children().size(), 1);
    tap({1000, 1800});
    EXPECT_FALSE(find("ItemBaseTip"));

    int touched = 0;
    cell.getTouchNode().on_click([&] { ++touched; });
    tap({150, 150});
    EXPECT_EQ(touched, 1);
    EXPECT_FALSE(find("ItemBaseTip"));

    cell.isCanClick(true);
    cell.updateView({.mCfgID = RUNE});
    tap({150, 150});
    EXPECT_FALSE(find("ItemBaseTip"));
}

TEST_F(CellsTest, HeroesShowTheLevelThatCounts) {
    HeroNode& cell = put(create_click_node_hero({.mCfgID = ELF, .mHeroLv = 30, .mColor = 12, .mHeroUseLv = 120}));
    EXPECT_EQ(text(cell, "level"), "30级");
    EXPECT_TRUE(cell.find("star_3")->visible() && !cell.find("star_4")->visible());
    cell.updateView({.mCfgID = ELF, .mHeroLv = 30, .mHeroUseLv = 120}, LV_TYPE_VHA);
    EXPECT_EQ(text(cell, "level"), "120级");
    cell.updateView({.mCfgID = TOWER, .mHeroLv = 30, .mHeroUseLv = 120}, LV_TYPE_VHA);
    EXPECT_EQ(text(cell, "level"), "30级");
    cell.updateView({.mCfgID = ELF, .mCount = 2, .mHideLv = true});
    EXPECT_EQ(text(cell, "level") + text(cell, "num"), "2");

    QvBagHERO own(7, ELF);
    own.mTerrAppoint = 1;
    change_battle_bag().mHeros.add(7, own);
    QvBatTeam team;
    team.mHero[1] = {1, 7, ELF};
    change_battle_bag().add_bat_team(team);
    cell.UpdateByBagHero(own);
    EXPECT_EQ(text(cell, "where"), "");
    cell.addLabelTip();
    cell.updateLabelTip();
    EXPECT_EQ(text(cell, "where"), "已上阵");

    int64_t opened = 0;
    SHOW_HERO_DETAIL.answer([&](const HeroDT& hero) { opened = hero.mDbID; });
    tap({150, 150});
    EXPECT_EQ(opened, 7);

    cell.updateView({.mCfgID = 999});
    EXPECT_FALSE(cell.visible());
}

TEST_F(CellsTest, CellsInSmallSlotsShowAllOfThemselves) {
    ItemNode& cell = put(create_com_node_item({GOLD, 5}));
    const float before = cell.getItemNum().style().size;
    cell.fit_into({75, 90});
    EXPECT_EQ(cell.size(), (Size{75, 75}));
    EXPECT_FLOAT_EQ(cell.layout().bounding_box().w, 75);
    EXPECT_GT(cell.getItemNum().style().size, before);
}
