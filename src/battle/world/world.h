#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "battle/sim/battle.h"
#include "battle/sim/battle_inf.h"
#include "battle/world/object.h"
#include "battle/world/spectacle.h"
#include "engine/widget.h"

struct CopyBatCsv;

inline constexpr int32_t PRW_PLY_PWR = 1;  // world property: the player's combat power

/// A battle that the player sees and steers: the simulation, its units as nodes in a scene, and the events that tell a
/// host how it goes. Worlds have names; hosts look them up each time, so a battle that is over is simply not there.
///
///     BattleWorld* world = CreateBattleWorld(BAT_KND_MAIN, "batMain");
///     world->attach_battle_scene(&layout);
///     world->attach_event_call([this](int32_t event, double first, double second, const std::string& text) { … });
///     world->create_battle_obj(true, 10101)->apply_obj_init(OBJ_ST_IDLE);
///     world->prepaire_battle_world("battle/");
///     world->push_wave_ctrl(1, 0, "tables/cfgPVE/waves/main/s1.csv");
///     world->prepaire_battle_end();
///     world->start_world_ctrl();
///     world->start_battle_world();
///
/// Events come at once, also from inside `stop_battle_world`. Their receiver may stop, restart or destroy the world.
class BattleWorld : public std::enable_shared_from_this<BattleWorld> {
public:
    using EventCall = std::function<void(int32_t event, double first, double second, const std::string& text)>;

    BattleWorld(int32_t kind, std::string name);
    ~BattleWorld();

    const std::string& name() const { return name_; }
    Battle& sim() { return battle_; }

    // Where it shows and whom it tells
    void attach_battle_scene(Node* scene);  // none: it goes on unseen
    void attach_event_call(EventCall callback) { on_event_ = std::move(callback); }
    void attach_lua_call(EventCall callback) { attach_event_call(std::move(callback)); }  // its other name
    void attach_check_call(const std::function<bool()>&) {}                               // there is nothing to ask
    void destroy_battle_world();

    // The field
    bool init_logic_map(const std::string& picture, bool debug = false);
    void add_logic_area(int32_t area, int32_t r, int32_t g, int32_t b);
    int32_t get_logic_value(Vec2 place) const;
    void set_castleY(bool own, float y);
    void set_moveY(bool own, float y);
    void update_atk_y(float y) { battle_.field.top_of_attack = y; }
    void update_dif_y(bool) {}  // places come in the scene's own space

    // The rules
    void set_bat_mode(int32_t mode);
    void set_atr_rule(int32_t) {}  // enemies always have their row's attributes, times the coefficient
    void set_ply_pk(bool on) { battle_.setup.players = on; }
    void use_pk_skill(bool on);
    void enable_dynamic_atr(bool) {}       // attributes are always worked out from what is known
    void set_days_inf(int32_t, double) {}  // the coefficient has it in it,
    void set_cur_guanka(int32_t) {}        // and the stage too
    void set_battle_end(int32_t type) { battle_.setup.ends = type; }
    void set_challenge_mode(bool on) { battle_.setup.challenge = on; }
    void set_world_prop_coef(double coefficient) { battle_.setup.coefficient = coefficient; }
    void add_world_prop(int32_t, double) {}  // and the player's power
    void set_public_drop(int32_t percent) { drop_ = percent; }
    void set_battle_clock(double seconds) { battle_.setup.clock = seconds; }
    void set_time_offset(double seconds) { offset_ = std::max(seconds, 0.0); }  // of wave groups pushed from now on
    void set_bat_delay(double seconds) { battle_.setup.delay = seconds; }
    void set_bat_inf(bool on) { records_ = on; }
    void set_debug_on(bool) {}  // see `EnableDebugOf`
    void set_cd_off(bool) {}
    void close_number_out() { numbers_ = false; }
    void set_seed(uint64_t seed) { seed_ = seed; }  // 0: another one each time

    // Waves and bosses
    void load_boss_config(const std::string& table, int32_t round, double value) {
        battle_.boss.load(table, round, value);
    }
    void load_behv_config(const std::string& table) { battle_.boss.load_behaviour(table); }
    void push_wave_ctrl(double difficulty, int32_t count, const std::string& file);
    void push_wave_item(double time, int32_t unit, int32_t count, int32_t percent, const std::string& layout,
                        const std::string& speed);
    int32_t get_wave_num() const { return battle_.waves.wave(); }
    int32_t get_max_wave() const { return battle_.waves.waves(); }

    // Tower defence: the world tells what happens as `BEID_TD_BAT` with a JSON object whose "TdOpt" names it
    bool load_td_scene(Node* scene, const std::string& map, const std::string& waves, bool debug = false);
    const Json& get_td_points() const;
    void ntf_td_finish(bool won) { finish(won); }
    void touch_event_handler(TouchPhase phase, Vec2 place);

