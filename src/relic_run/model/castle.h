#pragma once

#include <cstdint>

inline constexpr double YJI_HP_FLAG = -100;  // this life or less: nothing has hit the castle yet

/// The castle of a run. What it has lost in one battle it lacks in the next.
class RunCastle {
public:
    RunCastle() = default;
    RunCastle(int32_t level, double life, double bonus, int32_t revives);

    int32_t level() const { return mCasleLv; }
    double get_castle_max_hp() const;  // a tenth more for every revive
    double get_castle_defense() const;
    double get_castle_attack() const;
    double get_castle_ab() const;

    double get_castle_server_hp() const { return mHPCasle; }
    double run_hp() const;  // with the bonus: what it begins the next battle with
    double share() const;   // the same, from 0 to 1
    bool is_castle_die() const { return run_hp() <= 0; }

    /// A share of its full life, for the next battle only. A negative one never brings it down.
    void add_bonus(double share) { mHpCoef += share; }
    void spend_bonus() { mHpCoef = 0; }
    void set_share_left(double share);  // after a fight
    void reset_castle_life(int32_t revives);

private:
    int32_t mCasleLv = 1, mReLifeN = 0;
    double mHPCasle = 0, mHpCoef = 0;
};

/// What a run's cards and enemies go by, fixed when it began.
struct RunLevels {
    int32_t mLvHero = 1, mGrades = 1;
    int32_t mBuildLv = 1, mLeadLv = 1, mArmYLv = 1, mCmdLv = 1, mArchLv = 1;
    int32_t mCrrTD = 0;   // the campaign's stage
    int32_t mAddLvH = 0;  // every hero has so many levels more; revives raise it

    double get_yij_coef() const;  // how strong its enemies are
};
