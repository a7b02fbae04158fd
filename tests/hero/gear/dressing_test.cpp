#include "common/hub/game_world.h"
#include "common/hub/red_dot.h"
#include "hero/details.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/artifact.h"
#include "standin/bag.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "tables/artifact.h"
#include "tables/hero/ids.h"
#include "tests/game_test.h"

namespace {

constexpr int64_t kBare = 14, kDressed = 15, kLowGrade = 11;  // of grades 8, 9 and 5
constexpr int32_t kWoodenSword = 501010, kBrickSword = 501030, kWhetstone = 111001, kFineStone = 111002,
                  kStarStone = 111003;
constexpr int32_t kHorn = 610001, kNotes = 610002, kOath = 610006;

class Dressing : public GameTest {
protected:
    static void look_at(int64_t id) {
        createRoleDetailView(id, {}, Page_Equip);
        pass(1);
    }

    static const QvBagHERO& hero(int64_t id) { return *get_battle_bag().get_bag_hero(id); }
    static int32_t worn(int64_t id, int32_t slot) { return get_battle_bag().get_equiped_id(id, slot); }
    static int64_t in_bag(int32_t piece) { return get_battle_bag().mEquip.at(piece).mCount; }
    static const QvBagArtifact& artifact_of(int64_t id) {
        return *get_battle_bag().get_equip_artifact(hero(id).mEquip[EP_ARTIFACT - 1].mDbID);
    }

    static void inlay_places(int first, int last) {
        for (int place = first; place <= last; ++place) {
            tap("relic_" + std::to_string(place));
            tap("btn_com");
        }
    }
};

}  // namespace

TEST_F(Dressing, AHeroIsDressedStrengthenedAndUndressed) {
    enter();
    look_at(kBare);
    const double bare = hero(kBare).get_unit_power();
    double power = bare;
    const auto has_grown = [&] { return std::exchange(power, hero(kBare).get_unit_power()) < power; };
    const int64_t swords = in_bag(kBrickSword);

    tap("item1");
    tap("ListView_6/?木柄短剑/Button_equip");
    EXPECT_EQ(toast(), "装备成功");
    EXPECT_FALSE(find("ListView_6"));
    EXPECT_TRUE(has_grown());

    tap("btn_yjzhuanbei");  // a better sword, and six empty slots
    EXPECT_EQ(asked<JexMsgHeroSendOPT>(), 3);
    EXPECT_EQ(worn(kBare, EP_WEAPON), kBrickSword);
    for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot) EXPECT_NE(worn(kBare, slot), 0) << slot;
    EXPECT_TRUE(has_grown());
    tap("btn_yjzhuanbei");
    EXPECT_EQ(asked<JexMsgHeroSendOPT>(), 3);

    const int32_t his = worn(kDressed, EP_CUIRASS);
    tap("item2");
    tap("btn_3");
    tap("ListView_6/?已装备/Button_replace");
    EXPECT_EQ(worn(kBare, EP_CUIRASS), his);
    EXPECT_EQ(worn(kDressed, EP_CUIRASS), 0);
    EXPECT_TRUE(has_grown());

    tap("item1");
    tap("btn_2");
    tap("btn_strength");
    EXPECT_EQ(toast(), "选中道具积分不足");
    const int64_t gold = owned(ITM_MY_GOLD);
    tap("btn_tianchong");
    tap("btn_tianchong");
    tap("btn_strength");
    EXPECT_EQ(worn(kBare, EP_WEAPON), kBrickSword + 2);
    EXPECT_EQ(gold - owned(ITM_MY_GOLD), get_item_of(kBrickSword)->mUpCost + get_item_of(kBrickSword + 1)->mUpCost);
    EXPECT_TRUE(text("barBgImg").starts_with("0/"));
    EXPECT_TRUE(has_grown());
    go_back();

    tap("btn_yjtuoxia");
    EXPECT_EQ(hero(kBare).get_unit_power(), bare);
    tap("btn_yjzhuanbei");
    EXPECT_GE(hero(kBare).get_unit_power(), power);
    tap("btn_yjtuoxia");
    power = bare;

    tap("item5");
    pass(1);  // the last rows
    tap("ListView_6/?平安扣/Button_equip");
    const int32_t trinket = worn(kBare, EP_JEWELTY);
    tap("item5");
    tap("btn_2");
    EXPECT_EQ(text("panel_2/pTitle"), "强化至2级激活");
    tap("btn_strength");
    EXPECT_EQ(worn(kBare, EP_JEWELTY), trinket + 1);
    go_back();

    tap("item7");
    tap("ListView_6/#1/Button_equip");
    tap("item6");
    tap("list/?学徒的笔记/Button_equip");
    EXPECT_TRUE(find("item7/ENode"));
    EXPECT_EQ(worn(kBare, EP_ARTIFACT), kNotes);
    EXPECT_TRUE(has_grown());

    tap("btn_yjtuoxia");
    for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot)
        EXPECT_FALSE(find("item" + std::to_string(slot) + "/ENode")) << slot;
    EXPECT_EQ(hero(kBare).get_unit_power(), bare);
    EXPECT_EQ(in_bag(kBrickSword), swords - 1);
    EXPECT_EQ(in_bag(kBrickSword + 2), 1);
}

