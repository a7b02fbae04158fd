#include "device/settings.h"
#include "player/hand_downs.h"
#include "player/little_game.h"
#include "tables/battle_copy.h"
#include "tests/device/device_test.h"

namespace {

/// What formations have told the server since the last look: "733: 6 1" is a change of the name and the heroes.
std::string told() {
    std::string text;
    for (const Packet& packet : get_packet_mgr().failed()) {
        text += std::to_string(packet.id) + ":";
        if (JxCSTeamMdy change; packet.id == change.kId && decode(packet.body, change)) {
            for (const TeamChange& part : change.mChanges) text += " " + std::to_string(part.mType);
        }
        text += "|";
    }
    get_packet_mgr().clear_failed();
    return text;
}

}  // namespace

TEST_F(LittleGame, MembersAsText) {
    const struct {
        std::string_view text;
        std::string slots;
    } cases[] = {
        {"", ""},
        {"1,11,101,5,3|2,12,102,6,4|", "12"},
        {"1,11,101,5,3|2,12|3,13,103,7,2|", "1"},  // the first entry that is too short ends it
        {"|1,11,101,5,3|", ""},
        {"4,11,101,5,3|4,15,105,9,6|", "4"},
        {"x,11,101,5,3|2,12,101,5,3,1,y|4294967299,13,101,5,3|4,14,101,5,3|", "4"},  // no numbers, or too large ones
    };
    for (const auto& one : cases) {
        std::string slots;
        for (const auto& [slot, member] : team_member_parser(one.text)) slots += std::to_string(slot);
        EXPECT_EQ(slots, one.slots) << one.text;
    }
    const TeamGroup placed = team_member_parser("1,11,101,5,3,12.5,7.5,9|2,12,102,6,4,8|");
    EXPECT_EQ(team_members_tostr(placed, false), "1,11,101,5,3,12,8|2,12,102,6,4|");
    EXPECT_EQ(team_members_tostr(placed, true), "");  // the player has neither
}

TEST_F(LittleGame, PlacesInAFormation) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 1), hero(2, ORC, 6, 2), hero(3, ELF, 7, 3)}, .mIsEnd = 1});
    QvBatTeam team = create_new_team(TEAM_FOR_ATACK, BAT_KND_MAIN);
    EXPECT_EQ(team.mName, "编队1");
    EXPECT_EQ(team.add_team_member(TEAM_TYPE_HERO, 2, 1), 2);
    EXPECT_EQ(team.add_team_member(TEAM_TYPE_HERO, 2, 2), 1);  // taken, so the first free one
    EXPECT_EQ(team.add_team_member(TEAM_TYPE_HERO, 9, 3), 3);  // there is no such place
    EXPECT_TRUE(team.remove_from_mbr(TEAM_TYPE_HERO, 3));
    team.mLead[1] = {1, 2001, LEADER};
    EXPECT_EQ(team.add_team_member(TEAM_TYPE_LEAD, 1, 99), 0);  // nobody knows that one
    EXPECT_TRUE(team.has_team_member(TEAM_TYPE_LEAD, 2001));
    EXPECT_EQ(team.add_team_member(TEAM_TYPE_NAME, 1, 1), 0);
    EXPECT_EQ(team.get_member_slot(TEAM_TYPE_LEAD, 5), 1);
    EXPECT_EQ(team.update_team_member(TEAM_TYPE_HERO, 7, 3), -1);
    EXPECT_EQ(team.update_team_member(TEAM_TYPE_HERO, 6, 3), 6);
    EXPECT_TRUE(team.has_same_unit(TEAM_TYPE_HERO, ELF));
    EXPECT_EQ(team.team_member_tostr(TEAM_TYPE_HERO), "1,2,12,6,2|2,1,11,5,1|6,3,11,7,3|");
    EXPECT_TRUE(team.remove_from_team(TEAM_TYPE_HERO, 3));
    EXPECT_FALSE(team.remove_from_mbr(TEAM_TYPE_HERO, 6));
    team.mKindID = BAT_KND_TOWERD;
    EXPECT_EQ(team.get_limit_count(TEAM_TYPE_LEAD), 6);
}

