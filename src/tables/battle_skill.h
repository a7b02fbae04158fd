#pragma once

#include <string>

#include "tables/table.h"

/// What a skill does in a fight: when it fires, at whom, how it gets there and what happens then. Names, icons and
/// the unit levels at which it grows stand in the skill table.
struct BatSkillCsv {
    int32_t mSkillID = 0;
    std::string mWhen;      // attack, active, start, timer, hit, hurt, kill, death, low, passive
    int32_t mChance = 100;  // percent
    double mCoolDown = 0;   // seconds
    std::string mAim;       // whom: near, front, weak, strong, crowd, far, random, wall; self, friend, friends, castle
    int32_t mCount = 1;     // how many of them
    int32_t mRace = 0;      // it leaves all others alone; 0: it is for everybody
    std::string mShape;     // one, circle, line, all
    double mSize = 0;       // radius or half the width
    double mReach = 0;      // 0: as far as the normal attack
    double mSpeed = 0;      // of the shot; 0 strikes at once
    int32_t mHits = 1;
    double mGap = 0.2;        // seconds between hits
    double mPush = 0;         // how far it throws its victims back
    double mGrowth = 0.08;    // what each skill level adds to its numbers
    std::string mEffects;     // attribute operations on those it reaches,
    std::string mOwnEffects;  // and on who casts it
    std::string mLook;        // how it is painted
    int32_t mAlong = 0;       // of a normal attack: a skill that comes with it and takes no slot

    static constexpr std::string_view kFile = "tables/Config_SkillBat.csv";
    int32_t key() const { return mSkillID; }
    void read(const CsvRow& row);
};
