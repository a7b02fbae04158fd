#include "hall/hall_test.h"
#include "protocol/building.h"
#include "protocol/formation.h"
#include "protocol/hero.h"
#include "protocol/rune.h"

TEST_F(HallTest, StandsTwoSecondsAfterTheLogin) {
    pass_gate();
    pass(2);
    EXPECT_TRUE(is_data_update());
    EXPECT_EQ(text("curLvl"), "60级");
    EXPECT_TRUE(text("GoldInf/txt_count").ends_with("万"));
    EXPECT_TRUE(find("btmBTN"));
    EXPECT_FALSE(get_battle_bag().get_main_bat_team()->mHero.empty());
}

TEST_F(HallTest, LateHeroesDontEmptyTheFormation) {
    without_mood();
    int refused = 4;
    JexMsgHeroBagInit late{.mIsEnd = 1};
    late.mHeros = {{.mLogicId = 1, .mHeroLv = 1, .mColor = 1, .mHeroId = 1101}};
    servers.on([&](const JexMsgHeroBagGet&) {
        if (--refused <= 0) servers.push(late);
    });
    pass_gate();
    pass(1.8);
    EXPECT_FALSE(is_data_update());
    EXPECT_EQ(servers.count_asked(JxCSTeamMdy::kId), 0);  // nobody has told the server that they are gone
    pass(1);
    EXPECT_TRUE(is_data_update());
}

TEST_F(HallTest, NoPowerIsReportedBeforeTheBuildingsLevelsAreKnown) {
    without_mood();
    std::vector<int32_t> asked;
    servers.on([&](const JexBuildDetailMsg& ask) { asked.push_back(ask.mBuildingID); });
    pass_gate();
    pass(1.3);
    ASSERT_FALSE(asked.empty());
    EXPECT_EQ(servers.count_asked(JxCSTeamPower::kId), 0);
    for (const int32_t building : asked) {
        servers.push(JexBuildDetailMsgAck{.mBuildingID = building, .mLevel = 7, .mUid = get_role_id()});
    }
    pass(0.6);
    EXPECT_TRUE(is_data_update());
    EXPECT_GT(servers.count_asked(JxCSTeamPower::kId), 0);
}

TEST_F(HallTest, WithoutAFormationTheGameIsntEntered) {
    without_mood();
    servers.on([](const JxMsgCSTeam&) {});
    pass_gate();
    pass(8);
    EXPECT_FALSE(is_data_update());
    EXPECT_EQ(servers.count_asked(JxMsgCSTeam::kId), 12);
    EXPECT_TRUE(find("btn_ok"));
}

TEST_F(HallTest, OpensWithTheFormationAloneAndTakesTheRestWhenItComes) {
    servers.on([](const JexMsgHeroBagGet&) {});
    servers.on([](const JexGetBuildMsg&) { return JexGetBuildMsgAck{.mRet = 2}; });
    pass_gate();
    pass(8);
    EXPECT_TRUE(is_data_update());
    const auto power = get_battle_bag().main_power();

    servers.answer_as_usual<JexMsgHeroBagGet>();
    servers.answer_as_usual<JexGetBuildMsg>();
    JexSendMsgToS(JexMsgHeroBagGet{get_role_id()});
    JexSendMsgToS(JexGetBuildMsg{});
    pass(1.5);
    EXPECT_GT(get_battle_bag().main_power(), power);
    EXPECT_EQ(servers.count_asked(JxCSTeamMdy::kId), 0) << "nobody was thrown out meanwhile";
}

TEST_F(HallTest, OpensWithTheMainFormationWhereTheLastPageOfThemDoesntCome) {
    servers.on([this](const JxMsgCSTeam&) { servers.push(JxMsgTeamSC{.mTeamDT = servers.account.formations}); });
    pass_gate();
    pass(8);
    EXPECT_TRUE(is_data_update());
    EXPECT_GT(servers.count_asked(JxCSTeamPower::kId), 0) << "all who stand in it are known";
}

TEST_F(HallTest, HeroesWhoHaveNeverComeKeepTheirPlacesAfterABreak) {
    servers.on([](const JexMsgHeroBagGet&) {});
    pass_gate();
    pass(8);
    const std::string heroes = servers.account.formations.front().mstrHero;
    reconnect();
    pass(40);  // the answer is late, and nothing in doubt any more
    tap("btnStart");
    pass(1);
    EXPECT_EQ(servers.account.formations.front().mstrHero, heroes);
}

TEST_F(HallTest, RunesThatDidntComeAreAskedForOnceMore) {
    without_mood();
    servers.on([](const JexRuneInfoMsg&) {});
    pass_gate();
    pass(0.5);
    servers.answer_as_usual<JexRuneInfoMsg>();
    pass(1.5);
    EXPECT_TRUE(is_data_update());
    EXPECT_EQ(get_battle_bag().get_bag_rune_list(1).size(), servers.account.runes[1].size());
}