TEST_F(Dressing, WhatMakesAHeroStrongerIsSparedAndPutOnWhateverItsColour) {
    constexpr int32_t kCap = 503024, kBetterCap = 503025, kCapForLater = 513060;
    constexpr int32_t kWeakerCap = 503030;                           // though of a finer colour
    constexpr int32_t kOwnBoots = 514050, kStrangersBoots = 524051;  // whose figures are higher, but not on him
    enter([&] {
        std::erase_if(account.items, [](const auto& held) { return held.first != ITM_MY_GOLD; });
        account.gems.clear();
        for (HeroBagRecord& hero : account.heroes) {
            for (int32_t place = 0; place < EPOS_COMNUM; ++place)
                worn_by(hero, ETYPE_COMMON, place) = {ETYPE_COMMON, 511105 + 1000 * place};
        }
        HeroBagRecord& hero = *find_hero(account, kDressed);
        hero.mHeroLv = 60;
        worn_by(hero, ETYPE_COMMON, EP_WEAPON - 1) = {ETYPE_COMMON, kWoodenSword};
        worn_by(hero, ETYPE_COMMON, EP_HELMET - 1) = {ETYPE_COMMON, kCap};
        worn_by(hero, ETYPE_COMMON, EP_SHOES - 1) = {ETYPE_COMMON, kOwnBoots};
        for (const int32_t piece : {kBetterCap, kWeakerCap, kCapForLater}) account.items[piece] = 1;
    });
    createStrengthTip(kDressed, EP_WEAPON);
    tap("btn_tianchong");
    tap("btn_strength");
    for (const int32_t piece : {kBetterCap, kCapForLater}) EXPECT_TRUE(get_battle_bag().get_bag_equip(piece)) << piece;
    go_back();

    change_item(servers, kStrangersBoots, 1);
    look_at(kDressed);
    for (int i = 0; i < 2; ++i) {
        tap("btn_yjzhuanbei");
        EXPECT_EQ(worn(kDressed, EP_HELMET), kBetterCap);
        EXPECT_EQ(worn(kDressed, EP_SHOES), kOwnBoots);
        tap("btn_yjzhuanbei");
        EXPECT_EQ(toast(), "背包里有更好的装备，英雄升到75级就能换上");
        tap("btn_yjtuoxia");
    }
}

TEST_F(Dressing, WhatIsNoLongerWornLeavesNoWindowBehind) {
    enter();
    look_at(kDressed);
    tap("item2");
    createStrengthTip(kDressed, EP_WEAPON);
    createTrinketStrengthView(kDressed);
    for (HeroEquip& piece : find_hero(account, kDressed)->mEquip) piece.mCfgID = 0;  // and the answer was lost
    reconnect();
    pass(2);
    EXPECT_FALSE(find("btn_1") || find("btn_strength")) << describe_screen();
    createStrengthTip(kDressed, EP_WEAPON);
    change_item(servers, kWhetstone, 1);
    EXPECT_FALSE(find("btn_strength"));
}

