#include "guild/rules.h"

#include <cstdlib>
#include <ctime>

#include "tables/guild/dungeons.h"
#include "tests/game_test.h"

namespace {

struct GuildRules : GameTest {
    GuildRules() { enter(); }
    UnionModel model;
};
using Tags = std::vector<int>;

TEST_F(GuildRules, MenusOfferWhatThePositionAllows) {
    struct Case {
        int32_t position, target;
        Tags management, operations;
    };
    const Tags all{QUIT, SETCHECK, APPROVE, SETINFO};
    for (const Case& c : std::vector<Case>{{UPO_PR, UPO_VP, all, {KICK, APPNOR, APPTED, APPTPR}},
                                           {UPO_PR, UPO_MM, all, {KICK, APPTED, APPTVP, APPTPR}},
                                           {UPO_VP, UPO_ED, all, {KICK, APPNOR}},
                                           {UPO_VP, UPO_PR, all, {}},
                                           {UPO_ED, UPO_MM, {QUIT, APPROVE}, {KICK}},
                                           {UPO_ED, UPO_ED, {QUIT, APPROVE}, {}},
                                           {UPO_MM, UPO_MM, {QUIT}, {}},
                                           {0, UPO_MM, {QUIT}, {}}}) {
        SCOPED_TRACE(testing::Message() << c.position << " on " << c.target);
        const UnionCsvPosition* rights = get_union_position(c.position);
        EXPECT_EQ(management_entries(rights), c.management);
        EXPECT_EQ(member_operations(rights, c.target), c.operations);
        EXPECT_EQ(may_act_on_members(rights), c.management.size() > 1);
    }
}

TEST(GuildSteps, TheLowestLevelGoesByTens) {
    for (const auto [from, step, to] :
         {std::array{1, 1, 10}, {10, 1, 20}, {100, 1, 100}, {10, -1, 1}, {1, -1, 1}, {25, -1, 15}, {15, 1, 20}}) {
        EXPECT_EQ(step_level_limit(from, step), to) << from;
    }
}

TEST_F(GuildRules, TheListIsRankedSearchedAndAppliedTo) {
    model.initReUnionList({{.uId = 1, .uLv = 2, .uMeNum = 5, .uCheck = JOIN_ASK, .uName = "a(%", .uCTime = 9},
                           {.uId = 2, .uLv = 2, .uMeNum = 5, .uCheck = JOIN_ASK, .uName = "a", .uCTime = 3},
                           {.uId = 3, .uLv = 99, .uMeNum = 1, .uCheck = JOIN_CLOSED},
                           {.uId = 4, .uLv = 2, .uMeNum = 6, .uCheck = JOIN_CLOSED}});
    std::vector<int64_t> order;
    for (const Guild& guild : model.getUnionRankList()) order.push_back(guild.uId);
    EXPECT_EQ(order, (std::vector<int64_t>{3, 4, 2, 1}));
    EXPECT_EQ(model.getUnionRankList()[2].rankId, 3);
    EXPECT_EQ(model.getReUnionById(3)->uLv, 10);
    EXPECT_EQ(model.getFindResult("(%").size(), 1u);
    EXPECT_EQ(model.getAkeyApplyId().ids, (std::vector<int64_t>{1, 2}));
    EXPECT_FALSE(model.getAkeyApplyId().isNeedSort);
}

TEST_F(GuildRules, ADamageRankKeepsTheServersPlaces) {
    std::vector<Guild> guilds;
    std::vector<GuildDamage> ranked{{999, 1'000}};  // one that isn't listed
    for (int64_t id = 60; id >= 1; --id) guilds.push_back({.uId = id}), ranked.push_back({id, id});
    model.setUHurtRank(ranked);
    model.initReUnionList(guilds);  // it may come later
    EXPECT_EQ(model.getUHurtRank().list.size(), 50u);
    EXPECT_EQ(model.getUHurtRank().list.front().place, 2);
    EXPECT_EQ(model.getUHurtRank().own->place, 61);

    std::string stages;
    for (const RankRange& stage : get_all_stage_of()) stages += stage.rankStr + " ";
    EXPECT_EQ(stages, "1 2 3 4-5 6-10 11-20 21-50 ");
    EXPECT_TRUE(UGHurtCsv{.mWGrade = 25}.is_claimed(1 << 24));
}

TEST_F(GuildRules, WhoIsAgreedToIsAMemberAlsoWhereHisApplicationHasGoneBefore) {
    model.setUnionData({.uId = 1, .uLv = 1});
    model.initApplyPlayer({{7}});
    model.removeApplyPlayer({{7, 1}, {8, 1}});
    EXPECT_EQ(ids_of(model.members()), (std::vector<int64_t>{7, 8}));
    model.removeApplyPlayer({{9, 0}});
    EXPECT_EQ(model.getUnionData()->uMeNum, 2);
    EXPECT_TRUE(model.getApplyPlayerList().empty());
}

TEST_F(GuildRules, ALairBeginsBeforeItsWaveAndCountsThoseBehind) {
    for (const auto [reached, floors, reported] : {std::array{10, 53, 10}, {2, 60, 3}, {0, 60, 3}}) {
        const QvBatArg battle = *make_guild_battle(BAT_KND_BOSS1, reached);
        EXPECT_EQ(std::ssize(battle.mGuaiAry), floors);
        BattleTally tally;
        tally.mOthers.mWaveRND = 4;
        EXPECT_EQ(std::get<QvBatClubOverMsgArg>(battle.make_over_arg(tally)).mExtern, reported);
    }
}

TEST_F(GuildRules, TheLogGoesByTheDevicesDays) {
    const char* usual = std::getenv("TZ");
    const std::string kept = usual ? usual : "";
    constexpr int32_t kMidnight = 20'000 * 86'400;  // in Greenwich
    for (const auto& [zone, days, label] : {std::tuple{"UTC0", 2u, "一天前"}, {"CST-8", 1u, "今日"}}) {
        setenv("TZ", zone, 1), tzset();
        model.initUnionLogs({{1, kMidnight - 60}, {1, kMidnight + 60}});
        EXPECT_EQ(model.getUnionLogList().size(), days);
        EXPECT_EQ(log_day_label(model.getUnionLogList().back().key, kMidnight + 120), label);
        EXPECT_EQ(log_day_label(kMidnight - 9 * 86'400, kMidnight), "七天前");
    }
    if (usual) {
        setenv("TZ", kept.c_str(), 1);
    } else {
        unsetenv("TZ");
    }
    tzset();
}

TEST(GuildLog, ALineShowsThreeParametersAndNoMarkup) {
    const JournalLine line = fill_journal_line("[%s] %s gave %s coins", {"09:30", "{0xff0000}%s", "500", "7"});
    EXPECT_EQ(line.before + "|" + line.name + "|" + line.after, "[09:30] |{0xff0000}%s| gave 500");
}

}  // namespace
