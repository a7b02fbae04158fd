#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "base/subscription.h"
#include "battle/sim/battle.h"
#include "battle/sim/battle_inf.h"
#include "battle/world/news.h"
#include "battle/world/object.h"
#include "battle/world/spectacle.h"
#include "engine/widget.h"

struct CopyBatCsv;

inline constexpr int32_t PRW_PLY_PWR = 1;  // world property: the player's combat power

/// A battle that the player sees and steers: the simulation, its units as nodes in a scene, and the news that tell a
/// host how it goes. Worlds have names; hosts look them up each time, so a battle that is over is simply not there.
///
///     BattleWorld* world = CreateBattleWorld(BAT_KND_MAIN, "batMain");
///     world->attach_battle_scene(&layout);
///     world->attach_event_call([this](const BattleNews& news) { … });
///     world->create_battle_obj(true, 10101)->apply_obj_init(OBJ_ST_IDLE);
///     world->prepaire_battle_world("battle/");
///     world->push_wave_ctrl(1, 0, "tables/cfgPVE/waves/main/s1.csv");
///     world->prepaire_battle_end();
///     world->start_world_ctrl();
///     world->start_battle_world();
///
/// News come at once, also from inside `stop_battle_world`. Their receiver may stop, restart or destroy the world; a
/// destroyed one stays harmlessly in memory until the next tick.
class BattleWorld {
public:
    using EventCall = std::function<void(const BattleNews&)>;

    BattleWorld(int32_t kind, std::string name);
    ~BattleWorld();

    const std::string& name() const { return name_; }
    int32_t kind() const { return kind_; }
    bool destroyed() const { return destroyed_; }
    Battle& sim() { return battle_; }

    // Where it shows and whom it tells
    void attach_battle_scene(Node* scene);  // none: it goes on unseen
    void attach_event_call(EventCall callback) { on_event_ = std::move(callback); }
    void attach_lua_call(EventCall callback) { attach_event_call(std::move(callback)); }  // its other name
    /// Called when the battle is decided, before anybody is told, while the field is as the last blow left it.
    void attach_check_call(std::function<void()> callback) { on_check_ = std::move(callback); }
    void destroy_battle_world();

    // The field. All of it outlasts stops, preparations and restarts.
    bool init_logic_map(const std::string& picture, bool debug = false);  // debug: its areas are drawn
    void add_logic_area(int32_t area, int32_t r, int32_t g, int32_t b);
    int32_t get_logic_value(Vec2 place) const;
    void set_castleY(bool own, float y);
    void set_moveY(bool own, float y);
    void update_atk_y(float y) { battle_.field.top_of_attack = y; }
    void update_dif_y(bool on);  // whether the world itself adds a tall screen's extra height to the enemy's lines

    // The rules
    void set_bat_mode(int32_t mode);
    void set_ply_pk(bool on) { battle_.setup.players = on; }
    void use_pk_skill(bool on);
    void set_battle_end(int32_t type) { battle_.setup.ends = type; }
    void set_challenge_mode(bool on) { battle_.setup.challenge = on; }
    /// Against a dragon: the player's heroes of `mRaceId` do `mHurtAdd` percent more damage.
    void set_race_hurt(int32_t race, double percent) { battle_.setup.favoured = {race, percent}; }
    void set_battle_clock(double seconds) { battle_.setup.clock = seconds; }
    void set_time_offset(double seconds) { offset_ = std::max(seconds, 0.0); }  // of wave groups pushed from now on
    void set_bat_delay(double seconds) { battle_.setup.delay = at_once_ ? 0 : seconds; }
    void set_cd_off(bool on);  // no count-down: the fight begins with the start, whatever the delay
    void set_public_drop(int32_t percent) { drop_ = percent; }  // of the enemies leave gold; bosses always a chest
    void set_bat_inf(bool on) { records_ = on; }
    void close_number_out() { numbers_ = false; }
    void set_seed(uint64_t seed) { seed_ = seed; }  // 0: another one each time
    /// Leaders, armies, buildings, archers and castles get what their level tables say, unless it was set by hand.
    void enable_dynamic_atr(bool on) { dynamic_ = on; }
    bool has_dynamic_atr() const { return dynamic_; }

