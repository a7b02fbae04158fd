#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/event.h"
#include "base/hand_down.h"

class Node;

// The steps that screens know. What each of them shows is in the guide's table.
inline constexpr int GUIDE_STEP003 = 3;  // the first skill is released by hand
// Three times he points at a free place on the wall, then at a hero in the editor; twice that hero is then dragged.
inline constexpr int GUIDE_STEP004 = 4, GUIDE_STEP005 = 5, GUIDE_STEP006 = 6;
inline constexpr int GUIDE_STEP047 = 47, GUIDE_STEP048 = 48, GUIDE_STEP049 = 49;
inline constexpr int GUIDE_STEP088 = 88, GUIDE_STEP089 = 89;
inline constexpr int GUIDE_STEP131 = 131, GUIDE_STEP149 = 149;  // between them a battle can't be paused

inline constexpr int GUIDE3_HERO_ID = 10101;   // whose skill that is,
inline constexpr int GUIDE89_HERO_ID = 10104;  // and who comes out of the tavern

// After these stages he shows automatic skills and double speed, in the battle of the next one.
inline constexpr int GUIDE931_LVL_PASS = 9, GUIDE941_LVL_PASS = 5;
inline constexpr int GUIDE_AUTO_SKIL = 931, GUIDE_FAST_MODE = 941;

inline constexpr EventKey<> EVN_CLOSE_OVER_GUIDE{"closeOverShowGuide"};  // a battle's result has closed

/// A step comes to the screen, or leaves it. What moves under the player's finger goes above the dimming: onto `layer`.
struct GuideShown {
    int step = 0;
    bool on = false;
    Node* layer = nullptr;
};
inline constexpr EventKey<GuideShown> EVN_GUIDE_SHOWN{"GuideShown"};

/// The guide leads to this site, and the player can't see it, or a window over it has closed: the territory brings it
/// into sight. 0: to none.
inline constexpr EventKey<int32_t> EVN_LORD_GUIDE{"lordGuideEvent"};

/// How a hero on the wall can become stronger by what the player has now. What helps most comes first.
enum class GrowBy { Level, Equipment, Grade };
/// After a defeat: what opens the hero who can; nothing where nobody can. Whoever knows remembers him, since the guide
/// will point at him.
inline constexpr HandDown<std::function<void()>(GrowBy)> WAY_TO_GROW;

/// Whether the player is about to be shown what a battle has brought him. The next step may spend it, so it comes
/// after.
inline constexpr HandDown<bool()> GAINS_ARE_NEAR;

/// What a screen answers when the guide asks where a step's target is: the node, nothing yet, or that the player has
/// done long ago what the step would teach.
struct GuideAnswer {
    Node* node = nullptr;
    bool done = false;

    GuideAnswer() = default;
    GuideAnswer(Node* target) : node(target) {}
    static GuideAnswer already() {
        GuideAnswer answer;
        answer.done = true;
        return answer;
    }
};

/// Whoever shows new players around: he dims the screen, points at what is to be touched and says why, one step after
/// the other. He waits (nothing is due), leads (a step is due) or is off; a step is seen exactly while its target can
/// be touched. So no screen counts seconds for him, and a touch's own handler runs before he goes on.
class GuideInst {
public:
    GuideInst();
    ~GuideInst();

    // What screens ask ---------------------------------------------------------------------------------------------

    bool is_guide_step(int step) const;      // he leads, and stands there
    int get_guide_step() const;              // 0 while he waits
    bool is_guide_close() const;             // he is off for good
    bool check_is_focus_guide_step() const;  // he leads in a battle, which can't be left now
    bool g_guide_show() const;           // he is on the screen, or will be in a moment: nothing else opens by itself
    bool is_teaching() const;            // a lesson is under way, or the player still where it has led him
    int get_guide_lord_terr_id() const;  // the site that he leads to; 0 for none

    // What screens tell --------------------------------------------------------------------------------------------

    /// The screen has something to show at this step, or, for a step that waits for it, that it is done.
    void send_guide_event(int step, Node* target = nullptr);
    void add_bat_guide_timer(int step, Node& scene);    // a step of its own, over a battle
    void set_tupo_guide_info();                         // all priests have the highest level
    void exception_to_guide();                          // what he waits for was refused
    void show_guide_lock(bool on, double seconds = 0);  // no touch for at most so long

    // When he looks whether something is due -----------------------------------------------------------------------

    void load_local_guide();                             // the player is coming in
    void try_enable_guide_event();                       // the hall stands, or stands anew after a break
    void enable_focus_after_over(int kind, int result);  // the server has counted that battle
    /// The player has closed its result. True: a step is due now, and the campaign doesn't go on by itself.
    bool enable_guide_after_battle(int kind, int result);

    /// The guides that he has shown, as the server keeps them.
    std::string seen_guides() const;

private:
    friend GuideInst& create_guide_instance();
    friend void guide_target(Node& view, int step, std::function<GuideAnswer()> find);
    class Leader;
    std::unique_ptr<Leader> leader_;  // none: he is silent
};

/// The player's guide; a silent one before he comes in, and while the session ends.
GuideInst& get_guide_instance();
GuideInst& create_guide_instance();  // the first call of a login makes him

/// Tells the guide where a step's target is that only this screen knows. He asks again and again while he leads there,
/// so rows may come late and change; the answer may scroll to it. It ends with the view.
///
///     guide_target(*this, GUIDE_STEP145, [this] { return rows_.empty() ? nullptr : rows_.front()->cell; });
void guide_target(Node& view, int step, std::function<GuideAnswer()> find);