TEST_F(Dressing, ALateAnswerClosesOnlyWhatItIsAbout) {
    without_mood();
    enter();
    look_at(kDressed);
    servers.trouble.late = 2;
    tap("item1"), tap("btn_1");
    tap_outside();
    tap("item2");
    EXPECT_TRUE(wait_until([] { return worn(kDressed, EP_WEAPON) == 0; }));
    pass(1);
    EXPECT_TRUE(find("btn_1")) << "the card of another piece";
    tap_outside();

    tap("item1"), tap("ListView_6/?木柄短剑/Button_equip");
    tap_outside();
    tap("item5"), tap("btn_3");
    EXPECT_TRUE(wait_until([] { return worn(kDressed, EP_WEAPON) == kWoodenSword; }));
    pass(1);
    EXPECT_TRUE(find("ListView_6")) << "the list for another slot";
}

TEST_F(Dressing, WhatCantBeDoneSaysWhy) {
    enter([&] { account.items[ITM_MY_GOLD] = 10; });
    look_at(kLowGrade);
    tap("item7");
    EXPECT_EQ(toast(), "英雄品质达到橙+1后开启");
    tap("item1");
    tap("ListView_6/?长夜之牙/Button_equip");
    EXPECT_EQ(toast(), "穿戴受限制");
    go_back();

    createStrengthTip(kDressed, EP_WEAPON);
    tap("btn_tianchong");
    tap("btn_strength");
    EXPECT_EQ(toast(), "金币不足");
    go_back();
    EXPECT_EQ(asked<JexMsgHeroSendOPT>(), 0);

    tap("item1");
    account.items.erase(kWoodenSword);  // and the client doesn't know
    tap("ListView_6/?木柄短剑/Button_equip");
    EXPECT_TRUE(sees("装备失败"));
    EXPECT_TRUE(find("ListView_6"));
}

TEST_F(Dressing, MaterialCarriesAPieceUpItsStars) {
    enter([&] { account.items[kWhetstone] = 7; });
    struct Case {
        int32_t piece;
        int64_t whetstones;  // of 10 points; the first stars take 40 and 48
        int32_t star;
        int64_t points, needed, lost, gold;
    };
    for (const Case& row : {Case{kWoodenSword, 0, 0, 0, 40, 0, 0},
                            {kWoodenSword, 3, 0, 30, 40, 0, 0},
                            {kWoodenSword, 4, 1, 40, 40, 0, 500},
                            {kWoodenSword, 9, 2, 2, 56, 2, 1100}}) {
        const StarClimb climb(row.piece, {{kWhetstone, row.whetstones}});
        EXPECT_EQ(std::tuple(climb.to->mItemStar, climb.points, climb.needed, climb.lost, climb.gold),
                  std::tuple(row.star, row.points, row.needed, row.lost, row.gold));
    }
    const std::vector<ItemDT> stock{
        {.mCfgID = kWhetstone, .mCount = 3}, {.mCfgID = kStarStone, .mCount = 1}, {.mCfgID = kFineStone, .mCount = 1}};
    const StarClimb::Material least_loss{{kWhetstone, 3}, {kFineStone, 1}};
    EXPECT_EQ(StarClimb(kWoodenSword, {}).filled({}, stock), least_loss);
    EXPECT_EQ(StarClimb(kWoodenSword, {{kWhetstone, 9999}}).to->mItemID, kWoodenSword + 5);
    EXPECT_FALSE(StarClimb(kWoodenSword + 5, {}).isCanUp());

    createStrengthTip(kDressed, EP_WEAPON);
    hold("thing_111001", 0.75);
    EXPECT_EQ(text("thing_111001/itemNum"), "3/7");
    hold("thing_111001", 2);
    tap("thing_111001");
    EXPECT_EQ(toast(), "已全部选中");
    tap("thing_111001/selectTag");
    events().raise(HERO_EQUIP_UPDATE);  // late news of whatever somebody wears
    EXPECT_EQ(text("thing_111001/itemNum"), "6/7");
}

