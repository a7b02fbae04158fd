#pragma once

#include <memory>

#include "battle/course/entry.h"
#include "battle/wall/manager.h"

class BattleDrops;
class EnemyCastle;
class WallHud;
struct LevelSkip;

/// The battle in which the player holds his castle's wall: a main stage, a copy or a challenge. Before the start the
/// field stands as high as the idle show's, and he edits his line-up; then it moves down and the enemies come.
class QvBatSCN : public BattleCourse, private WallScene {
public:
    /// The main stage's world is "batMain", every other's "batCpy".
    explicit QvBatSCN(BattleOrder order);
    ~QvBatSCN() override;

    QvBatMgr& get_bat_ctrl() const { return *mBatMgr; }
    BattleWorld* get_cpp_world() const override { return BattleCourse::get_cpp_world(); }

    /// A main stage, to which the server has agreed already.
    void start_main_battle_model(const BatMsgSCStart& accepted, const LevelSkip& strength);
    bool replay_battle() override;
    void set_bat_background(bool on);

    void tick(double dt) override;
    void onCleanup() override;

private:
    // For the manager
    Node& get_battle_ui() override { return *mBatLYR; }
    int32_t get_sysid_bat() const override { return get_battle_arg().mBatSysID; }
    int32_t get_stage_id() const override { return get_battle_arg().mStageID; }
    const CopyBatCsv* get_copy_data() const override { return &mCpyData; }
    bool is_battle_mode() const override { return phase() != BattlePhase::Preparing; }
    bool is_battle_run() const override { return phase() == BattlePhase::Running; }
    double battle_speed() const override { return mfastMul; }
    void on_race_bonus(const std::vector<const AtrTeamCsv*>& active) override;

    // The set-up
    void load_battle_scene();
    void draw_lines(BattleWorld& world);
    void hear_buttons();
    void open_for_editing();
    void add_main_debug();

    // The start
    void click_start_battle();
    void on_accepted() override;
    void change_team(const TeamEdit& change) override { mBatMgr->change_my_team(change); }
    void prepaire_battle(BattleWorld& world);
    void on_move_dwn();
    void guide_options();

    // While it runs
    void on_world_event(const BattleNews& news) override;
    void switch_option(bool (*switched)());
    void apply_options();
    BattleWorld* running_world() const;

    // The end
    void on_decided() override;
    void on_cleared() override;
    void reset_battle_eff();

    const CopyBatCsv& mCpyData;
    Node* mBatLYR = nullptr;  // the field
    WallHud* hud_ = nullptr;
    BattleDrops* drops_ = nullptr;
    EnemyCastle* enemy_ = nullptr;  // from the start on, where the copy has one
    Node* main_debug_ = nullptr;
    std::unique_ptr<QvBatMgr> mBatMgr;
    std::unique_ptr<BattleStartRequest> request_;
    double mfastMul = 1;
};
