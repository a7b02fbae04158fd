
#include "player/little_game.h"

TEST_F(LittleGame, ChangesOfHeroesAreToldInTheirOrder) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 1), hero(2, ELF, 1, 1), hero(3, ELF, 1, 1)}, .mIsEnd = 1});
    std::vector<Subscription> listeners;
    const auto hear = [&](const auto& key, const char* word) {
        listeners.push_back(events().on(key, [this, word] { heard += word; }));
    };
    hear(HERO_DATA_EVENT, "data ");
    hear(HERO_NUM_UPDATE, "num ");
    hear(HERO_ALTAR_EVENT, "altar ");
    hear(HERO_ATTR_EVENT, "attr ");
    hear(HERO_WAKE_UPDATE, "wake ");
    hear(HERO_EQUIP_UPDATE, "equip ");
    hear(EVN_REF_TEAM, "team ");
    constexpr int64_t kStranger = 99;
    const struct {
        JexMsgHeroUpdate change;
        const char* told;
        int heroes;
    } cases[] = {
        {{7, 1, HERO_PRO_ADD, HeroAdded{ORC, 1, 1}}, "data num altar ", 3},  // he is there already
        {{7, 2, HERO_PRO_DEL, HeroLevelled{}}, "num wake ", 3},
        {{7, 1, HERO_PRO_LVUP, HeroLevelled{6, 5}}, "data attr altar team ", 3},
        {{7, kStranger, HERO_PRO_LVUP, HeroLevelled{6, 5}}, "attr altar team ", 3},
        {{7, kStranger, HERO_PRO_EQUIP, HeroEquipOpt{{{ETYPE_COMMON, 0, SWORD}}}}, "", 3},
        {{7, 1, HERO_PRO_DMDEQUIP, WornArtifact{}}, "altar equip team ", 3},
        {{7, 1, HERO_PRO_QAUP, HeroPromoted{2, {.mSame = {2}}}}, "data altar num team ", 2},
        {{7, 1, HERO_PRO_WAKEUP, HeroAwakened{1, {3, kStranger}}}, "data data num altar team ", 1},
        {{7, 1, HERO_PRO_UNEQUIPALL}, "", 1},
    };
    for (const auto& [change, told, heroes] : cases) {
        heard.clear();
        receive(change);
        EXPECT_EQ(heard, told) << change.mOptType;
        EXPECT_EQ(bag.mHerosCount, heroes) << change.mOptType;
    }
    EXPECT_EQ(bag.get_bag_hero(1)->mCfgID, ELF);
}

TEST_F(LittleGame, AGemIsFreeWhenItsWearerIsUsedUp) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 1), hero(2, ELF, 1, 1)}, .mIsEnd = 1});
    receive(SCDmdREQ{{{GEM, 5, 1, 0, 1, 1}}, 1});
    for (const JexMsgHeroUpdate& change : {JexMsgHeroUpdate{7, 1, HERO_PRO_QAUP, HeroPromoted{2, {.mSame = {2}}}},
                                           {7, 0, HERO_OPT_DECOM, HeroListOpt{{2}}},
                                           {7, 1, HERO_PRO_WAKEUP, HeroAwakened{1, {2}}}}) {
        receive(JexMsgHeroUpdate{7, 2, HERO_PRO_ADD, HeroAdded{ELF, 1, 1}});
        receive(JexMsgHeroUpdate{7, 2, HERO_PRO_DMDEQUIP, WornArtifact{0, GEM, 5}});
        EXPECT_TRUE(bag.get_bag_dmd(5)->is_dmd_equiped());
        receive(change);
        EXPECT_FALSE(bag.get_bag_dmd(5)->is_dmd_equiped()) << change.mOptType;
    }
}

TEST_F(LittleGame, ASoulThatIsLinkedLeavesTheDefendersWhereItsPartnerStands) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, TWIN, 1, 1), hero(2, ELF, 30, 3)}, .mIsEnd = 1});
    QvBatTeam defenders = create_new_team(TEAM_FOR_DEFEN, BAT_KND_PvP1);
    for (const int64_t unit : {1, 2}) defenders.add_team_member(TEAM_TYPE_HERO, 0, unit);
    bag.add_bat_team(defenders);
    int64_t partner = -1;
    const auto altar = events().on(HERO_ALTAR_EVENT, [&](const JexMsgHeroUpdate& change) {
        partner = std::get<HeroSoulLinked>(change.mBody).mSoulConnID;
    });

    receive(JexMsgHeroUpdate{7, 1, HERO_PRO_SOULCONN, HeroSoulLinked{30, 3, 2, SOUL_ON}});
    EXPECT_EQ(bag.get_bag_hero(2)->mSoulConnID, 1);
    EXPECT_FALSE(bag.get_defence_team(BAT_KND_PvP1)->has_team_member(TEAM_TYPE_HERO, 1));

    receive(JexMsgHeroUpdate{7, 1, HERO_PRO_SOULCONN, HeroSoulLinked{1, 1, 2, SOUL_OFF}});
    EXPECT_EQ(bag.get_bag_hero(1)->mSoulConnID + bag.get_bag_hero(2)->mSoulConnID, 0);
    EXPECT_EQ(partner, 0);
}
