#pragma once

#include "base/event.h"

class Node;

inline constexpr int GUIDE_STEP003 = 3;  // the first skill is released by hand
// Three times he points at a free place on the wall, then at a hero in the editor; twice that hero is then dragged.
inline constexpr int GUIDE_STEP004 = 4, GUIDE_STEP005 = 5, GUIDE_STEP006 = 6;
inline constexpr int GUIDE_STEP047 = 47, GUIDE_STEP048 = 48, GUIDE_STEP049 = 49;
inline constexpr int GUIDE_STEP088 = 88, GUIDE_STEP089 = 89, GUIDE_STEP090 = 90;
inline constexpr int GUIDE_STEP131 = 131, GUIDE_STEP149 = 149;  // between them a battle can't be paused

// The heroes and places that he means
inline constexpr int GUIDE3_HERO_ID = 10101, GUIDE5_HERO_ID = 10103, GUIDE48_HERO_ID = 10104, GUIDE89_HERO_ID = 10102;
inline constexpr int GUIDE6_HERO_ID = GUIDE5_HERO_ID, GUIDE49_HERO_ID = GUIDE48_HERO_ID;
inline constexpr int GUIDE6_SLOT_ID = 3, GUIDE49_SLOT_ID = 4, step_slot1 = 1;

// After these stages he shows automatic skills and double speed, in the battle of the next one.
inline constexpr int GUIDE931_LVL_PASS = 9, GUIDE941_LVL_PASS = 5;
inline constexpr int GUIDE_AUTO_SKIL = 931, GUIDE_FAST_MODE = 941;

inline constexpr EventKey<> EVN_FIND_SLOT_STEP{"findSlotStepEvent"};     // the editor has closed; now for the drag
inline constexpr EventKey<> EVN_CLOSE_OVER_GUIDE{"closeOverShowGuide"};  // a battle's result has closed

/// The battle that brought a new level; of no kind where none did.
struct LevelUpBattle {
    int kind = 0;
    bool success = false;
};

/// Somebody who shows new players around would be told here what happens, and asked whether he waits for it. There is
/// nobody yet: every hint is taken in silence.
struct GuideInst {
    bool is_guide_step(int) const { return false; }
    int get_guide_step() const { return 0; }
    bool is_guide_close() const { return true; }              // he has nothing more to show
    bool check_is_focus_guide_step() const { return false; }  // he insists: the battle can't be left
    void send_guide_next_event(bool) {}
    void add_bat_guide_timer(double, int, Node*) {}  // shows that step over a battle, and pauses it
    bool g_guide_show() const { return false; }      // he is on the screen
    void exception_to_guide() {}                     // what he waits for has failed
    void send_guide_event(int, Node* = nullptr) {}
    void addGuideIndex(int) {}  // he skips to this step
    void try_enable_guide82_event(int) {}
    int get_guide_lord_terr_id() const { return 0; }  // the site that he wants the player to see
    void show_guide_lock(bool, double = 0) {}
    void enable_focus_after_over(int, int) {}
    void enable_guide_after_newhero() {}
    void set_tupo_guide_info() {}  // all priests have the highest level
    void enable_guide_after_levelup(const LevelUpBattle&) {}
    void load_local_guide() {}        // the player is coming in
    void try_enable_guide_event() {}  // the hall stands, or stands anew after a break
    /// Whether he takes over when a battle is over; the campaign then doesn't go on by itself.
    bool enable_guide_after_battle(int, int, bool, bool, bool) { return false; }
};

inline GuideInst get_guide_instance() { return {}; }
