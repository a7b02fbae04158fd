#pragma once

#include <cstdint>

/// The numbers that shape every fight, in one place. What a single unit or skill can do stands in the tables.
struct BatRule {
    // Time
    static constexpr int kStepsPerSecond = 30;
    static constexpr double kStep = 1.0 / kStepsPerSecond;

    // Room
    static constexpr int kFighters = 1024;  // on the field at once; waves wait for room
    static constexpr int kShots = 4096;     // strikes under way
    static constexpr float kWidth = 1080;
    static constexpr float kFar = 10000;      // no place lies further out,
    static constexpr double kMost = 1e15;     // no attribute or blow is larger,
    static constexpr double kFastest = 1500;  // and nobody walks faster

    // Damage
    static constexpr double kSpread = 0.05;       // each blow is up to 5 % weaker or stronger
    static constexpr double kRaceCounter = 0.15;  // against the race that a unit counters
    static constexpr double kCritDamage = 0.5;    // what a critical blow adds
    static constexpr double kCritMost = 0.75;     // highest chance of a critical blow
    static constexpr double kMissMost = 0.6;      // highest chance to miss
    static constexpr double kRating = 1000;       // points of hit, dodge and toughness that make 100 %
    static constexpr double kLeastShare = 0.25;   // what all reductions together leave of it
    static constexpr double kPlayers = 0.2;       // what is left of it between players, so that their fights last;
    static constexpr double kPlayersHeal = 0.45;  // the same for healing and shields
    static constexpr double kPlayersTired = 45;   // after so many seconds of a fight between players,
    static constexpr double kTired = 65;          // or of any other, everybody is tired: blows grow
    static constexpr double kTiring = 0.08;       // by so much a second, so that all fights end
    static constexpr double kWeakBelow = 0.3;     // share of health where execution and rage begin
    static constexpr double kBossHeld = 1. / 3;   // share of its time that a stun and its like hold a boss

    // Luck: no two battles find the enemy in the same form. It is what gives a weaker team its chance.
    static constexpr double kForm = 0.16;

    static constexpr double kMending = 0.009;  // of a castle that can't fall comes back each second

    // Energy
    static constexpr double kEnergy = 1000;  // a full bar, which an active skill costs

    // Minds, in steps
    static constexpr int kLookAgain = 15;      // how often a unit with a target looks for a better one
    static constexpr int kLookIdle = 5;        // and one without
    static constexpr float kSight = 280;       // melee fighters leave their way for enemies this near
    static constexpr float kGuard = 520;       // defenders go this far from their post
    static constexpr float kTowerSight = 120;  // the same two in tower defence, where monsters keep to their road
    static constexpr float kTowerGuard = 200;
    static constexpr double kTowerReach = 0.5;  // how much shorter its units reach than from a wall
    static constexpr float kCheer = 900;        // friends are strengthened when an enemy is this near,
    static constexpr double kMendBelow = 0.9;   // and healed when one has less of its life
    static constexpr float kLeap = 260;         // how far a skill leaps from one target to the next,
    static constexpr int kLeaps = 20;           // and how often at most
    static constexpr int kSwing = 8;            // from the start of a blow until it leaves the hand
    static constexpr int kFall = 45;            // a fallen unit lies this long
    static constexpr float kMostFlight = 1.4f;  // seconds; slower shots speed up

    // Bosses that come in rounds
    static constexpr float kBossComes = 760;  // so far from the wall, where shooters reach it at once;
    static constexpr float kBossBack = 240;   // and so far behind where the one before it fell

    // The end
    static constexpr double kShowOver = 3.0;  // seconds from the finish to the result screen
};

/// For numbers from outside: the lower bound also where it is no number, or the bounds have changed places.
template <class Number>
constexpr Number within(Number value, Number low, Number high) {
    return value > low && high > low ? (value < high ? value : high) : low;
}

constexpr int32_t whole_of(double value) { return static_cast<int32_t>(within(value, -2e9, 2e9)); }

/// A day at most.
constexpr int32_t steps_of(double seconds) {
    return static_cast<int32_t>(within(seconds, 0.0, 86400.0) * BatRule::kStepsPerSecond + 0.5);
}
