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
#include "battle/world/setup.h"
#include "battle/world/spectacle.h"
#include "engine/widget.h"

/// A battle that the player sees and steers: the simulation, its units as nodes in a scene, and the news that tell a
/// host how it goes. Worlds have names; hosts look them up each time, so a battle that is over is simply not there.
///
///     BattleWorld* world = CreateBattleWorld(BAT_KND_MAIN, "batMain");
///     world->attach_battle_scene(&field);
///     world->attach_event_call([this](const BattleNews& news) { … });
///     world->lay_out({.own = {640, 640}});
///     world->create_battle_obj(true, 10101)->apply_obj_init(OBJ_ST_IDLE);
///     world->prepare({.waves = {{.mGuaiFile = "tables/cfgPVE/waves/main/s1.csv"}}});
///     world->start_battle_world();
///
/// News come at once, also from inside `stop_battle_world`. Their receiver may stop, restart or destroy the world; a
/// destroyed one stays harmlessly in memory until the next tick.
class BattleWorld {
public:
    using EventCall = std::function<void(const BattleNews&)>;

    /// The mode decides which skills units have: those of the field, those between players or those of tower defence.
    BattleWorld(int32_t kind, std::string name, int32_t mode = BMODE_MAIN);
    ~BattleWorld();

    const std::string& name() const { return name_; }
    int32_t kind() const { return kind_; }
    bool destroyed() const { return destroyed_; }
    Battle& sim() { return battle_; }

    // Where it shows and whom it tells
    void attach_battle_scene(Node* scene);  // none: it goes on unseen
    void attach_event_call(EventCall callback) { on_event_ = std::move(callback); }
    void destroy_battle_world();

    // What is fought, and where
    void lay_out(const WorldField& field);
    int32_t get_logic_value(Vec2 place) const;  // what the ground allows there
    /// Whoever was placed stands at his post again; everybody else has gone.
    void prepare(const WorldSetup& setup);
    void set_seed(uint64_t seed) { seed_ = seed; }  // of all later preparations; 0: another one each time
    int32_t get_wave_num() const { return battle_.waves.wave(); }
    int32_t get_max_wave() const { return battle_.waves.waves(); }

    // The line-up's bonus
    void set_team_atrs(bool own, const std::vector<std::string>& attributes);
    struct Supply {
        double mAddHP = 0, mArmor = 0;
    };
    Supply get_heroes_supply() const;

    // The run
    void start_battle_world();  // once after each preparation
    /// It stands until this ends, and until all others have ended who hold it: `window.hold(world->hold_still())`.
    [[nodiscard]] Subscription hold_still();
    bool is_paused() const { return *holds_ > 0; }
    void stop_battle_world();  // tells at once what is left of the end; nothing where no battle is under way
    /// Decided from outside: a tower defence has no lives left, or a developer says so.
    void ntf_debug_finish(bool won) { finish(won ? BattleResult::win : BattleResult::lose); }
    void resart_battle_world();                          // nobody is left, and it can be prepared again
    void set_back_ground(bool on) { background_ = on; }  // it rests, and costs nothing
    void set_fast_mode(double factor) { speed_ = factor > 0 ? factor : 1; }
    void set_auto_mode(bool on) { battle_.auto_skills = on; }
    bool is_auto_mode() const { return battle_.auto_skills; }
    bool is_world_stop() const { return state_ != BAT_RUN; }
    int32_t release_active_skill(int32_t object);  // 1 while it isn't ready; without a target it waits for one
    bool awaits_target(int32_t object) const;      // it was told to release its skill
    void enter_army(const BattleEntry& entry);

    // For those who look for faults; see also `EnableDebugOf`
    void touch_event_handler(TouchPhase phase, Vec2 place);  // in debug mode: marks the unit under the finger
    void show_td_rang() { debug_.ranges = !debug_.ranges; }  // how far everybody reaches
    Owned<Node> create_battle_props(const Node* layer = nullptr) const;  // everybody's attributes, to cover that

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

private:
    friend class BattleObj;

    // The run (world.cpp)
    void tick(double dt);
    bool step();
    void clear();
    void load_map(const std::string& map);
    bool places_freely() const { return mode_ >= BMODE_CPYP; }

    // The units (units.cpp)
    Node& stand();                // where they hang
    int depth_at(float y) const;  // the z of who stands there
    bool show_arrival(BattleObj& object);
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
    enum Ending : int { heroes, will_end, records, finished, show_over, cleared, all };
    void tell_end(Ending until);
    void dismiss_heroes();
    BattleTotals totals() const;

    // Faults (debug.cpp)
    void draw_marks(Canvas& canvas) const;
    std::string describe() const;

    int32_t kind_, mode_;
    std::string name_;
    Battle battle_;
    EventCall on_event_;
    int schedule_ = 0;
    int run_ = 0;  // counts up with every preparation and end

    Weak<Node> scene_, tower_land_;
    Owned<Node> shelf_;                           // holds the units while there is no scene
    std::unique_ptr<BattleSpectacle> spectacle_;  // none while nobody watches
    std::unordered_map<int32_t, Weak<BattleObj>> objects_;
    std::vector<Weak<BattleObj>> leaving_;  // gone from the battle, still fading

    BattleRunState state_ = BAT_IDLE;
    BattleResult result_ = BattleResult::none;
    bool background_ = false, destroyed_ = false;
    std::shared_ptr<int> holds_ = std::make_shared<int>(0);  // those who hold it may outlast it
    bool records_ = true;
    double speed_ = 1, ahead_ = 0, over_in_ = 0;
    uint64_t seed_ = 0;
    int32_t drop_ = 0, stage_ = 0;

    struct Debug {
        bool ranges = false;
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
        int32_t castle[2] = {-1, -1}, boss = 0, second = -1, kills = 0, wave = 0, leader = 100;
        int32_t casts_before = 0;  // uses of skills in earlier runs
        size_t tips = 0;
        std::unordered_map<int32_t, Hero> heroes;
        std::vector<DropNews> drops;     // still to be told
        Ending ending = Ending::heroes;  // the next thing to tell
    } told_;
};

/// A new world of this kind; another one of the same name ends.
BattleWorld* CreateBattleWorld(int32_t kind, const std::string& name, int32_t mode = BMODE_MAIN);
BattleWorld* GetBattleWorld(const std::string& name);  // none once destroyed; the hall's is `get_battle_world`
void clear_battle_worlds();                            // they also end with the session
