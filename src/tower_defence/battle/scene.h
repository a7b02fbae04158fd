#pragma once

#include <map>

#include "tower_defence/battle/battle.h"
#include "tower_defence/battle/hud.h"
#include "tower_defence/battle/marks.h"
#include "tower_defence/battle/panels.h"
#include "tower_defence/battle/points.h"
#include "tower_defence/team.h"

/// A level being played. The world fights; the scene keeps gold and lives, the points, the leader and the two skills.
class QvTdBatScn : public BattleCourse {
public:
    QvTdBatScn(const QvTdLvCFG& level, const QvTeamTd& team, BattleEndCall on_end);
    void begin(const BatMsgSCStart& accepted);

    bool replay_battle() override;

private:
    // The run (scene.cpp)
    BattleWorld& world() const { return *get_cpp_world(); }
    void wire_hud();
    void reset_td_scn();
    void start_td_battle();
    void make_points();
    void enable_td_battle();
    void update_tower_battle(double dt);
    void apply_td_fast();
    void on_world_event(const BattleNews& news) override;
    void on_td_bat_evn(const TowerNews& news);
    void on_decided() override;
    void describe_result(BattleResultSheet& sheet) override;
    void ref_td_wave(int32_t wave, int32_t waves);
    void reduce_td_life(int32_t lives);

    // Gold and what it buys (building.cpp)
    void add_td_gold(int32_t gold);
    bool reduce_td_gold(int32_t price);
    void ref_td_gold();
    TdKeyPoint* key_point(const std::string& name) const;
    void on_click_td_point(TdKeyPoint& point);
    void place_guard(TdKeyPoint& point, TdTeamMbr& member);
    TdPointDeeds deeds_at(TdKeyPoint& point);
    void remove_td_tips();

    // The leader (leader.cpp)
    void add_td_leader(bool with_effect, bool revives);
    void show_leader_life(int32_t percent);
    void on_leader_fallen();
    void add_leader_exp();
    void update_lead_exp_prog();
    void update_leader_relife(double dt);
    bool is_leader_on_relife();
    void show_leader_select(bool shown);
    void enable_leader_move();
    void send_leader(Vec2 place);
    void stop_leader_move();
    void remove_td_move_flag();

    // Fingers (touches.cpp)
    void set_touch_opt(TdTouchMode mode);
    void OnTouchTdBatSCN(const Touch& touch);
    void on_td_tchscn_begin(Vec2 place);
    void on_td_tchscn_end(Vec2 place);
    void OnClickTdLeadIcn(const Touch& touch);
    void OnClickTdSkill(size_t index, const Touch& touch);
    bool can_use_skl(const TdSkill& skill, bool say_why) const;
    void update_safe_rang(Vec2 place, bool ring = false);

    const QvTdLvCFG& level_;
    QvTeamTd mTeamObj;
    TdHud ui_;
    Widget& field_;
    TdMarks marks_;

    // One try; a replay begins all of it anew
    bool waves_began_ = false, mbfast = false;
    TdPurse purse_;
    TdRevival revival_;
    std::array<TdSkill, 2> mTdSkl;
    std::map<std::string, QvTdBasePNT*> mTdPoints;
    TdLeadPoint* mLeadPNT = nullptr;
    int32_t mStarGet = 0;

    TdTouch touch_;
    bool mbCanUse = false, skill_moved_ = false;
    Weak<TdKeyPoint> mPntOBJ;  // the barracks that waits for its gathering point
    Weak<TdKeyPoint> looked_at_;
    Weak<TdPointPanel> panel_;  // beside that one
};
