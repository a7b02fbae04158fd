#include <gtest/gtest.h>

#include "base/log.h"
#include "protocol/champion_team.h"
#include "protocol/gained_items.h"
#include "protocol/gem.h"
#include "protocol/goddess.h"
#include "protocol/guild.h"
#include "protocol/hero_change.h"
#include "protocol/opening_week.h"
#include "protocol/player_info.h"
#include "protocol/recharge.h"
#include "protocol/relic_run_event.h"
#include "protocol/temple.h"
#include "protocol/territory.h"
#include "protocol/training.h"

namespace {

/// The bytes of these fields, each as wide as its type.
template <class... Fields>
std::string wire(Fields... fields) {
    std::string body;
    Stream stream = Stream::writer(body);
    stream(fields...);
    return body;
}

constexpr int64_t L(int64_t number) { return number; }

}  // namespace

/// Messages whose form depends on a kind that they carry.
TEST(Bodies, FollowTheirKind) {
    const struct {
        const char* what;
        std::string is, expected;
    } cases[] = {
        {"a gem's request without an argument", encode(CSDmdOpt{MSG_DMDOPT_LVUP, 4, 5}), wire(1, 4, L(5))},
        {"a hero rises to level 9", encode(JexMsgHeroSendOPT{7, 5, HERO_PRO_LVUP, HeroLvUpOpt{8, 9}}),
         wire(L(7), L(5), int(HERO_PRO_LVUP), 8, 9, 1)},
        {"two heroes are decomposed", encode(JexMsgHeroSendOPT{7, 0, HERO_OPT_DECOM, HeroListOpt{{5, 6}}}),
         wire(L(7), L(0), int(HERO_OPT_DECOM), 2, L(5), L(6), 1)},
        {"a swap names its slot twice",
         encode(JexMsgHeroSendOPT{7, 5, HERO_PRO_REPLACE, HeroReplaceOpt{ETYPE_COMMON, 2, 31, 32, 6}}),
         wire(L(7), L(5), int(HERO_PRO_REPLACE), 1, 2, 31, 32, L(6), 1, 2, 1)},
        {"a hero's power", encode(JexMsgHeroUpdate{7, 5, HERO_PRO_POWER, HeroPower{3, 90}}),
         wire(L(7), L(5), int(HERO_PRO_POWER), 3, L(90))},
        {"all equipment off has no body", encode(JexMsgHeroUpdate{7, 5, HERO_PRO_UNEQUIPALL, {}}),
         wire(L(7), L(5), int(HERO_PRO_UNEQUIPALL))},
        {"a gem's grade costs gems", encode(CSDmdOpt{MSG_DMDOPT_QAUP, 3, 4, DmdOptQaUp{{{1, 2}}, {}, {}}}),
         wire(int(MSG_DMDOPT_QAUP), 3, L(4), 1, 1, L(2), 0, 0)},
        {"a gem changes its hero", encode(CSDmdEqip{5, MSG_HERO_DMDOPT_EQUIPREPLACE, DmdHOptReplace{{}, 6}}),
         wire(L(5), 3, 0, L(6))},
        {"a hero leaves the temple", encode(JexOpHeroMsg{.mOpType = E_HT_TYPE::REMOVEHERO, .mPos = 2, .mHeroID = 5}),
         wire(6, 2, 0)},
        {"priests of the temple", encode(JexHeroInfoChangeAck{2, TemplePriests{{5}}, E_HT_TYPE::LVUP, 1}),
         wire(2, 1, L(5), 5, 1)},
        {"a leader has one number more", encode(JexRltTrainEntityXSC{7, TrainingType::LEAD, {{1, 2, 3}}}),
         wire(L(7), 2, 1, 2, 3)},
        {"an army", encode(JexRltTrainEntityXSC{7, TrainingType::ARMY, {{1, 2, 3}}}), wire(L(7), 4, 1, 2)},
        {"gains come in groups of a kind",
         encode(JexMsgCommonItemGet{.mItemGetWay = PUB_OPT,
                                    .mRewards = {{.mGained = GAINED_ITEM, .mCfgID = 1, .mCount = 2},
                                                 {.mGained = GAINED_ITEM, .mCfgID = 3, .mCount = 4},
                                                 {.mGained = GAINED_GEM, .mCfgID = 5, .mCount = 1, .mDmDLv = 8}}}),
         wire(2, 2, 1, 2, 1, 2, 0, 3, 4, 0, 6, 1, 5, 8, 0, 1, 0, 1, 0, 1)},
        {"power is wider than other values", encode(JexMsgPlayerInfoOP{7, PLAYER_OP_TYPE_EX::POWER, 90, ""}),
         wire(L(7), 1, L(90), 0)},
        {"as a head is not", encode(JexMsgPlayerInfoOP{7, PLAYER_OP_TYPE_EX::HEROICON, 90, ""}), wire(L(7), 2, 90, 0)},
        {"a rebate has no gifts", encode(JexMsgDailyRechargeDataMsgAck{0, RECH_TYPE_PAYFAN, 5, {{1}}, 6, 7}),
         wire(0, 3, 5, 6, 7)},
        {"ten blessings", encode(JexMsgActGoddessOpMsg{GODDESS_BLESS, 53200, 10, {}}), wire(0, 53200, 10)},
        {"a tier of blessings", encode(JexMsgActGoddessOpMsg{GODDESS_TIER, 53200, 0, {3}}), wire(1, 53200, 1, 3)},
        {"expelled members are bare ids", encode(JexMsgUnOPTGet{7, MOPT_KICKOUT, 0, GuildExpelled{{5, 6}}, 8}),
         wire(L(7), 3, 0, 2, L(5), L(6), L(8))},
        {"a contestant without anybody", encode(JexMsg_S2C_1140{0, 9, 1, {.mCastleLv = 5, .mPower = 1000}}),
         wire(0, L(9), 1, 0, 0, 0, 0, 0, 5, L(1000))},
        {"a refusal says no more", encode(JexMsg_S2C_1140{3, 9, 1, {}}), wire(3)},
    };
    for (const auto& one : cases) EXPECT_EQ(one.is, one.expected) << one.what;
}