    // How strong the enemies are: their rows times a coefficient. A world that is given none works it out under
    // `ART_MAIN` from the stage and the player's power, and takes 1 under `ART_BASE`.
    void set_world_prop_coef(double coefficient) { strength_.given = coefficient; }
    void set_atr_rule(int32_t rule) { strength_.rule = rule; }
    void set_cur_guanka(int32_t stage) { strength_.stage = stage; }
    void set_days_inf(int32_t day, double world_level) { strength_.day = day, strength_.world_level = world_level; }
    void add_world_prop(int32_t property, double value);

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

    // Tower defence: the world puts the map into the scene and hears the taps on its points itself.
    bool load_td_scene(Node* scene, const std::string& map, const std::string& waves, bool debug = false);
    const Json& get_td_points() const;
    void ntf_td_finish(bool won) { finish(won ? BattleResult::win : BattleResult::lose); }

    // The line-up's bonus
    void clear_team_atrs(bool own);
    void push_team_atrs(bool own, const std::string& attributes);
    struct Supply {
        double mAddHP = 0, mArmor = 0;
    };
    Supply get_heroes_supply() const;

    // The run
    /// Clears enemies, called and entered units, waves and the clock. The layouts of waves are looked for in this
    /// folder first.
    void prepaire_battle_world(const std::string& folder);
    void prepaire_battle_end();                        // has the pictures of all who will come loaded
    void start_battle_world();                         // once after each preparation
    void start_world_ctrl() { start_battle_world(); }  // waves and units run as one, and hosts call either or both
    /// It stands until this ends, and until all others have ended who hold it: `window.hold(world->hold_still())`.
    [[nodiscard]] Subscription hold_still();
    bool is_paused() const { return *holds_ > 0; }
    void stop_battle_world();  // tells at once what is left of the end; nothing where no battle is under way
    void resart_battle_world();
    void set_back_ground(bool on) { background_ = on; }  // it rests, and costs nothing
    void set_fast_mode(double factor) { speed_ = factor > 0 ? factor : 1; }
    void set_auto_mode(bool on) { battle_.auto_skills = on; }
    bool is_auto_mode() const { return battle_.auto_skills; }
    bool is_world_stop() const { return state_ != BAT_RUN; }
    int32_t release_active_skill(int32_t object);  // 1 while it isn't ready; without a target it waits for one
    bool awaits_target(int32_t object) const;      // it was told to release its skill
    void enter_army(const BattleEntry& entry);

    // For those who look for faults; see also `EnableDebugOf`
    void set_debug_on(bool on) { debug_.on = on; }
    void touch_event_handler(TouchPhase phase, Vec2 place);  // while that is on: marks the unit under the finger
    void show_td_rang() { debug_.ranges = !debug_.ranges; }  // how far everybody reaches
    Owned<Node> create_battle_props(const Node* layer = nullptr) const;  // everybody's attributes, to cover that
    void ntf_debug_finish(bool won) { finish(won ? BattleResult::win : BattleResult::lose); }

    // Results
    int32_t get_batinf_count(bool own = true) const;
    QvBatInf get_batinf_data(int32_t place, bool own = true) const;  // from 1
    double get_run_time() const { return battle_.seconds(); }

    // Units
    BattleObj* create_battle_obj(bool own, int32_t unit, const std::string& dress = {});
    BattleObj* get_battle_obj(int32_t id) const;
    void remove_battle_obj(int32_t id);
    BattleObj* get_castle_obj(bool own = true) const;    // also before it is initialised
    BattleObj* pick_up_obj(bool own, Vec2 place) const;  // a leader before those who stand around it
    void clear_player_team();                            // the other side
    void clear_call_group(int32_t master);

    // For its units
    int depth_at(float y) const;  // the z of who stands there
    bool show_arrival(BattleObj& object);

private:
    // The run (world.cpp)
    void tick(double dt);
    bool step();
    double coefficient() const;
    void add_waves(std::vector<WaveItem> items, double difficulty, int32_t count);
    void apply_bonus(uint8_t side);
    bool places_freely() const { return battle_.setup.mode >= BMODE_CPYP; }

