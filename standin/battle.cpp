// Battles: those that the player fights are allowed and believed, those that they leave to the server are played out.
// And what the castle earns meanwhile.

#include "protocol/battle.h"

#include "protocol/idle_reward.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/teams.h"
#include "tables/player_tables.h"

namespace {

/// What a won battle brings; later stages bring more.
std::vector<ItemCount> prize(const Account& account) {
    const int64_t stage = account.main_stage;
    return {{100001, 800 + 60 * stage}, {100003, 40 + 3 * stage}, {102001, 100 + 10 * stage}};
}

/// The player's hand and what the heroes wear make a battle another one than the server's, so a win always counts. But
/// one that the team doesn't get with thrice its strength points to a fault in the client, and is worth a line.
void doubt_win(const Account& account, int32_t formation) {
    const int32_t stage = account.main_stage + 1;
    std::optional<BattleTeam> team = team_of(account, BAT_KND_MAIN, formation);
    if (!team) return;
    team->strength = 3;
    if (play_stage(stage, *team, static_cast<uint64_t>(account.battles)).result == BattleResult::lose)
        log_line("StandIn", {{"stage", stage}}, "unlikely win");
}

ArenSCJump play_quick_challenge(Account& account, const ArenCSJump& ask) {
    ArenSCJump reply{.mResult = 1, .mMyFormID = ask.mMyFormID, .mTgFormID = ask.mTgFormID, .mDstUid = ask.mDstUid};
    const auto own = team_of(account, BAT_KND_PvP1, ask.mMyFormID), other = team_of_neighbour(account, ask.mDstUid);
    if (!own || !other) return reply;
    reply.mResult = 0;
    reply.mWinRlt = play_duel(*own, *other, static_cast<uint64_t>(++account.battles)).won();
    return reply;
}

constexpr int32_t kFastIdles = 6;  // a day
constexpr std::pair<int32_t, int32_t> kFinds[] = {
    {100002, 48}, {102002, 96}, {102005, 24}};  // items, and so many a day

int32_t fast_idles_left(Account& account) {
    const int64_t reset = now_seconds() + daily_reset_in();
    if (std::exchange(account.fast_idles_end, reset) < reset) account.fast_idles = 0;
    return kFastIdles - account.fast_idles;
}

void idle_again(Account& account) { account.idle_since = static_cast<double>(now_seconds()); }

GJMsgSCGet idle(Account& account) {
    if (account.idle_since < 0) account.idle_since = static_cast<double>(now_seconds() - 3 * 3'600);
    const int32_t stage = account.main_stage;
    GJMsgSCGet now{.mCoinDay = 1440 * (40 + 4 * stage), .mHeroExDay = 1440 * (20 + 2 * stage), .mExDay = 1440 * 5};
    now.mGjTime =
        std::min(static_cast<int32_t>(now_seconds() - static_cast<int64_t>(account.idle_since)), now.mMaxTime);
    const auto gathered = [&](int32_t a_day) { return static_cast<int32_t>(int64_t{a_day} * now.mGjTime / kIdleDay); };
    now.mItems = {{100001, gathered(now.mCoinDay)}, {102001, gathered(now.mHeroExDay)}, {100003, gathered(now.mExDay)}};
    for (const auto& [item, a_day] : kFinds) now.mItems.push_back({item, gathered(a_day)});
    std::erase_if(now.mItems, [](const CfgCountPair& item) { return item.mCount <= 0; });
    return now;
}

}  // namespace

void answer_battles(StandIn& servers) {
    Account& account = servers.account;

    const auto formation = std::make_shared<int32_t>();  // of the battle under way
    servers.on([&, formation](const BatMsgCSStart& ask) {
        *formation = ask.mTeamID;
        BatMsgSCStart start{ask.mUid, ++account.battles, ask.mTeamID, ask.mSvrBat, ask.mIdOfSys};
        const auto* main = std::get_if<QvBatMainStartMsgArg>(&ask.mStarArg);
        if (main && main->mIdStage != account.main_stage + 1) start.mCode = BATTLE_RET_SYSDATA;
        return start;
    });
    servers.on([&, formation](const BatMsgCSOver& ask) {
        if (ask.mVictory == BATTLE_RESULT_WIN) {
            give(servers, prize(account), BATTLE_ADD);
            if (ask.mSvrBat == eBATTLE_COPY_MAIN) {
                doubt_win(account, *formation);
                ++account.main_stage;
            }
        }
        return BatMsgSCOver{ask.mUid, ask.mBatUID, ask.mSvrBat, ask.mIdOfSys, ask.mRewType, ask.mVictory};
    });
    servers.on([&](const BatMsgCSJump& ask) {
        account.main_stage = std::max(account.main_stage, ask.mStage);
        return BatMsgSCJump{0, ask};
    });
    servers.on([&](const ArenCSJump& ask) { return play_quick_challenge(account, ask); });
    servers.on([](const BatMsgCSRank& ask) { return BatMsgSCRank{0, ask.mRnkType, 7}; });

    servers.on([&](const GJMsgCSGet&) { return idle(account); });
    servers.on([&](const GJMsgCSPick&) {
        const GJMsgSCGet gathered = idle(account);
        if (gathered.mItems.empty()) return GJMsgSCPick{.mCode = 1};
        for (const CfgCountPair& item : gathered.mItems) change_item(servers, item.mCfgID, item.mCount);
        idle_again(account);
        return GJMsgSCPick{};
    });

    servers.on([&](const FastMsgCSReq&) { return FastMsgSCResu{fast_idles_left(account), kFastIdles, 0}; });
    servers.on([&](const FastMsgCSUseReq&) {
        const int32_t left = fast_idles_left(account);
        const FastGuajiCsv* price = get_fast_guaji(account.fast_idles + 1);
        if (left <= 0 || !price || !pay(servers, price->getCost())) return FastMsgSCUseResu{1, left, kFastIdles, 0};
        ++account.fast_idles;
        const GJMsgSCGet now = idle(account);
        const std::vector<ItemCount> two_hours = {{100001, now.mCoinDay / 12}, {102001, now.mHeroExDay / 12}};
        give(servers, two_hours, TASK_TOUCHED);
        return FastMsgSCUseResu{0, left - 1, kFastIdles, 0};
    });
}
