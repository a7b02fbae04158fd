#include "player/battle_bag.h"

#include <algorithm>

#include "base/log.h"
#include "base/times.h"
#include "player/castles_held.h"
#include "player/guild_chests.h"
#include "player/hand_downs.h"
#include "player/popups.h"
#include "player/power_news.h"
#include "tables/castle/ids.h"
#include "tables/hero/ids.h"
#include "tables/item.h"
#include "tables/special_items.h"

BatOBJBag& create_battle_bag() {
    const auto bag = std::make_shared<BatOBJBag>();
    session().put<PlayerFacts>(bag);
    return session().put(bag);
}

void BatOBJBag::begin_lists() {
    listed_items_.begin();
    listed_heroes_.begin();
    listed_artifacts_.begin();
    listed_relics_.begin();
    listed_gems_.begin();
    listed_teams_.begin();
    parts_ = {};
    guild_chests().complete = true;
}

// The player

int32_t PlayerProfile::get_role_days() const {
    const int64_t seconds = get_local_time() - mRoleTM;
    return static_cast<int32_t>(std::max<int64_t>(seconds, 0) / 86400) + 1;
}

void PlayerProfile::set_achieve_pt(int32_t points) {
    mAchievePoint = points;
    update_red_dot(RID_BUILD_309009);
}

// From the server

void BatOBJBag::initHeroBag(const JexMsgHeroBagInit& page) {
    const PowerNews news;
    UnitBag::initHeroBag(page);
    if (!page.isLast()) return;
    settle_levels();
    update_dmd_used();
    update_hero_used();
    build_hero_reds();
    events().raise(HERO_EQUIP_UPDATE);
    events().raise(HERO_NUM_UPDATE);
}

void BatOBJBag::build_hero_reds() {
    if (told_ && std::exchange(needHRedInit, false)) init_red_dots(SID_HEROBAG);
}

void BatOBJBag::dump_my_bag() const {
    for (const auto& [id, unit] : mHeros) {
        log_line("BagDump", {{"dbid", id}, {"cfg", unit.mCfgID}, {"Lv", unit.mHeroLv}});
    }
    log_line("BagDump", {{"CastleLv", mCastleLv}});
}

void BatOBJBag::update_hero_used() {
    for (auto& [id, unit] : mHeros) unit.set_hero_batTag(0);
    const QvBatTeam* team = get_main_bat_team();
    if (!team) return;
    for (const TeamMemberType type : kTeamGroups) {
        for (const auto& [slot, member] : *team->get_team_members(type)) {
            if (QvBagHERO* unit = get_bag_hero(member.mDbID)) unit->set_hero_batTag(1);
        }
    }
    events().raise(HERO_DATA_EVENT);
    update_red_dot(RID_HERO_50103);
}

void BatOBJBag::update_dmd_used() {
    for (auto& [id, gem] : mDmds) gem.mHeroID = 0;
    for (const auto& [id, unit] : mHeros) {
        const auto gem = mDmds.find(unit.mEquip[EP_DMDEQUIP - 1].mDbID);
        if (gem != mDmds.end()) gem->second.mHeroID = id;
    }
}

// Across the bags

int64_t BatOBJBag::get_my_unique_item(int32_t item) const {
    if (const QvBagITEM* held = get_bag_item(item)) return held->mCount;
    if (const QvBagEQUIP* held = get_bag_equip(item)) return held->mCount;
    if (const int64_t relics = get_bag_relic(item)) return relics;
    const QvBagArtifact* artifact = get_equip_artifact(item);
    return artifact ? artifact->mCount : 0;
}

