#pragma once

#include <sstream>

#include "player/battle_bag.h"
#include "player/bonds.h"
#include "standin/account.h"
#include "standin/heroes.h"
#include "tables/unit.h"

// What the player owns, a line for each thing, in the same words for the server's side and the client's.

inline std::string describe(Account& account) {
    std::ostringstream out;
    for (const auto& [id, count] : account.items) out << "item " << id << ": " << count << '\n';
    std::map<int64_t, HeroBagRecord*> heroes;
    for (HeroBagRecord& hero : account.heroes) heroes[hero.mLogicId] = &hero;
    for (auto& [id, hero] : heroes) {
        out << "hero " << id << ": " << hero->mHeroId << ' ' << hero->mHeroLv << ' ' << hero->mColor;
        worn_by(*hero, ETYPE_COMMON, 0);
        for (const HeroEquip& worn : hero->mEquip) out << ' ' << worn.mCfgID;
        out << '\n';
    }
    for (const auto& [type, units] : account.trained) {
        for (const TrainingEntity& unit : units) out << "trained " << unit.mEntityID << ": " << unit.mLv << '\n';
    }
    for (const auto& [id, level] : account.buildings) out << "building " << id << ": " << level << '\n';
    for (const NetRelic& relic : account.relics) out << "relic " << relic.mCfgID << ": " << relic.mCount << '\n';
    for (const NetArtifact& artifact : account.artifacts) {
        out << "artifact " << artifact.mArtiId << ": " << artifact.mLv << ' ' << artifact.mHeroId << '\n';
    }
    for (const NetGem& gem : account.gems) out << "gem " << gem.mDbID << ": " << gem.mDmDLv << '\n';
    for (const auto& [kind, runes] : account.runes) out << "runes " << kind << ": " << runes.size() << '\n';
    for (const auto& [position, cell] : account.temple_cells)
        out << "cell " << position << ": " << cell.mHeroID << '\n';
    for (const auto& [race, level] : account.magic) out << "magic " << race << ": " << level << '\n';
    for (const auto& [kind, statue] : account.statues) out << "statue " << kind << ": " << statue.mLvShenX << '\n';
    for (const auto& [bond, level] : account.bonds) out << "bond " << bond << ": " << level << '\n';
    for (const QvTeamDT& team : account.formations) out << "team " << team.mKindID << ": " << team.mstrHero << '\n';
    out << "castle " << account.castle_level << ", room " << account.hero_room << '\n';
    return out.str();
}

inline std::string describe(const BatOBJBag& bag) {
    std::ostringstream out;
    std::map<int32_t, int64_t> items;
    for (const auto& [id, item] : bag.mItems) items[id] = item.mCount;
    for (const auto& [id, item] : bag.mEquip) items[id] = item.mCount;
    for (const auto& [id, count] : items) out << "item " << id << ": " << count << '\n';
    for (const auto& [id, hero] : bag.mHeros) {
        if (!hero.is_unit_kind(OBJT_HERO)) continue;
        out << "hero " << id << ": " << hero.mCfgID << ' ' << hero.mHeroLv << ' ' << hero.mColor;
        for (const UnitEquipSlot& worn : hero.mEquip) out << ' ' << worn.mCfgID;
        out << '\n';
    }
    for (const int32_t kind : {OBJT_LEAD, OBJT_YJUN, OBJT_ARCHER}) {
        for (const QvBagHERO* unit : bag.get_units_by_kind(kind))
            out << "trained " << unit->mCfgID << ": " << unit->mHeroLv << '\n';
    }
    for (const QvBagHERO* unit : bag.get_units_by_kind(OBJT_BUILD))
        out << "building " << unit->mCfgID << ": " << unit->mBuildLevel << '\n';
    for (const auto& [id, relic] : bag.mRelics) out << "relic " << id << ": " << relic.mCount << '\n';
    for (const auto& [id, artifact] : bag.mArtifacts)
        out << "artifact " << id << ": " << artifact.mArtiLv << ' ' << artifact.mHeroId << '\n';
    for (const auto& [id, gem] : bag.mDmds) out << "gem " << id << ": " << gem.mDmDLv << '\n';
    for (const auto& [kind, runes] : bag.mRunes) out << "runes " << kind << ": " << runes.size() << '\n';
    for (const auto& [position, hero] : bag.mVahaHeroIds) out << "cell " << position << ": " << hero << '\n';
    for (const auto& [race, level] : bag.mMagicInfo) out << "magic " << race << ": " << level << '\n';
    for (const auto& [kind, statue] : bag.mStatues) out << "statue " << kind << ": " << statue.mLvShenX << '\n';
    for (const auto& [bond, level] : bonds().reached) out << "bond " << bond << ": " << level << '\n';
    for (const auto& [kind, teams] : bag.mTeams) {
        for (const QvBatTeam& team : teams)
            out << "team " << kind << ": " << team.team_member_tostr(TEAM_TYPE_HERO) << '\n';
    }
    out << "castle " << bag.mCastleLv << ", room " << bag.mHBagULimit << '\n';
    return out.str();
}
