#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "battle/sim/battle_inf.h"
#include "battle/world/news.h"

class BattleWorld;
class Node;
class Progress;
struct CsvEffCastle;

/// A scene in which cards are dealt while the fight runs, as its events see it.
class ChoiceBattle {
public:
    Progress *wave = nullptr, *bossHP = nullptr, *BarHP = nullptr;  // what is still to come, the boss, the own castle
    Node* hpSeg = nullptr;                                          // the marks on the boss's bar
    int32_t mKilled = 0, mWaveG = 0;
    double mRunTM = 0;
    std::vector<QvBatInf> mBatInfA, mBatInfB;

    virtual BattleWorld& get_world_cpp() = 0;
    virtual void ref_mp_prog(int32_t object) = 0;  // nothing for one that is no hero on the wall
    virtual void show_castle_damage(const CsvEffCastle* stage, bool shown) = 0;
    virtual void send_choice_over(BattleOutcome result, const BattleTotals& statistics) = 0;
    virtual void exit_choice_battle() = 0;
    virtual void leave_battle() = 0;

protected:
    ~ChoiceBattle() = default;
};

/// Something that happens once, after a while.
class QvYJBATEvn {
public:
    explicit QvYJBATEvn(double delay);
    virtual ~QvYJBATEvn() = default;
    int get_evn_id() const { return mEvnID; }
    bool update_event(double dt);  // true: it is done, and can be dropped

private:
    virtual void apply() {}

    double mDelay;
    int mEvnID;
    bool done_ = false;
};

/// Sets the world going.
class QvYJWavInit : public QvYJBATEvn {
public:
    QvYJWavInit(double delay, ChoiceBattle& battle) : QvYJBATEvn(delay), mChoiceBAT(battle) {}
    void apply_wave_evn();
    void OnClickWaveInitEr() { mChoiceBAT.leave_battle(); }  // the player has been told that no level is chosen

private:
    void apply() override { apply_wave_evn(); }

    ChoiceBattle& mChoiceBAT;
};
inline std::unique_ptr<QvYJWavInit> create_yj_evn_wave(double delay, ChoiceBattle& battle) {
    return std::make_unique<QvYJWavInit>(delay, battle);
}

/// What each kind of the world's news does to the scene, by its BEID_….
using ChoiceBattleCall = std::function<void(const BattleNews&, ChoiceBattle&)>;
std::map<int32_t, ChoiceBattleCall> reg_yij_bat_cpp_evn();