std::vector<QvBagEQUIP> BatOBJBag::get_equip_by_hero(int32_t slot, int64_t hero, bool free) const {
    std::vector<QvBagEQUIP> pieces;
    const QvBagHERO* unit = get_bag_hero(hero);
    if (!unit) return pieces;
    const auto fits = [&](const JXItemCsv* row) { return row && row->suits(unit->mCfgID, slot); };
    const auto& items = table_of<JXItemCsv>();
    for (const auto& [id, piece] : mEquip) {
        if (fits(items.find(piece.mCfgID))) pieces.push_back(piece);
    }
    if (free || slot < 1 || slot > EPOS_ALLNUM) return pieces;
    for (const auto& [id, other] : mHeros) {
        const int32_t worn = other.mEquip[static_cast<size_t>(slot) - 1].mCfgID;
        if (id == hero || worn <= 0 || !fits(get_item_of(worn))) continue;
        QvBagEQUIP& piece = pieces.emplace_back(0, worn);
        piece.mCount = 1;
        piece.heroId = id;
    }
    return pieces;
}

std::optional<QvBagEQUIP> BatOBJBag::getEquipFitedPos(int32_t slot, int64_t hero) const {
    const QvBagHERO* unit = get_bag_hero(hero);
    std::optional<QvBagEQUIP> best;
    std::pair<double, int32_t> most;
    for (const QvBagEQUIP& piece : get_equip_by_hero(slot, hero, true)) {
        if (!piece.is_equip_enable(unit->mColor, unit->mHeroUseLv)) continue;
        const auto worth = piece.worth_to(*unit);
        if (!best || worth > most) best = piece, most = worth;
    }
    return best;
}

std::vector<const QvBagHERO*> BatOBJBag::heroes_on_wall() const {
    std::vector<const QvBagHERO*> heroes;
    const QvBatTeam* team = get_main_bat_team();
    if (!team) return heroes;
    for (const auto& [place, member] : team->mHero) {
        if (const QvBagHERO* hero = get_bag_hero(member.mDbID)) heroes.push_back(hero);
    }
    return heroes;
}

int32_t BatOBJBag::get_equiped_id(int64_t hero, int32_t slot) const {
    const QvBagHERO* unit = get_bag_hero(hero);
    const auto worn = unit ? unit->get_hero_equip(slot) : std::nullopt;
    return worn ? worn->mCfgID : 0;
}

bool BatOBJBag::get_equip_pos_state(int64_t hero, int32_t slot) const {
    const QvBagHERO* unit = get_bag_hero(hero);
    return unit && unit->isCanEquipAtPos(slot);
}

bool is_gems_not_enough(int64_t needed) {
    if (get_battle_bag().get_my_unique_item(ITM_MY_GEMS) >= needed) return false;
    show_tips_pop(get_game_text(46000003, "钻石不足"));
    return true;
}

// What the tables' rules ask

ModuleFacts BatOBJBag::module_facts() const {
    ModuleFacts facts = MODULE_FACTS.ask();
    facts.server_time = get_local_time();
    facts.stage = mStageMain;
    facts.player_level = mPlyLvl;
    facts.spirit_level = mVahaState;
    facts.cities = CASTLES_HELD.ask();
    return facts;
}

StrongestHero BatOBJBag::getMaxHeroObj() const {
    std::vector<const QvBagHERO*> heroes;
    for (const auto& [id, unit] : mHeros) {
        if (unit.is_unit_kind(OBJT_HERO)) heroes.push_back(&unit);
    }
    // Of those that the list of heroes shows first
    const auto shown = [](const QvBagHERO* a, const QvBagHERO* b) {
        return a->mBatTag != b->mBatTag ? a->mBatTag > b->mBatTag : comp_unit_all(*a, *b);
    };
    const size_t first = std::min<size_t>(heroes.size(), 7);
    std::partial_sort(heroes.begin(), heroes.begin() + static_cast<ptrdiff_t>(first), heroes.end(), shown);
    StrongestHero strongest{.level = 1};
    for (size_t i = 0; i < first; ++i) {
        const QvBagHERO& hero = *heroes[i];
        if (hero.mHeroLv > strongest.level) strongest = {hero.mCfgID, hero.mColor, hero.mHeroLv};
    }
    return strongest;
}

int32_t BatOBJBag::get_archer_level() const {
    const QvBagHERO* archers = get_bag_hero(mArcherID);
    return archers ? archers->mHeroLv : 0;
}
