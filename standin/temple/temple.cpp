#include "standin/temple/temple.h"

#include "protocol/building.h"
#include "standin/bag.h"
#include "standin/castle/steps.h"
#include "standin/deeds.h"
#include "tables/constant.h"
#include "tables/temple/ids.h"
#include "tables/temple/steps.h"
#include "tables/temple_kinds.h"

namespace {

Refusal light_star(StandIn& servers, const JexLightStarMsg& ask) {
    if (ask.mSignType < 1 || ask.mSignType > 5 || !get_star_data(ask.mSignType, ask.mStarID)) return REFUSED;
    TempleStarItem& kept = servers.account.stars.starTempleList[ask.mSignType - 1];
    const StarProgress current{kept.mStarID, kept.mPhase, kept.mLv}, at = star_progress(ask.mStarID, current),
                                                                     target = star_target(at);
    const STAR_ST state = star_state(ask.mStarID, current, servers.account.temple_level);
    if (state == STAR_ST::ST1 || state == STAR_ST::ST4 || ask.mPhase != target.mPhase || ask.mLv != target.mLv)
        return NOT_REACHED;
    if (const Refusal why = take_step(servers, star_step(at), TEMPLET_OPT)) return why;
    kept = {ask.mStarID, ask.mPhase, ask.mLv};
    did(servers, Deed::StarLit);
    return GRANTED;
}

void answer_stars_and_magic(StandIn& servers) {
    Account& account = servers.account;
    servers.on([&](const JexGetStarTempleMsg&) { return account.stars; });
    servers.on([&](const JexLightStarMsg& ask) {
        return JexLightStarMsgAck{light_star(servers, ask), ask.mSignType, {ask.mStarID, ask.mPhase, ask.mLv}};
    });
    servers.on([&](const JexMagicDetailMsg&) {
        JexMagicDetailMsgAck all;
        for (const auto& [race, level] : account.magic)
            all.mStrMagicInfo += std::to_string(race) + "-" + std::to_string(level) + "|";
        return all;
    });
    servers.on([&](const JexMagicUpMsg& ask) {
        if (!account.magic.contains(ask.mMagicID)) return JexMagicUpMsgAck{REFUSED, ask.mMagicID};
        int32_t& level = account.magic[ask.mMagicID];
        const Refusal why = take_step(servers, magic_step(ask.mMagicID, level), LAB_BUILDMAGIC_LEVELUP);
        if (!why) did(servers, Deed::MagicRaised, 1, ++level);
        return JexMagicUpMsgAck{why, ask.mMagicID, level};
    });
}

/// A hero's new grade, and every tenth level of the others, leave crystals before their statue. What a unit has when it
/// is first seen leaves none.
void gather_crystals(Account& account) {
    auto& known = account.of<TempleRecords>().growth;
    const auto note = [&](StatueKind statue, int64_t id, int32_t growth, StatueGift gift) {
        int32_t& given = known.try_emplace(id, growth).first->second;
        for (const ShenXPointCsv* row : get_shenx_points(statue)) {
            if (row->mUniteGrow > given && row->mUniteGrow <= growth) gift.mPoint += row->mPoint;
        }
        given = std::max(given, growth);
        if (gift.mPoint == 0) return;
        account.statues[statue].mPntGets += gift.mPoint;
        account.statues[statue].mShows.push_back(gift);
    };
    for (const HeroBagRecord& hero : account.heroes)
        note(SHENX_HERO, hero.mLogicId, hero.mColor, {hero.mHeroId, hero.mColor, hero.mHeroLv});
    for (const auto& [unit, level] : account.buildings) note(SHENX_BULD, -unit, level / 10, {unit, 1, level});
    for (const auto& [type, statue] : {std::pair{TrainingType::ARMY, SHENX_ARMY}, {TrainingType::LEAD, SHENX_LEAD}}) {
        for (const TrainingEntity& unit : account.trained[type])
            note(statue, -unit.mEntityID, unit.mLv / 10, {unit.mEntityID, 1, unit.mLv});
    }
}

void answer_statues(StandIn& servers) {
    Account& account = servers.account;
    on_deed(servers, [&](const Done& done) {
        if (done.deed != Deed::ItemSpent && done.deed != Deed::ItemGained) gather_crystals(account);
    });
    servers.on([&](const CSShxREQ&) {
        SCShxREQ all{.mIsEnd = 1};
        for (const auto& [kind, statue] : account.statues) all.mStatues.push_back(statue);
        return all;
    });
    servers.on([&](const CSShxLvUP& ask) {
        if (!account.statues.contains(ask.mShxType)) return SCShxLvUP{REFUSED, ask.mShxType};
        int32_t& level = account.statues[ask.mShxType].mLvShenX;
        const Refusal why = take_step(servers, statue_step(ask.mShxType, level), GETWAY_STATUE);
        if (!why) did(servers, Deed::StatueRaised, 1, ++level);
        return SCShxLvUP{why, ask.mShxType, level};
    });
    servers.on([&](const CSShxPick&) {
        for (auto& [kind, statue] : account.statues) {
            if (statue.mPntGets > 0)
                change_item(servers, get_shx_item_id(kind), std::exchange(statue.mPntGets, 0), GETWAY_STATUE);
            statue.mShows.clear();
        }
        return SCShxPick{0};
    });
}

void found_empty_temple(Account& account) {
    for (int32_t position = 0; position < get_const_value(CIDEnum::initSlotCount); ++position) {
        account.temple_cells[position] = {CELL_OPEN, 0, position, 0};
    }
    for (int32_t kind = 1; kind <= 5; ++kind)
        account.stars.starTempleList[kind - 1] = {kind * STAR_BEGIN_INDEX + 1, 1, 0};
    for (int32_t race = 1; race <= 6; ++race) account.magic[race] = 0;
    for (const StatueKind kind : {SHENX_HERO, SHENX_ARMY, SHENX_LEAD, SHENX_BULD})
        account.statues[kind] = {.mShxType = kind};
}

/// A few slots to buy, a star to activate, and crystals whose givers can be seen.
void leave_work_in_temple(Account& account) {
    account.items[ITM_MY_CRYSTAL] = 40, account.items[112001] = 300, account.items[112002] = 130;
    account.stars.starTempleList[1] = {202, STAR_PHASE_MAX, STAR_PHASE_COUNT};
    for (auto& [kind, statue] : account.statues) {
        account.items[get_shx_item_id(kind)] = kind == SHENX_HERO ? 200 : 40;
        statue.mPntGets = 0;
    }
    auto& growth = account.of<TempleRecords>().growth;
    for (size_t i = 0; i < std::min<size_t>(account.heroes.size(), 6); ++i)
        growth[account.heroes[i].mLogicId] = account.heroes[i].mColor - 1;
    for (const auto& [unit, level] : account.buildings) growth[-unit] = level / 10 - 1;
}

}  // namespace

void answer_temple(StandIn& servers) {
    servers.for_newcomer([&] { found_empty_temple(servers.account); });
    servers.for_veteran([&] { leave_work_in_temple(servers.account); });
    answer_crystal(servers);
    answer_stars_and_magic(servers);
    answer_statues(servers);
}
