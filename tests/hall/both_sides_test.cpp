// What the player owns is on both sides of the line: whoever changes it, the other one follows, and after a break the
// client has what the server has.

#include "hall/hall_test.h"
#include "hall/holdings.h"
#include "player/bonds.h"
#include "player/change_bag.h"
#include "protocol/gem.h"
#include "protocol/hero_change.h"
#include "protocol/rune.h"
#include "standin/bag.h"
#include "standin/heroes.h"
#include "tables/unit.h"

struct BothSides : HallTest {
    BatOBJBag& bag() { return change_battle_bag(); }
    void expect_equal() { EXPECT_EQ(describe(bag()), describe(servers.account)); }

    template <class Body>
    void change_hero(int64_t hero, HERO_UPDATE_TYPE type, Body body) {
        JexSendMsgToS(JexMsgHeroSendOPT{get_role_id(), hero, type, body});
        pass(0.3);
    }
};

TEST_F(BothSides, ThePlayersChangesReachTheServer) {
    enter_hall();
    pass(1);
    expect_equal();
    const int64_t power = bag().get_main_power();
    const int64_t first = bag().get_main_bat_team()->mHero.at(1).mDbID,
                  other = bag().get_main_bat_team()->mHero.at(2).mDbID;

    change_hero(first, HERO_PRO_LVUP, HeroLvUpOpt{40, 41});
    EXPECT_EQ(bag().get_bag_hero(first)->mHeroLv, 41);
    expect_equal();
    const auto sword = bag().getEquipFitedPos(EP_WEAPON, first);
    ASSERT_TRUE(sword);
    change_hero(first, HERO_PRO_EQUIP, HeroEquipOpt{{{ETYPE_COMMON, 0, sword->mCfgID}}});
    EXPECT_EQ(bag().get_equiped_id(first, EP_WEAPON), sword->mCfgID);
    expect_equal();
    EXPECT_NE(bag().get_main_power(), power);  // the top bar has worked it out anew

    JexSendMsgToS(JexItemFunSendMsg{.mUid = get_role_id(), .mItemId = 121002, .mItemNum = 2});
    pass(0.3);
    expect_equal();

    change_hero(0, HERO_OPT_DECOM, HeroListOpt{{other}});
    expect_equal();
    QvBatTeam& team = *bag().get_main_bat_team();
    team.remove_lost_members(TEAM_TYPE_HERO);
    team.send_team_to_server();
    pass(0.3);
    expect_equal();
}

TEST_F(BothSides, WhatChangedDuringABreakIsThereAfterwards) {
    enter_hall();
    pass(1);
    const int64_t power = bag().get_main_power();
    servers.trouble.gone = true;
    pass(1);

    Account& account = servers.account;
    account.items[ITM_MY_GEMS] = 12;
    account.items.erase(account.items.begin());
    account.heroes[0].mHeroLv = 60;
    worn_by(account.heroes[0], ETYPE_ARTIFACT, 0) = {ETYPE_ARTIFACT, account.artifacts[0].mCfgID,
                                                     account.artifacts[0].mArtiId};
    account.artifacts[0].mHeroId = account.heroes[0].mLogicId;
    account.artifacts.pop_back();
    account.heroes.erase(account.heroes.begin() + 7);
    account.trained[TrainingType::ARMY][0].mLv = 33;
    account.buildings.begin()->second = 14;
    account.relics.pop_back();
    account.runes[1].pop_back();
    account.temple_cells[0].mHeroID = account.heroes[8].mLogicId;
    account.magic[1] = 3;
    account.statues[1].mLvShenX = 4;
    account.bonds.begin()->second = 2;
    account.castle_level = 44;
    account.formations[0].mstrHero =
        account.formations[0].mstrHero.substr(0, account.formations[0].mstrHero.find('|') + 1);

    servers.trouble.gone = false;
    pass(15);
    expect_equal();
    EXPECT_NE(bag().get_main_power(), power);  // the top bar has worked it out anew
}

TEST_F(BothSides, WhatCameAndIsGoneUnheardIsGoneWithTheNextLists) {
    enter_hall();
    pass(1);
    Account& account = servers.account;
    add_hero(servers, account.heroes[0].mHeroId, 3);
    change_item(servers, ITM_MY_GEMS, 5);
    pass(1);
    expect_equal();

    account.heroes.pop_back();
    account.items.erase(ITM_MY_GEMS);
    events().raise(EVN_GETS_EVN);
    pass(15);
    expect_equal();
}

TEST_F(BothSides, AnEditedLineUpIsLostNowhereOnTheWay) {
    enter_hall();
    pass(1);
    QvBatTeam& team = *bag().get_main_bat_team();
    const auto take_out = [&](int32_t slot) { EXPECT_TRUE(team.remove_from_mbr(TEAM_TYPE_HERO, slot)); };
    const auto expect_out = [&](int32_t slot) {
        pass(5);
        EXPECT_FALSE(team.mHero.contains(slot)) << slot;
        expect_equal();
    };
    servers.trouble.late = 1;
    JexSendMsgToS(JxMsgCSTeam{get_role_id()});  // this list will be older than the change
    take_out(1);
    team.send_team_to_server();
    expect_out(1);

    servers.trouble = {.silent = true};  // takes the change, and is gone with it
    take_out(2);
    team.send_team_to_server();
    servers.trouble = {.gone = true};
    pass(1);
    servers.trouble = {};
    expect_out(2);

    take_out(3);
    team.clear_lost_members();  // a battle begins before the panel has closed
    expect_out(3);
}

TEST_F(BothSides, ALineUpThatTheServerHasMissedIsToldAgain) {
    without_mood();
    enter_hall();
    pass(1);
    QvBatTeam& team = *bag().get_main_bat_team();
    servers.on([](const JxCSTeamMdy&) {});
    for (const int32_t slot : {1, 2}) {
        EXPECT_TRUE(team.remove_from_mbr(TEAM_TYPE_HERO, slot));
        team.send_team_to_server();
        pass(12);
    }
    servers.answer_as_usual<JxCSTeamMdy>();
    pass(40);
    EXPECT_FALSE(team.mHero.contains(1) || team.mHero.contains(2));
    expect_equal();
}

TEST_F(BothSides, EachBattleTellsItsLineUpHoweverLongNobodyHasHeardOfIt) {
    without_mood();
    enter_hall();
    QvBatTeam& team = *bag().get_main_bat_team();
    const auto tell = [&](double seconds) {
        const int before = servers.count_asked(JxCSTeamMdy::kId);
        team.update_team_on_battle();
        pass(seconds);
        return servers.count_asked(JxCSTeamMdy::kId) - before;
    };
    servers.on([](const JxCSTeamMdy&) {});
    for (int battle = 0; battle < 30; ++battle) {
        team.remove_from_mbr(TEAM_TYPE_HERO, 1 + battle % 4);
        EXPECT_LT(tell(30), 20);
    }
    EXPECT_EQ(toast(), "") << "he waits for nothing";
    servers.answer_as_usual<JxCSTeamMdy>();
    EXPECT_GE(tell(0.1), 1);
    expect_equal();
}
