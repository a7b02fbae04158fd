// The collection: every kind of hero that the player has ever had, and the gift for meeting it.

#include "standin/bag.h"
#include "standin/deeds.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"

namespace {

struct KindsMet {
    std::map<int32_t, HandbookHero> by_unit;

    void meet(int32_t unit) { by_unit.try_emplace(unit, HandbookHero{.mCfgID = unit}); }
    void meet_all_of(const Account& account) {
        for (const HeroBagRecord& hero : account.heroes) meet(hero.mHeroId);
    }
};

Refusal take_handbook_reward(StandIn& servers, const JexMsgSendGetRequest& ask) {
    auto& met = servers.account.of<KindsMet>().by_unit;
    const auto kind = met.find(ask.mRewardID);
    if (kind == met.end()) return NOT_REACHED;
    if (ask.mRewardType == HEAD_CLIKED) {
        kind->second.mIsHead = 1;
        return GRANTED;
    }
    if (std::exchange(kind->second.mIsGot, 1) == 1) return ALREADY_TAKEN;
    give(servers, {get_const_price(CHERO_UNLOCKGOT)}, HANDBOOK_OPT);
    return GRANTED;
}

}  // namespace

void answer_handbook(StandIn& servers) {
    Account& account = servers.account;
    KindsMet& met = account.of<KindsMet>();

    servers.for_veteran([&] {  // the gifts of the first hero of each race still wait
        met.meet_all_of(account);
        for (auto& [unit, kind] : met.by_unit) kind.mIsGot = unit % 100 != 1, kind.mIsHead = 1;
    });
    servers.for_newcomer([&] {  // there is nothing new about the faces that he begins with
        met.meet_all_of(account);
        for (auto& [unit, kind] : met.by_unit) kind.mIsHead = 1;
    });
    on_deed(servers, [&](const Done& done) {
        if (done.deed == Deed::HeroGained) met.meet(static_cast<int32_t>(done.what));
    });
    servers.on([&](const JexMsgHeroDrawingsGet& ask) {
        met.meet_all_of(account);
        JexMsgHeroDrawingsInit known{.mUid = ask.mUid};
        for (const auto& [unit, kind] : met.by_unit) known.mHUnLockData.push_back(kind);
        return known;
    });
    servers.on([&](const JexMsgSendGetRequest& ask) {
        return JexMsgGotReward{ask.mRewardType, ask.mRewardID, take_handbook_reward(servers, ask)};
    });
}