TEST_F(Dressing, AStarWhoseAnswerWasLostLeavesNoMaterialChosenForTheNext) {
    enter([&] { account.items[kWhetstone] = 99; });
    createStrengthTip(kDressed, EP_WEAPON);
    tap("btn_tianchong");
    const int32_t sword = worn(kDressed, EP_WEAPON);
    strengthen_piece(servers, *find_hero(account, kDressed), {ETYPE_COMMON, 0, sword, sword + 1, {{kWhetstone, 20}}});
    pass(1);
    EXPECT_EQ(text("thing_111001/itemNum"), "79");
}

TEST_F(Dressing, AnArtifactIsMadeOfRelicsAndPutOn) {
    enter([&] {
        account.artifacts.clear();
        find_hero(account, kDressed)->mEquip.clear();
        find_hero(account, kDressed)->mHeroLv = 120;
        account.relics.clear();
        for (const ItemCount& part : get_artifact_of(kOath, 0)->mActParts) account.relics.push_back({part.mCfgID, 1});
        account.relics[0] = {600011, 1};  // half of what the first part takes
        account.items[ARTIFACT_SP] = 90;
    });
    look_at(kDressed);
    tap("item6");
    tap("ListView_6/?六国之誓/Button_compose");
    tap("btn_ok");
    EXPECT_EQ(toast(), "镶嵌遗物不足！");
    EXPECT_EQ(text("relic_1/txt_sp"), "90");

    tap("relic_1");
    tap("btn_com");
    tap("material_2");
    tap("material_1");
    EXPECT_EQ(text("txt_name"), "断剑尖");
    for (const char* then : {"守誓之刃", "王城之剑"}) {  // each step leads one up
        tap("btn_compose");
        confirm();
        EXPECT_EQ(text("txt_name"), then);
    }
    tap("btn_compose");
    confirm();
    EXPECT_FALSE(find("btn_compose"));
    EXPECT_EQ(owned(ARTIFACT_SP), 0);

    tap("btn_ok");
    EXPECT_TRUE(sees("技能解锁"));
    EXPECT_TRUE(wait_until([] { return worn(kDressed, EP_ARTIFACT) == kOath; }));
    EXPECT_TRUE(get_battle_bag().mRelics.empty());
    tap_outside();
    EXPECT_EQ(text("txt_title"), "神器强化");
}

TEST_F(Dressing, AnArtifactBeyondItsMakerStaysInTheBag) {
    enter([&] {
        account.artifacts.clear();
        find_hero(account, kDressed)->mEquip.clear();
        account.relics.clear();
        for (const ItemCount& part : get_artifact_of(kOath, 0)->mActParts) account.relics.push_back({part.mCfgID, 1});
    });
    look_at(kDressed);
    tap("item6");
    tap("ListView_6/?六国之誓/Button_compose");
    tap("btn_ok");
    EXPECT_TRUE(sees("技能解锁"));
    EXPECT_EQ(asked<JexHeroArtifactOPTSend>(), 0);
}

TEST_F(Dressing, AnArtifactThatComesAfterItsReplyIsShownThen) {
    enter();
    servers.on([](const JexArtifactOPTSend& ask) { return JexArtifactOPTResult{ask.mOptType, ask.mCfgID, 77, 0}; });
    openArtifactUI({.mCfgID = kNotes}, kBare);
    tap("btn_ok");
    EXPECT_FALSE(sees("技能解锁"));
    account.artifacts.push_back({.mCfgID = kNotes, .mArtiId = 77, .mCount = 1, .mLv = 1});
    servers.push(JexArtifactUpdate{{account.artifacts.back()}});
    EXPECT_TRUE(wait_until([] { return worn(kBare, EP_ARTIFACT) == kNotes; }, 3));
    EXPECT_TRUE(sees("技能解锁"));
}

