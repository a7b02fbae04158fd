#include "tables/battle_skill.h"

#include "tables/load_table.h"

void BatSkillCsv::read(const CsvRow& row) {
    mSkillID = row.integer("SkillID");
    mWhen = row.text("When", "active");
    mChance = row.integer("Chance", 100);
    mCoolDown = row.real("CoolDown");
    mAim = row.text("Aim", "near");
    mCount = row.integer("Count", 1);
    mRace = row.integer("Race");
    mShape = row.text("Shape", "one");
    mSize = row.real("Size");
    mReach = row.real("Reach");
    mSpeed = row.real("Speed");
    mHits = row.integer("Hits", 1);
    mGap = row.real("Gap", 0.2);
    mPush = row.real("Push");
    mGrowth = row.real("Growth", 0.08);
    mEffects = row.text("Effects");
    mOwnEffects = row.text("OwnEffects");
    mLook = row.text("Look");
    mAlong = row.integer("Along");
}

template void load_table<BatSkillCsv>();
