#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// The tables of the bounce game. They are loaded whenever it starts, not with the others.

/// The missile, by its level.
struct JxBulletInf {
    int32_t mBulLvl = 0;
    int32_t mfSpeed = 100;  // units a second
    int32_t mMtrLvl = 0, mMtrNum = 0;
    std::string mResBul, mHeAnim;

    static constexpr std::string_view kFile = "mygame/ziridiv/txires/CfgTTXi/BulletItem.csv";
    int32_t key() const { return mBulLvl; }
    void read(const CsvRow& row);
};

/// The player's skill, by its level.
struct JxSkillInf {
    int32_t mSklLvl = 1;
    int32_t mBulLvl = 1, mBuyCost = 100, mUpCost = 100;
    double mSpdMul = 0, mJbiMul = 0;  // the shares that it adds to speed and to points

    static constexpr std::string_view kFile = "mygame/ziridiv/txires/CfgTTXi/GameSkill.csv";
    int32_t key() const { return mSklLvl; }
    void read(const CsvRow& row);
};

enum TTXiType : int32_t {
    TYPE_TTXI_NONE = 0,
    TYPE_TTXI_STAR = 1,   // pays at every hit
    TYPE_TTXI_GEMS = 2,   // big: pays when it bursts, and carries a card
    TYPE_TTXI_DAOD = 3,   // the missile flies through it
    TYPE_TTXI_GUARD = 4,  // is only in the way
};

inline constexpr auto kPlainHitSound = "ball_hit1.mp3";

/// How a kind of element looks and sounds.
struct JxTTXiInf {
    int32_t mType = TYPE_TTXI_NONE, mInfID = 0;
    std::string mTypeN, mSfx;
    std::string mAnim;  // shown in place of the pictures
    std::string mImgBkg, mImgBase;
    std::array<std::string, 5> mImghit;
    std::string mhitAnim, mExplode;
    double mfPause = 0;
    std::array<std::string, 3> mIcn;

    static constexpr std::string_view kFile = "mygame/ziridiv/txires/CfgTTXi/TTXianSu.csv";
    int32_t key() const { return mInfID; }
    void read(const CsvRow& row);
    /// Its pictures from the back to the front; none where it has an animation.
    std::vector<std::string> get_img_arry(const std::string& fallback) const;
};

/// One element on the field, with the hits that it can still take.
struct JxTTXiObj {
    int32_t mObjID = 0;
    int32_t mType = TYPE_TTXI_NONE, mResID = 0, mRadius = 32;
    int32_t mHitN = 0, mHitM = 0;  // hits left, and at first; 0: it lasts for ever
    double mhitG = 0, mbomG = 0;   // points for a hit, and for bursting
    PointCell mLucky, mPos;

    void read(const CsvRow& row);
    void mul_some_val(double multiplier);
    int32_t release_hit_count();  // counts a hit and tells how many are left
    bool is_ttxi_obj_die() const { return mHitM > 0 && mHitN < 1; }
    double get_hit_score() const;  // of the hit that was just counted
    bool hit_enabled() const { return mType != TYPE_TTXI_DAOD; }
    bool isBigObj() const { return mType == TYPE_TTXI_GEMS; }
};

using TTXiSpace = std::map<int32_t, JxTTXiObj>;  // by their ids, none of which is ever given twice

struct JxTTXiLvl {
    int32_t mLvlID = 0;
    int32_t mRunTime = 10;             // seconds
    int32_t mSpaceA = 0, mSpaceB = 0;  // the numbers of its layouts
    int32_t mOutHit = 0, mOutGem = 0, mAward = 0, mOutType = 0, mTypeHit = 0;
    double mMultiA = 0, mMultiB = 0;  // between these lies what a layout's points are multiplied with

    static constexpr std::string_view kFile = "mygame/ziridiv/txires/CfgTTXi/TTXiLvl.csv";
    int32_t key() const { return mLvlID; }
    void read(const CsvRow& row);
    double random_mul_val() const;  // never below 1
    TTXiSpace random_ttx_space() const;
};

void load_ttxi_tables();
TTXiSpace load_ttxi_space(int32_t number, double multiplier);

// A level above the highest counts as the highest. The game needs a level and a skill, so where those have no row the
// lowest one serves.
const JxBulletInf* get_bullet_inf(int32_t level);
const JxSkillInf* get_game_skill_inf(int32_t level);
const JxTTXiLvl* get_ttxi_level(int32_t level);
inline const JxTTXiInf* get_ttxi_inf(int32_t kind) { return table_of<JxTTXiInf>().find(kind); }
