#include "arena/champion/formation.h"

#include "tables/battle_config.h"

namespace {

constexpr int32_t kPieces = 4;  // weapon to shoes; trinket and artifact follow

QvBagHERO contestant_hero(const ChampionHero& record) {
    UserHeroRecord hero{.mHeroLv = record.mHeroLv, .mColor = record.mColor};
    hero.mEquip.resize(kPieces);
    for (const auto [item, place] : record.mEquipList) {
        if (place >= 1 && place <= kPieces) hero.mEquip[static_cast<size_t>(place - 1)].mCfgID = item;
    }
    hero.mEquip.push_back({.mEqType = ETYPE_SPEACIL, .mCfgID = record.mOrnaId});
    UserHeroEquip artifact{ETYPE_ARTIFACT, std::max(record.mArti.mArtiCfgId, 0), record.mArti.mLv};
    for (const auto [relic, count] : record.mArti.mRelicList)
        artifact.relics.push_back({relic, count, static_cast<int32_t>(artifact.relics.size()) + 1});
    hero.mEquip.push_back(std::move(artifact));

    QvBagHERO unit(record.mCfgID, record.mCfgID, false);
    unit.init_from_msg_446(hero);
    return unit;
}

QvBagHERO trained_unit(int32_t id, int32_t level, std::optional<int32_t> command = {}) {
    QvBagHERO unit(id, id, false);
    unit.init_other_from_net(level, command);
    return unit;
}

QvBagHERO contestant_building(const ChampionBuild& record) {
    QvBagHERO unit(record.mCfgID, record.mCfgID, false);
    unit.update_build_base(record.mHeroLv, {});
    unit.init_other_from_net(record.mHeroLv);
    LevelList talents;
    for (const auto [id, level] : record.mTechInfo) talents[id] = level;
    unit.update_build_tech(std::move(talents));
    return unit;
}

}  // namespace

QvPlayerTeam contestant_team(int64_t player, const ChampionFormation& formation) {
    QvPlayerTeam side;
    side.mPlyID = player;
    side.mArchLv = formation.mArcherInfo.mCfgID > 0 ? formation.mArcherInfo.mLv : 0;
    side.mCastleLv = formation.mCastleLv;
    side.set_pk_team_power(formation.mPower);

    QvBatTeam team;
    team.init_team_from_net({.mTeamID = 1, .mKindID = BAT_KND_PvP1, .mstrName = "冠军赛", .mTeamType = TEAM_FOR_DEFEN});
    const auto join = [&](TeamMemberType group, QvBagHERO unit, QvTeamMbr member) {
        member.mDbID = member.mCfgID;
        side.add_player_hero(std::move(unit));
        team.push_team_member(group, member);
    };
    for (const ChampionHero& hero : formation.mHeroList) {
        join(TEAM_TYPE_HERO, contestant_hero(hero),
             {hero.mSlot, 0, hero.mCfgID, hero.mHeroLv, hero.mColor, hero.mPosX, hero.mPosY});
    }
    if (const ChampionLead& lead = formation.mLeadInfo; lead.mCfgID > 0) {
        join(TEAM_TYPE_LEAD, trained_unit(lead.mCfgID, lead.mHeroLv, lead.mLeaderLv),
             {1, 0, lead.mCfgID, lead.mHeroLv, 0, lead.mPosX, lead.mPosY});
    }
    for (int32_t slot = 0; const ChampionArmy& army : formation.mArmyList) {
        join(TEAM_TYPE_EXFORCE, trained_unit(army.mCfgID, army.mHeroLv),
             {++slot, 0, army.mCfgID, army.mHeroLv, 0, army.mPosX, army.mPosY});
    }
    // A building stands on its slot, but a member without any place would end the loading.
    for (int32_t slot = 0; const ChampionBuild& building : formation.mBuildList)
        join(TEAM_TYPE_BUILD, contestant_building(building), {++slot, 0, building.mCfgID, building.mHeroLv, 0, 0, 0});
    side.push_one_team(std::move(team));
    return side;
}
