// What the player owns is on both sides of the line: whoever changes it, the other one follows, and after a break the
// client has what the server has.

#include <sstream>

#include "hall/hall_test.h"
#include "player/bonds.h"
#include "player/special_items.h"
#include "protocol/gem.h"
#include "protocol/hero_change.h"
#include "protocol/rune.h"
#include "standin/bag.h"
#include "standin/heroes.h"
#include "tables/unit.h"

namespace {

std::string describe(Account& account) {
    std::ostringstream out;
    for (const auto& [id, count] : account.items) out << "item " << id << ": " << count << '\n';
    std::map<int64_t, HeroBagRecord*> heroes;
    for (HeroBagRecord& hero : account.heroes) heroes[hero.mLogicId] = &hero;
    for (auto& [id, hero] : heroes) {
        out << "hero " << id << ": " << hero->mHeroId << ' ' << hero->mHeroLv << ' ' << hero->mColor;
        worn_by(*hero, ETYPE_COMMON, 0);
        for (const HeroEquip& worn : hero->mEquip) out << ' ' << worn.mCfgID;
        out << '\n';
    }
    for (const auto& [type, units] : account.trained) {
        for (const TrainingEntity& unit : units) out << "trained " << unit.mEntityID << ": " << unit.mLv << '\n';
    }
    for (const auto& [id, level] : account.buildings) out << "building " << id << ": " << level << '\n';
    for (const NetRelic& relic : account.relics) out << "relic " << relic.mCfgID << ": " << relic.mCount << '\n';
    for (const NetArtifact& artifact : account.artifacts) {
        out << "artifact " << artifact.mArtiId << ": " << artifact.mLv << ' ' << artifact.mHeroId << '\n';
    }
    for (const NetGem& gem : account.gems) out << "gem " << gem.mDbID << ": " << gem.mDmDLv << '\n';
    for (const auto& [kind, runes] : account.runes) out << "runes " << kind << ": " << runes.size() << '\n';
    for (const auto& [position, cell] : account.temple_cells)
        out << "cell " << position << ": " << cell.mHeroID << '\n';
    for (const auto& [race, level] : account.magic) out << "magic " << race << ": " << level << '\n';
    for (const auto& [kind, statue] : account.statues) out << "statue " << kind << ": " << statue.mLvShenX << '\n';
    for (const auto& [bond, level] : account.bonds) out << "bond " << bond << ": " << level << '\n';
    for (const QvTeamDT& team : account.formations) out << "team " << team.mKindID << ": " << team.mstrHero << '\n';
    out << "castle " << account.castle_level << ", room " << account.hero_room << '\n';
    return out.str();
}

std::string describe(BatOBJBag& bag) {
    std::ostringstream out;
    std::map<int32_t, int64_t> items;
    for (const auto& [id, item] : bag.mItems) items[id] = item.mCount;
    for (const auto& [id, item] : bag.mEquip) items[id] = item.mCount;
    for (const auto& [id, count] : items) out << "item " << id << ": " << count << '\n';
    for (const auto& [id, hero] : bag.mHeros) {
        if (!hero.is_unit_kind(OBJT_HERO)) continue;
        out << "hero " << id << ": " << hero.mCfgID << ' ' << hero.mHeroLv << ' ' << hero.mColor;
        for (const UnitEquipSlot& worn : hero.mEquip) out << ' ' << worn.mCfgID;
        out << '\n';
    }
    for (const int32_t kind : {OBJT_LEAD, OBJT_YJUN, OBJT_ARCHER}) {
        for (const QvBagHERO* unit : bag.get_units_by_kind(kind))
            out << "trained " << unit->mCfgID << ": " << unit->mHeroLv << '\n';
    }
    for (const QvBagHERO* unit : bag.get_units_by_kind(OBJT_BUILD))
        out << "building " << unit->mCfgID << ": " << unit->mBuildLevel << '\n';
    for (const auto& [id, relic] : bag.mRelics) out << "relic " << id << ": " << relic.mCount << '\n';
    for (const auto& [id, artifact] : bag.mArtifacts)
        out << "artifact " << id << ": " << artifact.mArtiLv << ' ' << artifact.mHeroId << '\n';
    for (const auto& [id, gem] : bag.mDmds) out << "gem " << id << ": " << gem.mDmDLv << '\n';
    for (const auto& [kind, runes] : bag.mRunes) out << "runes " << kind << ": " << runes.size() << '\n';
    for (const auto& [position, hero] : bag.mVahaHeroIds) out << "cell " << position << ": " << hero << '\n';
    for (const auto& [race, level] : bag.mMagicInfo) out << "magic " << race << ": " << level << '\n';
    for (const auto& [kind, statue] : bag.mStatues) out << "statue " << kind << ": " << statue.mLvShenX << '\n';
    for (const auto& [bond, level] : bonds().reached) out << "bond " << bond << ": " << level << '\n';
    for (const auto& [kind, teams] : bag.mTeams) {
        for (const QvBatTeam& team : teams)
            out << "team " << kind << ": " << team.team_member_tostr(TEAM_TYPE_HERO) << '\n';
    }
    out << "castle " << bag.mCastleLv << ", room " << bag.mHBagULimit << '\n';
    return out.str();
}

}  // namespace

struct BothSides : HallTest {
    BatOBJBag& bag() { return get_battle_bag(); }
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
    int32_t sword = 0;
    for (const QvBagEQUIP& piece : bag().getEquipFitedPos(EP_WEAPON, first, 1)) sword = piece.mCfgID;
    ASSERT_NE(sword, 0);
    change_hero(first, HERO_PRO_EQUIP, HeroEquipOpt{{{ETYPE_COMMON, 0, sword}}});
    EXPECT_EQ(bag().get_equiped_id(first, EP_WEAPON), sword);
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
    pass(5);
    expect_equal();
    EXPECT_NE(bag().get_main_power(), power);  // the top bar has worked it out anew
}
