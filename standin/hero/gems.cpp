// Gems are worn like artifacts, and gain levels for gold and dust.

#include "protocol/gem.h"

#include <algorithm>

#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "tables/gem.h"
#include "tables/unit.h"

namespace {

NetGem* find_gem(Account& account, int64_t gem) {
    const auto found = std::ranges::find(account.gems, gem, &NetGem::mDbID);
    return found == account.gems.end() ? nullptr : &*found;
}

/// It is of his job or of any, and no finer than he is.
bool suits(const Account& account, const HeroBagRecord& hero, const NetGem& gem) {
    const GemCsv* row = get_dmd_cfg(gem.mCfgID);
    const GemGradeCsv* grade = get_dmd_grade(gem.mGrade);
    const JXUnitDT* unit = get_unit_data(hero.mHeroId);
    if (!row || !grade || !unit || !row->is_real_dmd()) return false;
    return (row->is_any_job() || row->mJobLm == unit->mUnitJob) &&
           may_wear(account, hero, WearLimit({gem.mGrade, grade->mUseLmLv}));
}

Refusal move_gem(StandIn& servers, const CSDmdEqip& ask) {
    HeroBagRecord* hero = find_hero(servers.account, ask.mHeroDb);
    if (!hero) return REFUSED;
    NetGem* gem = nullptr;
    if (ask.mOptfor != MSG_HERO_DMDOPT_UNEQUIP) {
        const auto* on = std::get_if<DmdHOptEquip>(&ask.mOptArg);
        const auto* swap = std::get_if<DmdHOptReplace>(&ask.mOptArg);
        const auto named = on ? on->mOptInf : swap ? swap->mOptInf : std::vector<DmdHOptInf>{};
        gem = named.empty() ? nullptr : find_gem(servers.account, named[0].mDbId);
        if (!gem) return REFUSED;
        if (!suits(servers.account, *hero, *gem)) return NOT_REACHED;
        if (HeroBagRecord* other = find_hero(servers.account, gem->mHeroDb)) wear_gem(servers, *other, nullptr);
    }
    wear_gem(servers, *hero, gem);
    return GRANTED;
}

/// What was asked for a gem that has changed since is refused, so a request that comes twice costs once.
struct GemWork {
    StandIn& servers;
    NetGem& gem;

    Refusal operator()(const DmdOptLvUp& up) const {
        if (up.mCurLv != gem.mDmDLv || up.mNewLv <= up.mCurLv || !get_dmd_lvcfg(up.mNewLv)) return REFUSED;
        const auto price = get_dmd_levels_cost(up.mCurLv, up.mNewLv);
        if (const Refusal why = take_price(servers, price, GETWAY_DMDLVUP)) return why;
        gem.mDmDLv = up.mNewLv;
        return GRANTED;
    }

    Refusal operator()(const DmdOptLvDwn& down) const {
        if (down.mCurLv != gem.mDmDLv || down.mDwnLv < 1 || down.mDwnLv >= down.mCurLv) return REFUSED;
        gem.mDmDLv = down.mDwnLv;
        give(servers, get_dmd_levels_cost(down.mDwnLv, down.mCurLv), GETWAY_DMDLVDOWN);
        return GRANTED;
    }

    template <class Other>
    Refusal operator()(const Other&) const {
        return REFUSED;
    }
};

SCDmdOpt work_gem(StandIn& servers, const CSDmdOpt& ask) {
    // Requests and results number the same operations alike, but for the last one.
    const auto type = ask.mOptType == MSG_DMDOPT_QAAUTO ? UPDATE_DMD_QAAUTO : static_cast<DmdUpdate>(ask.mOptType);
    SCDmdOpt done{REFUSED, type, ask.mDmdID, ask.mDbID, ask.mParam};
    NetGem* gem = find_gem(servers.account, ask.mDbID);
    const GemCsv* row = gem ? get_dmd_cfg(gem->mCfgID) : nullptr;
    if (!row || !row->is_real_dmd()) return done;
    done.mCodes = std::visit(GemWork{servers, *gem}, ask.mParam);
    if (done.mCodes == GRANTED) servers.push(SCRefDmd{{*gem}});
    return done;
}

}  // namespace

void wear_gem(StandIn& servers, HeroBagRecord& hero, NetGem* gem) {
    HeroEquip& worn = worn_by(hero, ETYPE_EQUIPDMD, 0);
    if (!gem && worn.mDbID == 0) return;
    if (NetGem* before = find_gem(servers.account, worn.mDbID)) before->mHeroDb = 0;
    if (gem) gem->mHeroDb = hero.mLogicId;
    worn = {ETYPE_EQUIPDMD, gem ? gem->mCfgID : 0, gem ? gem->mDbID : 0};
    tell_hero_change(servers, hero.mLogicId, gem ? HERO_PRO_DMDEQUIP : HERO_PRO_DMDUNEQUIP,
                     WornArtifact{0, worn.mCfgID, worn.mDbID});
}

void answer_gems(StandIn& servers) {
    Account& account = servers.account;
    servers.on([&](const CSDmdREQ&) {
        in_pages(account.gems, 200, [&](auto some, bool last) { servers.push(SCDmdREQ{std::move(some), last}); });
    });
    servers.on([&](const CSDmdOpt& ask) { return work_gem(servers, ask); });
    servers.on([&](const CSDmdEqip& ask) { return SCDmdEqip{move_gem(servers, ask), ask.mHeroDb, ask.mOptfor}; });
}