/// What the player has changed and not sent yet survives a reconnect.
TEST_F(LittleGame, ListOfFormations) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 1), hero(2, ORC, 6, 2)}, .mIsEnd = 1});
    const auto team = [](int32_t kind, std::string heroes) {
        return QvTeamDT{.mTeamID = 1, .mKindID = kind, .mstrHero = std::move(heroes)};
    };
    const LogCapture log;
    receive(JxMsgTeamSC{.mTeamDT = {team(BAT_KND_MAIN, "1,1,11,5,1|"), team(0, "")}});
    receive(JxMsgTeamSC{
        .mTeamDT = {team(BAT_KND_PvP1, "1,1,11,5,1|"), team(BAT_KND_TOWERD, ""), team(BAT_KND_MAIN, "1,2,12,6,2|")},
        .mbEnd = 1});  // of two in one list the first stays
    EXPECT_EQ(bag.get_bag_hero(1)->mBatTag, 1);
    EXPECT_EQ(bag.get_bag_hero(2)->mBatTag, 0);

    bag.get_team_by_type(TEAM_FOR_ATACK, BAT_KND_PvP1)->update_team_member(TEAM_TYPE_HERO, 1, 2);
    receive(JxMsgTeamSC{.mTeamDT = {team(BAT_KND_MAIN, "1,2,12,6,2|"), team(BAT_KND_PvP1, "1,1,11,5,1|")}, .mbEnd = 1});
    EXPECT_TRUE(bag.get_main_bat_team()->has_team_member(TEAM_TYPE_HERO, 2));
    EXPECT_TRUE(bag.get_battle_team(BAT_KND_PvP1)->has_team_member(TEAM_TYPE_HERO, 2));
    EXPECT_EQ(bag.get_battle_team(BAT_KND_TOWERD), nullptr);
    EXPECT_EQ(bag.get_bag_hero(2)->mBatTag, 1);
    EXPECT_FALSE(bag.add_bat_team(*bag.get_main_bat_team()));

    bag.get_team_by_type(TEAM_FOR_ATACK, BAT_KND_PvP1)->update_team_member(TEAM_TYPE_HERO, 1, 1);
    EXPECT_TRUE(bag.is_in_standing_team(2));
    EXPECT_FALSE(bag.is_in_standing_team(1));
    QvBatTeam defence = create_new_team(TEAM_FOR_DEFEN, BAT_KND_PvP1);
    defence.update_team_member(TEAM_TYPE_HERO, 1, 1);
    EXPECT_TRUE(bag.add_bat_team(defence) && bag.is_in_standing_team(1));
}

TEST_F(LittleGame, WhoMayNotStayInAFormation) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, TWIN, 5, 1), hero(2, TWIN, 6, 2), hero(3, ELF, 7, 3)}, .mIsEnd = 1});
    for (const int64_t twin : {1, 2}) bag.get_bag_hero(twin)->mSoulConnID = 3;
    QvBatTeam team;
    team.lock_send_to(true);
    for (int32_t hero = 1; hero <= 3; ++hero) team.update_team_member(TEAM_TYPE_HERO, 2 * hero, hero);  // with gaps
    team.mHero[1] = {1, 99, ELF};
    bag.get_bag_hero(2)->mSoulConnKey = 1;  // free of its bond
    team.clear_lost_members();
    EXPECT_FALSE(team.has_team_member(TEAM_TYPE_HERO, 1));
    EXPECT_TRUE(team.has_team_member(TEAM_TYPE_HERO, 2));
    EXPECT_FALSE(team.has_team_member(TEAM_TYPE_HERO, 99));
    EXPECT_TRUE(team.take_team_dirty(TEAM_TYPE_HERO));
    EXPECT_FALSE(team.take_team_dirty(TEAM_TYPE_LEAD));
}

/// Nobody but heroes has a grade, so it isn't asked of the others.
TEST_F(LittleGame, ACopyShutsOutByRaceAndGrade) {
    CopyBatCsv copy;
    copy.mRaceLmt = {2};
    copy.mColorLmt = 2;
    QvBatTeam main, team;
    main.mHero = team_member_parser("1,1,11,5,2|2,2,11,5,1|3,3,12,5,3|4,4,999,5,3|");
    main.mLead = team_member_parser("1,2001,2001,5,0|");
    main.mArmY = team_member_parser("1,4001,4001,5,0|");
    team.clone_remove_limit(main, &copy);
    EXPECT_EQ(team_members_tostr(team.mHero, false), "1,1,11,5,2|");
    EXPECT_EQ(team.mLead.size() + team.mArmY.size(), 2U);
    for (QvBatTeam* one : {&main, &team}) {
        one->clear_mbr_dirtys();
        one->clear_limit_members(&copy);
        EXPECT_EQ(one->take_team_dirty(TEAM_TYPE_HERO), one == &main);
    }
}

TEST_F(LittleGame, ACopyJudgesMembersByTheirPresentGrade) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 3), hero(2, ORC, 6, 1)}, .mIsEnd = 1});
    CopyBatCsv copy;
    copy.mColorLmt = 2;
    QvBatTeam main, team;
    main.mHero = team_member_parser("1,1,11,5,1|2,2,12,6,3|");  // as they were when they were placed
    team.clone_remove_limit(main, &copy);
    EXPECT_EQ(team_members_tostr(team.mHero, false), "1,1,11,5,3|");
}