    // The field (ground.cpp)
    void apply_areas();
    void apply_lines();

    // The units (units.cpp)
    Node& stand();  // where they hang
    BattleObj& object_of(const Fighter& fighter);
    void show_step();
    void show_objects(double seconds);
    void remove_all(const std::function<bool(const Fighter&)>& which);
    void remove_lost_objects();
    void take_down();

    // What it tells (report.cpp, tower.cpp). False when the receiver has ended, stopped or prepared the world: whoever
    // was about to go on must not.
    bool emit(const BattleNews& news);
    bool tell(int32_t object, const HeroNews& news);
    bool report();
    bool report_bars();
    bool report_drops();
    bool report_waves();
    bool report_boss();
    bool report_hero(const Fighter& hero);
    bool report_skill(const Fighter& hero, bool last);
    bool report_tower();
    bool report_call(const BattleField::TowerNews& call);
    bool report_leader();
    void finish(BattleResult result);
    enum Ending : int { check, heroes, will_end, records, finished, show_over, cleared, all };
    void tell_end(Ending until);
    void dismiss_heroes();
    BattleTotals totals() const;

    // Faults (debug.cpp)
    void draw_marks(Canvas& canvas) const;
    std::string describe() const;

    int32_t kind_;
    std::string name_;
    Battle battle_;
    EventCall on_event_;
    std::function<void()> on_check_;
    int schedule_ = 0;
    int run_ = 0;  // counts up with every preparation and end

    Weak<Node> scene_, tower_land_;
    Owned<Node> shelf_;                           // holds the units while there is no scene
    std::unique_ptr<BattleSpectacle> spectacle_;  // none while nobody watches
    std::unordered_map<int32_t, Weak<BattleObj>> objects_;
    std::vector<Weak<BattleObj>> leaving_;  // gone from the battle, still fading
    std::vector<int32_t> coming_;           // the units of the waves

    BattleRunState state_ = BAT_IDLE;
    BattleResult result_ = BattleResult::none;
    bool background_ = false, destroyed_ = false;
    std::shared_ptr<int> holds_ = std::make_shared<int>(0);  // those who hold it may outlast it
    bool records_ = true, numbers_ = true, dynamic_ = false, at_once_ = false;
    double speed_ = 1, ahead_ = 0, over_in_ = 0, offset_ = 0;
    uint64_t seed_ = 0;
    int32_t drop_ = 0;
    std::string layouts_;
    std::vector<std::string> bonus_[2];

    struct Strength {
        std::optional<double> given;
        int32_t rule = ART_BASE, stage = 0, day = 0;
        double world_level = 0, power = 0;
    } strength_;

    struct LogicMap {
        Pixels pixels;
        std::vector<std::pair<int32_t, Color>> areas;
        int32_t area_at(Vec2 place) const;  // 0 outside all
    } map_;
    struct FarLines {  // the enemy's, as they were given
        float castle = 0, move = 0, raised = 0;
    } far_;

    struct Debug {
        bool on = false, ranges = false, ground = false;
        int32_t marked = 0;
    } debug_;

    /// What was told last in this run, so that only changes are.
    struct Told {
        struct Hero {
            int32_t energy = 0, cast = 0;
            double done = -1;
            bool casting = false, able = true;
        };
        bool begin = false, points = false, leader_walks = false;
        int32_t castle[2] = {-1, -1}, boss = 0, second = -1, kills = 0, round = 1, wave = 0, leader = 100;
        int32_t casts_before = 0;  // uses of skills in earlier runs
        size_t tips = 0;
        std::unordered_map<int32_t, Hero> heroes;
        std::vector<DropNews> drops;  // still to be told
        Ending ending = check;        // the next thing to tell
    } told_;
};

/// A new world of this kind; another one of the same name ends.
BattleWorld* CreateBattleWorld(int32_t kind, const std::string& name);
BattleWorld* GetBattleWorld(const std::string& name);  // none once destroyed; the hall's is `get_battle_world`
void clear_battle_worlds();                            // they also end with the session

/// The monsters that open a copy battle: those of its show file, or the stage's number, spelled by monsters.
void push_show_monster(const CopyBatCsv& copy, int32_t stage, BattleWorld& world);