TEST_F(Dressing, AnArtifactOutgrowsItsWearerOnlyAfterAWarning) {
    enter([&] { find_hero(account, kDressed)->mHeroLv = 30; });  // its levels ask for 20, 28 and 36
    look_at(kDressed);
    const int64_t horn = artifact_of(kDressed).mDbID;
    tap("item6");
    tap("btn_2");
    EXPECT_FALSE(find("btn_ok"));
    inlay_places(4, 6);
    tap("btn_note");
    EXPECT_EQ(text("txt_level"), "lv:1");
    tap_outside();
    const double power = hero(kDressed).get_unit_power();
    tap("btn_ok");
    EXPECT_EQ(artifact_of(kDressed).mArtiLv, 2);
    EXPECT_GT(hero(kDressed).get_unit_power(), power) << "though the new level has taken its relics";
    tap_outside();

    inlay_places(1, 6);
    EXPECT_TRUE(sees("36级"));
    tap("btn_ok");
    cancel();
    EXPECT_EQ(artifact_of(kDressed).mArtiLv, 2);
    tap("btn_ok");
    confirm();
    EXPECT_TRUE(sees("技能提升"));
    EXPECT_EQ(get_battle_bag().get_equip_artifact(horn)->mArtiLv, 3);
    EXPECT_EQ(worn(kDressed, EP_ARTIFACT), 0);
}

TEST_F(Dressing, RelicsGoIntoTheShownArtifactAndArtifactsChangeHands) {
    enter();
    const QvBagArtifact notes = *get_battle_bag().get_artifact_by_hero().front();
    openArtifactUI(notes.shown(), kDressed);
    inlay_places(6, 6);
    EXPECT_EQ(get_battle_bag().get_equip_artifact(notes.mDbID)->inlaid_relics().size(), 1u);
    EXPECT_EQ(artifact_of(kDressed).inlaid_relics().size(), 3u);
    int told = 0;
    const auto wall = events().on(EVN_REF_TEAM, [&](TeamMemberType) { ++told; });
    close_windows_over_hall();  // a way to something else leads out
    EXPECT_EQ(told, 1);

    look_at(kBare);
    tap("item6");
    tap("list/?学徒的笔记/Button_equip");
    tap("item6");
    tap("btn_3");
    tap("list/?哨兵的号角/Button_replace");
    EXPECT_EQ(worn(kBare, EP_ARTIFACT), kHorn);
    EXPECT_EQ(worn(kDressed, EP_ARTIFACT), 0);
    tap("item6");
    tap("btn_1");
    EXPECT_EQ(worn(kBare, EP_ARTIFACT), 0);
    EXPECT_FALSE(find("btn_1"));
}

TEST_F(Dressing, DotsLeadToWhatCanBeWornOrMadeBetter) {
    enter([&] {
        std::erase_if(account.items, [](const auto& held) { return held.first != ITM_MY_GOLD; });
        account.artifacts.resize(1);
        account.relics.clear(), account.gems.clear();
    });
    const auto lit = [](int32_t red, int64_t id) {
        pass(1.5);
        return getRedDotState(red, id);
    };
    EXPECT_FALSE(lit(RID_HERO_50106, kBare) || lit(RID_HERO_50106, kDressed));

    change_item(servers, kWoodenSword, 1);
    EXPECT_TRUE(lit(RID_HERO_50115, kBare) && lit(RID_HERO_50114, kBare));
    EXPECT_FALSE(lit(RID_HERO_50115, kDressed));  // his own is better
    change_item(servers, kWhetstone, 100);
    EXPECT_TRUE(lit(RID_HERO_50116, kDressed));
    EXPECT_FALSE(lit(RID_HERO_50116, kBare));

    look_at(kBare);
    tap("btn_yjzhuanbei");
    EXPECT_FALSE(lit(RID_HERO_50115, kBare) || find("btn_yjzhuanbei/redNdNa"));
    EXPECT_TRUE(find("item1/redNdNa")) << "it can be strengthened now";

    change_item(servers, ARTIFACT_SP, 60);
    servers.push(JexRelicUpdate{{{600001, 1}}});
    EXPECT_TRUE(lit(RID_HERO_50129, kBare) && lit(RID_HERO_50113, kBare));
    EXPECT_FALSE(lit(RID_HERO_50113, kLowGrade));  // that slot isn't open yet
    EXPECT_TRUE(lit(RID_HERO_50127, kDressed));    // his artifact takes more relics now
    servers.push(JexArtifactUpdate{{{.mCfgID = kNotes, .mArtiId = 9001, .mCount = 1, .mLv = 1}}});
    EXPECT_TRUE(lit(RID_HERO_50126, kBare));
}
