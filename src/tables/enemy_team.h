/*
 * Holds an enemy team as its table row gives it: units in fixed places, each of them optional, so
 * an empty place keeps its number and those behind it don't move up. Check a place before reading
 * it.
 */
#pragma once

#include <array>
#include <optional>

#include "tables/castle.h"
#include "tables/table.h"

struct PvEUnitDT {
    int32_t mCfgID = 0;
    int32_t mHeroLv = 0;
};
struct PvEHeroDT : PvEUnitDT {
    int32_t mColor = 0;
};
struct PvELeadDT : PvEUnitDT {
    // Not filled from the team's cell, whose level goes to mHeroLv; it stays 1 after reading.
    int32_t mLeaderLv = 1;
};

/// Who defends the enemy's castle. Places count from 1: `mHeros[place - 1]`.
struct PvETeamCsv {
    int32_t id = 0;
    std::array<std::optional<PvEHeroDT>, MAX_GUARD> mHeros;
    std::array<std::optional<PvEUnitDT>, MAX_BUILD> mBuild;
    std::array<std::optional<PvEUnitDT>, MAX_ARMY> mArmY;
    std::optional<PvELeadDT> mLeadDT;
    int32_t mformID = 0;
    int32_t mArchLv = 0, mCastleLv = 0;

    static constexpr std::string_view kFile = "tables/cfgPVE/Config_EnemyHero.csv";
    int32_t key() const { return id; }
    void read(const CsvRow& row);
};

const PvETeamCsv* get_pve_team(int32_t team);
