// The bonds between heroes.

#include <algorithm>

#include "protocol/bond.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "tables/bond.h"

namespace {

int32_t bond_level(const Account& account, int32_t bond) {
    const auto reached = account.bonds.find(bond);
    return reached == account.bonds.end() ? 0 : reached->second;
}

Refusal raise_bond(StandIn& servers, int32_t bond) {
    Account& account = servers.account;
    const FetterCsv* next = get_fetter_data(bond, bond_level(account, bond) + 1);
    const auto is_held = [&](const FetterCsv::Member& member) {
        return std::ranges::any_of(account.heroes, [&](const HeroBagRecord& hero) {
            return hero.mHeroId == member.mCfgID && hero.mColor >= member.mColor;
        });
    };
    if (!next || !std::ranges::all_of(next->mHeroParts, is_held)) return NOT_REACHED;
    if (const Refusal why = take_price(servers, {next->costItem})) return why;
    account.bonds[bond] = next->mFettersLv;
    did(servers, Deed::BondRaised, 1, next->mFettersLv);
    return GRANTED;
}

}  // namespace

void answer_bonds(StandIn& servers) {
    Account& account = servers.account;

    servers.for_veteran([&] {  // every second bond is still to be tied
        std::erase_if(account.bonds, [](const auto& bond) { return bond.first % 2 == 0; });
    });
    servers.on([&](const JexFettersSend&) {
        JexFettersGet all;
        for (const auto& [bond, level] : account.bonds) all.mFetters.push_back({bond, level});
        return all;
    });
    servers.on([&](const JexFetterUpSend& ask) {
        const Refusal why = raise_bond(servers, ask.mFetterKind);
        return JexFetterUpGet{why, ask.mFetterKind, bond_level(account, ask.mFetterKind), 0};
    });
}