TEST_F(LittleGame, OfTwoWhoAreBoundToEachOtherOneStays) {
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, TWIN, 5, 1), hero(2, TWIN, 6, 2)}, .mIsEnd = 1});
    QvBatTeam team;
    for (const int32_t twin : {1, 2}) {
        bag.get_bag_hero(twin)->mSoulConnID = 3 - twin;
        team.add_team_member(TEAM_TYPE_HERO, 0, twin);
    }
    EXPECT_TRUE(team.clear_limit_soul());
    EXPECT_EQ(team.team_member_tostr(TEAM_TYPE_HERO), "2,2,13,6,2|");
}

TEST_F(LittleGame, NobodyIsLostWhileUnitsAreOnTheirWay) {
    QvBatTeam team;
    team.push_team_member(TEAM_TYPE_EXFORCE, {1, ARMY, ARMY, 3, 1});
    set_units_awaited(true);
    EXPECT_FALSE(team.remove_lost_members(TEAM_TYPE_EXFORCE));
    EXPECT_EQ(team.team_member_tostr(TEAM_TYPE_EXFORCE), "1,4001,4001,3,1|");
    set_units_awaited(false);
    EXPECT_TRUE(team.remove_lost_members(TEAM_TYPE_EXFORCE));
}

/// A battle may begin meanwhile. Without those who are still to come the team would look weak.
TEST_F(LittleGame, NoPowerIsToldWhileUnitsAreOnTheirWay) {
    jex_net().create(NET_GAME);
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 1)}, .mIsEnd = 1});
    QvBatTeam team = create_new_team(TEAM_FOR_ATACK, BAT_KND_MAIN);
    team.add_team_member(TEAM_TYPE_HERO, 0, 1);
    bag.add_bat_team(std::move(team));
    set_units_awaited(true);
    bag.get_main_bat_team()->update_team_on_battle();
    EXPECT_EQ(told(), "733: 1 2 4 5|");
    set_units_awaited(false);
    EXPECT_EQ(told(), "737:|");
}

TEST_F(LittleGame, TheServerHearsOnlyWhatHasChanged) {
    jex_net().create(NET_GAME);  // never connected: all that is sent stays to be looked at
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 1), hero(2, ORC, 6, 2)}, .mIsEnd = 1});
    HERO_POINT_BY_CFG_ID.answer([](int32_t unit) { return unit == ORC ? 4 : 0; });
    QvBatTeam team = create_new_team(TEAM_FOR_ATACK, BAT_SKND_PvP1);
    team.add_team_member(TEAM_TYPE_HERO, 0, 1);
    team.lock_send_to(true);
    EXPECT_FALSE(team.send_team_to_server());
    team.update_team_on_battle();
    EXPECT_EQ(told(), "733: 1 2 4 5|737:|");

    team.lock_send_to(false);
    EXPECT_TRUE(team.send_team_to_server());
    EXPECT_EQ(told(), "733: 6 1 2 3 4 5|");
    EXPECT_FALSE(team.send_team_to_server());
    team.add_team_member(TEAM_TYPE_HERO, 0, 2);
    team.send_team_to_server();
    EXPECT_EQ(told(), "733: 1|737:|1035:|");

    team.mKindID = 20101;  // a copy: nobody ranks its power
    team.set_team_dirty(TEAM_TYPE_LEAD);
    bag.remove_bag_hero(2);
    team.clear_lost_members();
    EXPECT_EQ(told(), "733: 5|733: 1|");
}

TEST_F(LittleGame, ACopyOfAFormationReportsItsOwnPower) {
    jex_net().create(NET_GAME);
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 5, 1)}, .mIsEnd = 1});
    QvBatTeam attackers, defenders;
    attackers.add_team_member(TEAM_TYPE_HERO, 0, 1);
    attackers.send_team_to_server();
    attackers.lock_send_to(true);
    told();

    defenders.init_from_team(attackers, TEAM_FOR_DEFEN);
    attackers.remove_from_team(TEAM_TYPE_HERO, 1);
    EXPECT_EQ(defenders.get_team_for(), TEAM_FOR_DEFEN);
    EXPECT_TRUE(defenders.is_send_lock() && defenders.has_team_member(TEAM_TYPE_HERO, 1));
    defenders.send_team_power();
    EXPECT_EQ(told(), "737:|");
}

TEST(Formation, SavedOpponent) {
    const TestStorage storage;
    LCSetUserCfgStr("LocalPlayer", "HERO!1,11,101,5,3|!!QUEEN!1,1,1,1,1|!!YJUN!1,31,401,3,2|!!", "");
    QvBatTeam team;
    team.load_local_team();
    EXPECT_EQ(team.mHero.size(), 1u);
    EXPECT_EQ(team.mArmY.size(), 1u);
    EXPECT_TRUE(team.mLead.empty());
}