TEST(Bodies, HeroEquipmentIsOneListInTheOrderOfItsSlots) {
    HeroBagRecord hero;
    for (const int32_t piece : {11, 0, 13, 14}) hero.mEquip.push_back({ETYPE_COMMON, piece});
    hero.mEquip.push_back({ETYPE_SPEACIL, 15});
    hero.mEquip.push_back({ETYPE_ARTIFACT, 16, 160});
    hero.mEquip.push_back({ETYPE_EQUIPDMD, 17, 170});
    HeroBagRecord read;
    std::string body = wire(hero);
    Stream stream = Stream::reader(body);
    stream(read);
    ASSERT_EQ(read.mEquip.size(), 7u);
    EXPECT_EQ(read.mEquip[1].mCfgID, 0);
    EXPECT_EQ(read.mEquip[5].mDbID, 160);
    EXPECT_EQ(read.mEquip[6].mEqType, ETYPE_EQUIPDMD);
}

/// What was read before a thing of an unknown kind is shown, since nothing more of it will come.
TEST(Bodies, UnknownGainEndsTheList) {
    const LogCapture log;
    JexMsgCommonItemGet got;
    ASSERT_TRUE(decode(wire(2, 3, 1, 1, 10, 5, 0, 9, 1, 77, 77, 1, 1, 11, 5, 0, 0, 0, 0), got));
    ASSERT_EQ(got.mRewards.size(), 1u);
    EXPECT_EQ(got.mRewards[0].mCfgID, 10);
    EXPECT_TRUE(got.isLast());
    EXPECT_EQ(log.lines(), 1);
}