    // The line-up's bonus
    void clear_team_atrs(bool own) { bonus_[own ? OWN_SIDE : FOE_SIDE].clear(), apply_bonus(); }
    void push_team_atrs(bool own, const std::string& attributes);
    struct Supply {
        double mAddHP = 0, mArmor = 0;
    };
    Supply get_heroes_supply() const;

    // The run
    void prepaire_battle_world(const std::string& folder);
    void prepaire_battle_end() {}
    void start_world_ctrl() {}
    void start_battle_world();
    void pause_battle_world(bool on) { paused_ = on; }
    void stop_battle_world();
    void resart_battle_world();
    void set_back_ground(bool on) { background_ = on; }
    void set_fast_mode(double factor) { speed_ = factor > 0 ? factor : 1; }
    void set_auto_mode(bool on) { battle_.auto_skills = on; }
    bool is_auto_mode() const { return battle_.auto_skills; }
    bool is_world_stop() const { return state_ != BAT_RUN; }
    int32_t release_active_skill(int32_t object);  // 1 while it isn't ready
    void enter_army(const BattleEntry& entry) { battle_.enter(entry); }
    void enter_army(std::string_view json);  // one leader or army, as the timed entries write it

    // For those who look for faults
    void show_td_rang() { ranges_ = !ranges_; }  // how far everybody reaches
    bool shows_ranges() const { return ranges_; }
    Owned<Node> create_battle_props() const;  // what everybody's attributes are now
    void ntf_debug_finish(bool won) { finish(won); }

    // Results
    int32_t get_batinf_count(bool own = true) const;
    QvBatInf get_batinf_data(int32_t place, bool own = true) const;  // from 1
    double get_run_time() const { return battle_.seconds(); }

    // Units
    BattleObj* create_battle_obj(bool own, int32_t unit, const std::string& dress = {});
    BattleObj* get_battle_obj(int32_t id) const;
    void remove_battle_obj(int32_t id);
    BattleObj* get_castle_obj(bool own = true) const;
    BattleObj* pick_up_obj(bool own, Vec2 place) const;
    void clear_player_team();  // the other side
    void clear_call_group(int32_t master);

    void tick(double dt);
    void show_arrival(const BattleObj& object);

private:
    /// False when the receiver ended, stopped or prepared the world: whoever was about to go on must not.
    bool emit(int32_t event, double first = 0, double second = 0, const std::string& text = {});
    bool emit_td(const char* operation, Json::Fields fields);
    bool report_heroes();
    bool report_tower();
    bool report_call(const BattleField::TowerNews& call);
    bool report_leader();
    bool step();
    bool report();
    void show_cues();
    void show_objects(float part);
    BattleObj& object_of(const Fighter& fighter);
    void finish(bool won);
    void take_down();
    void end();
    void show_over();
    std::string statistics() const;
    void remove_lost_objects();
    void apply_bonus();
    void apply_areas();
    Node& stand();  // where the units hang

    int32_t kind_;
    std::string name_;
    Battle battle_;
    Weak<Node> scene_;
    Owned<Node> shelf_;                           // holds the units while there is no scene
    std::unique_ptr<BattleSpectacle> spectacle_;  // none while nobody watches
    std::unordered_map<int32_t, Weak<BattleObj>> objects_;
    EventCall on_event_;
    int schedule_ = 0;
    int run_ = 0;  // counts up with every preparation and end

    BattleRunState state_ = BAT_IDLE;
    bool paused_ = false, background_ = false, records_ = true, numbers_ = true, destroyed_ = false, ranges_ = false;
    double speed_ = 1, ahead_ = 0, over_in_ = 0, offset_ = 0;
    uint64_t seed_ = 0;
    int32_t drop_ = 0;
    std::vector<std::string> bonus_[2];

    struct LogicMap;
    std::unique_ptr<LogicMap> map_;

    // What was told last, so that only changes are
    bool told_begin_ = false;
    int32_t told_castle_[2] = {-1, -1}, told_boss_ = 0, told_second_ = -1, told_kills_ = 0;
    size_t told_tips_ = 0;
    int32_t told_round_ = 0;
    std::unordered_map<int32_t, int32_t> told_energy_;
    bool told_points_ = false, leader_walks_ = false;
    int32_t told_wave_ = 0, told_leader_ = 100;
};

/// A new world of this kind; another one of the same name ends.
BattleWorld* CreateBattleWorld(int32_t kind, const std::string& name);
BattleWorld* GetBattleWorld(const std::string& name);  // none once it was destroyed
void clear_battle_worlds();

/// The monsters that open a copy battle: those of its show file, or the stage's number, spelled by monsters.
void push_show_monster(const CopyBatCsv& copy, int32_t stage, BattleWorld& world);
