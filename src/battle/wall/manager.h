#pragma once

#include <memory>
#include <vector>

#include "battle/wall/timed_entry.h"
#include "engine/node.h"
#include "player/team_bag.h"

class BattleObj;
class BattleWorld;
class CastleStrength;
class LineUpEditing;
class SkillBanners;
class WallSlots;
struct AtrTeamCsv;

/// What the manager asks of the scene whose castle it mans.
class WallScene {
public:
    virtual Node& get_battle_ui() = 0;                // the field that the world draws into, 1080 wide
    virtual BattleWorld* get_cpp_world() const = 0;   // none when it is gone
    virtual int32_t get_sysid_bat() const = 0;        // the kind of battle
    virtual float get_wall_y() const { return 530; }  // where the castle is attacked
    virtual int32_t get_stage_id() const { return 0; }
    virtual const CopyBatCsv* get_copy_data() const { return nullptr; }  // whose limits hold
    virtual bool is_battle_mode() const { return false; }                // from the start on; until then one edits
    virtual bool is_battle_run() const { return false; }                 // timed entries count down
    virtual double battle_speed() const { return 1; }                    // banners rise by it

    virtual void on_race_bonus(const std::vector<const AtrTeamCsv*>& /*active*/) {}  // for the button's icon
    virtual void on_edit_mask(bool /*up*/) {}

protected:
    ~WallScene() = default;
};

/// Mans the player's side of a castle battle: wall heroes, archers, buildings, leader, armies and the castle itself,
/// as his formation says. It puts towers, yard and slots into the scene's field and keeps the server in step. Until the
/// battle starts he edits (`editing`), from then on he releases skills.
///
///     manager = create_qv_bat_mgr(scene);     // once the scene knows its kind and copy, and has its world
///     manager->man_castle();                  // at the set-up, again in battle mode, and for each replay
///     manager->arm_for_battle();              // when the world is prepared
///     manager->update_bat_ctrl(dt);           // each frame
///     manager->run_qvobj_stop();              // at its end
///
/// Its end takes editor, slots and banners away. The units go with the world.
class QvBatMgr {
public:
    explicit QvBatMgr(WallScene& scene);
    ~QvBatMgr();

    WallScene& get_qv_main() const { return mMainBat; }
    WallSlots& slots() const { return *slots_; }
    bool is_guaj_mode() const { return mMainBat.get_sysid_bat() == BAT_KND_AUTO; }

    // The formation: the store's own for main stage and idle show, a locked working copy for every other kind
    const QvBatTeam& get_my_team() const;
    void change_my_team(const TeamEdit& change);
    void ref_server_team();  // sends what has changed, whatever the lock
    bool is_race_limit(int32_t race) const;
    bool is_unit_limit(const QvBagHERO& unit) const;

    // Set-up and battle
    void man_castle();           // every slot and the castle anew, with the line-up's race bonus
    void arm_for_battle();       // a whole castle, the own entries in place of all earlier ones, energy bars
    void add_self_castle_obj();  // the castle alone, unharmed
    void add_bat_evn(const QvBatEvn& evn) { entries_.add_bat_evn(evn); }  // the enemy's, after arming
    void clear_all_evns() { entries_.clear_all_evns(); }
    void update_bat_ctrl(double dt);
    void ref_mp_prog(int32_t object);  // his energy has changed
    void run_qvobj_stop();

    // What the store has changed
    void update_battle_member(TeamMemberType group);  // others stand in its slots, or they have grown or gone
    void update_battle_archer();                      // also after "ArchOn" changed
    void hide_other_slots();                          // for kinds of which he has none
    Node* get_empty_hero_slot();                      // where the next hero would stand; none when the wall is full

    LineUpEditing& editing() const { return *editing_; }
    CastleStrength& strength() const { return *strength_; }
    SkillBanners& banners() const { return *banners_; }

private:
    void choose_team();
    void show_members(TeamMemberType group);

    WallScene& mMainBat;
    QvBatTeam own_team_;  // the working copy
    Weak<BattleObj> castle_;
    TimedEntries entries_;
    std::unique_ptr<WallSlots> slots_;
    std::unique_ptr<SkillBanners> banners_;
    std::unique_ptr<CastleStrength> strength_;
    std::unique_ptr<LineUpEditing> editing_;
    Weak<Node> lessons_;  // for the guide
};

inline std::unique_ptr<QvBatMgr> create_qv_bat_mgr(WallScene& scene) { return std::make_unique<QvBatMgr>(scene); }
