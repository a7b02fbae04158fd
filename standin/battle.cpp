// Battles of all kinds are allowed and believed, and what the castle earns meanwhile.

#include "protocol/battle.h"

#include "protocol/idle_reward.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "tables/player_tables.h"

namespace {

/// What a won battle brings; later stages bring more.
std::vector<ItemCount> prize(const Account& account) {
    const int64_t stage = account.main_stage;
    return {{100001, 800 + 60 * stage}, {100003, 40 + 3 * stage}, {102001, 100 + 10 * stage}};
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

    servers.on([&](const BatMsgCSStart& ask) {
        BatMsgSCStart start{ask.mUid, ++account.battles, ask.mTeamID, ask.mSvrBat, ask.mIdOfSys};
        const auto* main = std::get_if<QvBatMainStartMsgArg>(&ask.mStarArg);
        if (main && main->mIdStage != account.main_stage + 1) start.mCode = BATTLE_RET_SYSDATA;
        return start;
    });
    servers.on([&](const BatMsgCSOver& ask) {
        if (ask.mVictory == BATTLE_RESULT_WIN) {
            give(servers, prize(account), BATTLE_ADD);
            if (ask.mSvrBat == eBATTLE_COPY_MAIN) ++account.main_stage;
        }
        return BatMsgSCOver{ask.mUid, ask.mBatUID, ask.mSvrBat, ask.mIdOfSys, ask.mRewType, ask.mVictory};
    });
    servers.on([&](const BatMsgCSJump& ask) {
        account.main_stage = std::max(account.main_stage, ask.mStage);
        return BatMsgSCJump{0, ask};
    });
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
