#include "battle/wall/timed_entry.h"

#include "battle/course/recipe.h"
#include "battle/world/world.h"
#include "device/settings.h"
#include "player/battle_bag.h"
#include "tables/race_job.h"
#include "tables/temple.h"

BattleEntry entry_of(const QvBatEvn& evn) {
    const bool leads = evn.mEvnID == BAT_EVN_LEAD;
    BattleEntry entry{
        .own = evn.mbSelf,
        .unit = evn.mUnit,
        .level = evn.mHeroLv,
        .command = evn.mCmdLv,
        .count = evn.mCount,
        .formation = evn.mEnter,
        .layout = evn.mform,
        .onlookers = evn.mViewG,
        .revives = true,
        .place = {evn.mPlace.x, evn.mPlace.y},
        .properties = leads ? leader_props(evn.mUnit, evn.mCmdLv, evn.mHeroLv) : army_props(evn.mUnit, evn.mHeroLv)};

    const BatOBJBag& bag = get_battle_bag();
    const std::string stars = bag.get_temple_star_atrs(leads ? TEMPLE_STAR_LEAD : TEMPLE_STAR_ARMY);
    if (!stars.empty()) entry.groups.emplace_back("templeStar", stars);
    const ShenXLvUpCsv* statue = bag.get_shenx_cfg(leads ? SHENX_LEAD : SHENX_ARMY);
    if (statue && !statue->mAtrShen.empty()) entry.groups.emplace_back("shenxAtr", statue->mAtrShen);
    for (const AttrGroup& rune : get_slot_rune_atr_ary(leads ? OBJT_LEAD : OBJT_YJUN))
        entry.groups.emplace_back(rune.mNames, rune.mAtrs);
    return entry;
}

void TimedEntries::init_batctrl_evn(const QvBatTeam& team) {
    const auto formation = static_cast<int32_t>(LCGetUserCfgInt("MYform", MY_DEF_FORM));
    double delay = 0;
    if (const QvBagHERO* leader = team.get_team_hero(1, TEAM_TYPE_LEAD)) {
        add_bat_evn({.mEvnID = BAT_EVN_LEAD,
                     .mDelay = delay += 0.5,
                     .mEnter = formation,
                     .mViewG = view_lead,
                     .mCmdLv = leader->get_leader_cmdlv(),
                     .mUnit = leader->get_cfg_id(),
                     .mHeroLv = leader->get_base_level()});
    }
    for (int32_t slot = 1; slot <= MAX_ARMY; ++slot) {
        const QvBagHERO* army = team.get_team_hero(slot, TEAM_TYPE_EXFORCE);
        if (!army) continue;
        add_bat_evn({.mEvnID = BAT_EVN_ARMY,
                     .mDelay = delay += 1,
                     .mEnter = formation,
                     .mform = slot,
                     .mViewG = view_army + slot,
                     .mCount = get_army_counts(army->get_cfg_id()),
                     .mUnit = army->get_cfg_id(),
                     .mHeroLv = army->get_base_level()});
    }
}

void TimedEntries::update_bat_evn(double dt, BattleWorld* world) {
    if (!world) return;
    for (QvBatEvn& evn : mEvnLst) {
        evn.mDelay -= dt;
        if (evn.mDelay <= 0) world->enter_army(entry_of(evn));
    }
    std::erase_if(mEvnLst, [](const QvBatEvn& evn) { return evn.mDelay <= 0; });
}
