// Gems are worn like artifacts, gain levels for gold and dust, and grades for other gems.

#include "protocol/gem.h"

#include <algorithm>
#include <set>

#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "tables/gem.h"
#include "tables/unit.h"
#include "tables/wear_limit.h"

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

/// New ones that nobody wears.
std::vector<SpareGem> spare_gems(const Account& account) {
    std::vector<SpareGem> spare;
    for (const NetGem& gem : account.gems) {
        if (gem.mHeroDb == 0 && gem.mDmDLv == 1) spare.push_back({gem.mDbID, gem.mCfgID, gem.mGrade, gem.mCount});
    }
    return spare;
}

/// One piece of each place. Only what is left of a stack is told: whoever asked knows what he gave.
void use_up(StandIn& servers, const std::vector<GemPlace>& places) {
    auto& gems = servers.account.gems;
    for (const GemPlace& place : places) {
        NetGem* piece = find_gem(servers.account, place.piece.id);
        if (--piece->mCount > 0) {
            servers.push(SCRefDmd{{*piece}});
        } else {
            gems.erase(gems.begin() + (piece - gems.data()));
        }
    }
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

    Refusal operator()(const DmdOptQaUp& up) const {
        std::vector<SpareGem> spare = spare_gems(servers.account), given;
        for (const auto* named : {&up.mSame, &up.mJobs, &up.mAnys}) {
            for (const DmdQaUpArg& one : *named) {
                const auto piece = std::ranges::find(spare, one.mDbId, &SpareGem::id);
                if (piece == spare.end() || piece->count-- < 1) return TOO_FEW_ITEMS;
                given.push_back({piece->id, piece->gem, piece->grade, 1});
            }
        }
        const auto places = choose_gems({gem.mDbID, gem.mCfgID, gem.mGrade}, given);
        if (places.size() != given.size() || !can_raise_grade(places)) return REFUSED;
        NetGem higher = gem;
        ++higher.mGrade;
        const HeroBagRecord* wearer = find_hero(servers.account, gem.mHeroDb);
        if (wearer && !suits(servers.account, *wearer, higher)) return NOT_REACHED;
        gem = higher;
        use_up(servers, places);
        return GRANTED;
    }

    Refusal operator()(const DmdOptQaDwn& down) const {
        const GemGradeCsv* grade = get_dmd_grade(gem.mGrade);
        if (down.mCurQa != gem.mGrade || down.mDwnQa != gem.mGrade - 1 || !grade || !grade->can_down_grade())
            return REFUSED;
        gem.mGrade = down.mDwnQa;
        give(servers, grade->mDownGet, GETWAY_DMDQADOWN);
        return GRANTED;
    }

    template <class Other>
    Refusal operator()(const Other&) const {
        return REFUSED;
    }
};

/// Whatever new gems can be raised by others, the plainest first. The player is shown what has become of them.
Refusal merge_gems(StandIn& servers) {
    Account& account = servers.account;
    std::set<int64_t> raised;
    for (bool found = true; found;) {
        std::vector<SpareGem> spare = spare_gems(account);
        std::ranges::stable_sort(spare, {}, &SpareGem::grade);
        found = false;
        for (size_t i = 0; i < spare.size() && !found; ++i) {
            const auto places = choose_gems(spare[i], spare);
            if (!(found = can_raise_grade(places))) continue;
            ++find_gem(account, spare[i].id)->mGrade;
            use_up(servers, places);
            raised.insert(spare[i].id);
        }
    }
    JexMsgCommonItemGet shown{.mItemGetWay = GETWAY_DMDQAUP};
    for (const int64_t id : raised) {
        const NetGem* gem = find_gem(account, id);  // none where a later one has used it up
        if (!gem) continue;
        servers.push(SCRefDmd{{*gem}});
        shown.mRewards.push_back(
            {.mGained = GAINED_GEM, .mCfgID = gem->mCfgID, .mCount = 1, .mDmDLv = 1, .mGrade = gem->mGrade});
    }
    if (raised.empty()) return NOT_REACHED;
    servers.push(shown);
    return GRANTED;
}

SCDmdOpt work_gem(StandIn& servers, const CSDmdOpt& ask) {
    // Requests and results number the same operations alike, but for the last one.
    const auto type = ask.mOptType == MSG_DMDOPT_QAAUTO ? UPDATE_DMD_QAAUTO : static_cast<DmdUpdate>(ask.mOptType);
    SCDmdOpt done{REFUSED, type, ask.mDmdID, ask.mDbID, ask.mParam};
    if (ask.mOptType == MSG_DMDOPT_QAAUTO) return done.mCodes = merge_gems(servers), done;
    NetGem* gem = find_gem(servers.account, ask.mDbID);
    const GemCsv* row = gem ? get_dmd_cfg(gem->mCfgID) : nullptr;
    if (!row || !row->is_real_dmd()) return done;
    done.mCodes = std::visit(GemWork{servers, *gem}, ask.mParam);
    if (done.mCodes == GRANTED) servers.push(SCRefDmd{{*find_gem(servers.account, ask.mDbID)}});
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