TEST(Bodies, UntouchedConstellationStandsAtItsFirstStar) {
    JexGetStarTempleMsgAck stars;
    ASSERT_TRUE(decode(wire(0, 0, 0, 0, 0, 0, 305, 2, 4, 0, 0, 0, 0, 0, 0), stars));
    EXPECT_EQ(stars.starTempleList[4].mStarID, 501);
    EXPECT_EQ(stars.starTempleList[4].mPhase, 1);
    EXPECT_EQ(stars.starTempleList[2].mStarID, 305);
}

/// The list of sites is read with the territory table's help. A site that is missing there ends it, not the paging.
TEST(Bodies, SitesUpToTheFirstUnknownOne) {
    const auto kind_of = [](int32_t site) { return site == 3 ? 0 : site; };
    JxGetLandAbstractMsgAck all;
    ASSERT_TRUE(decode(wire(0, 4, 1, 12, L(5), 2, 6, 700, 3, 1, 1, 1, 9, L(0), 1), all));
    EXPECT_TRUE(all.isLast());
    const LogCapture log;
    const auto sites = all.sites(kind_of);
    ASSERT_EQ(sites.size(), 2u);
    EXPECT_EQ(std::get<TerritoryCityObj>(sites[0].mTerritoryBuild).mOwnerHeroID, 5);
    EXPECT_EQ(sites[1].mMineCoin, 700);
    EXPECT_EQ(log.lines(), 1);

    JxGetLandAbstractMsgAck again;
    again.set_sites(sites, kind_of);
    EXPECT_EQ(encode(again), wire(0, 2, 1, 12, L(5), 2, 6, 700, 0));
}

TEST(Bodies, RoomsOfTheRelicRunTellWhatTheyBring) {
    QvYJSCEvent caves;
    ASSERT_TRUE(decode(wire(0, int(YIJ_EVN_CAVE), 0, 3, 14, 12, 2, 1, 1, 100, 5, 7, 4), caves));
    ASSERT_EQ(caves.mParaEvn.size(), 3u);  // nobody knows the first one, and it has no bytes
    const auto& items = std::get<MsYiJCaveRLT>(caves.mParaEvn[2]).mResult;
    EXPECT_EQ(std::get<MsYiJBoxEvnRLT>(items).mItemAry.at(0).mCount, 5);
    EXPECT_EQ(caves.mLvIdx, 4);

    QvYJSCEvent battle;
    ASSERT_TRUE(decode(wire(0, int(YIJ_EVN_BATTLE), 0, 900, 7, 4), battle));
    EXPECT_EQ(battle.mMapLv, 7);
}

TEST(Bodies, TooManyChangesAreCutOff) {
    JexMsgActSthRewardTaskMsgAck changes;
    changes.mTaskList.resize(60);
    const LogCapture log;
    JexMsgActSthRewardTaskMsgAck read;
    ASSERT_TRUE(decode(encode(changes), read));
    EXPECT_EQ(read.mTaskList.size(), 51u);
    EXPECT_EQ(log.lines(), 1);
}

TEST(Bodies, NumbersOutOfRangeAreTamedAsTheyAreRead) {
    JexGetTrainingEntityMsgAck trained;
    EXPECT_TRUE(decode(wire(L(7), 99, 1000), trained)) << "entities of an unknown kind have no bytes";

    JexMsgUnionGet guild;
    ASSERT_TRUE(decode(encode(JexMsgUnionGet{}), guild));
    EXPECT_EQ(guild.mUnion.uLv, 1);

    QvYJSCEvent room;
    ASSERT_TRUE(decode(wire(1, int(YIJ_EVN_BOX), 0, 1, 3, 11, -2, 12, 0, 13, 4, 1, 1), room));
    EXPECT_EQ(std::get<MsYiJBoxEvnRLT>(room.mParaEvn.at(0)).mItemAry.size(), 1u);
}
