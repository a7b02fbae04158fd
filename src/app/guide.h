#pragma once

class Node;

inline constexpr int GUIDE_STEP047 = 47;  // he points at a free place on the wall
inline constexpr int GUIDE_STEP088 = 88;  // the first hero goes onto the wall

/// Somebody who shows new players around would be told here what happens, and asked whether he waits for it. There is
/// nobody yet: every hint is taken in silence.
struct GuideInst {
    bool is_guide_step(int) const { return false; }
    bool g_guide_show() const { return false; }  // he is on the screen
    void exception_to_guide() {}                 // what he waits for has failed
    void send_guide_event(int, Node* = nullptr) {}
    void try_enable_guide82_event(int) {}
    int get_guide_lord_terr_id() const { return 0; }  // the site that he wants the player to see
    void show_guide_lock(bool, double = 0) {}
    void enable_focus_after_over(int, int) {}
    void enable_guide_after_newhero() {}
    void load_local_guide() {}        // the player is coming in
    void try_enable_guide_event() {}  // the hall stands, or stands anew after a break
    /// Whether he takes over when a battle is over; the campaign then doesn't go on by itself.
    bool enable_guide_after_battle(int, int, bool, bool, bool) { return false; }
};

inline GuideInst get_guide_instance() { return {}; }
