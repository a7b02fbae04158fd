#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "player/things.h"

struct BoxButton {
    std::string name;  // "": the layout's own
    std::function<void()> on_click;
    int delay = 0;  // seconds until it can be pressed
};

/// A tick beside "don't ask again", and where the choice is kept.
struct BoxMemory {
    std::string key;
    std::string text;
    bool ticked = false;
    bool this_run_only = false;
};

/// A question or a message that waits for the player. No button: only a touch outside closes it.
struct MessageBox {
    std::string title;               // "": the layout's own
    std::string text;                // may hold {0xRRGGBBcoloured} words
    bool isSub = false;              // a remark: bold, with a mark beside it
    std::vector<BoxButton> buttons;  // confirm, then cancel
    bool locked = false;             // a touch outside doesn't close it
    bool stays = false;              // the game goes on only by this box: other boxes and waits don't close it
    std::optional<BoxMemory> memory;
    std::optional<BoxButton> cross;  // a third way out, in the corner
};

/// What any part of the client may show over everything else, whoever draws it. Folders below the common windows ask
/// for boxes through this; tests listen to what is asked.
class Popups {
public:
    virtual ~Popups() = default;

    virtual void openTipBox(MessageBox box) = 0;  // closes an open one, and every wait lock
    virtual void closeTipBox() = 0;
    virtual void show_tips_pop(std::string_view text) = 0;  // a line that rises and fades
    virtual void show_reward_window(std::vector<Reward> rewards, std::function<void()> closed) = 0;

    /// Keeps every touch away for some seconds, or until EndWaitLock. `late` is called only when the time is up.
    virtual void RunWaitLock(double seconds, std::string_view text, std::function<void()> late) = 0;
    virtual void EndWaitLock() = 0;
};

/// The session's pop-ups. Before the common windows stand, and in tests, one that only writes to the log.
Popups& popups();
void set_popups(std::shared_ptr<Popups> popups);

// The usual ones in one word.
inline void show_tips_pop(std::string_view text) { popups().show_tips_pop(text); }
inline void show_reward_window(std::vector<Reward> rewards) { popups().show_reward_window(std::move(rewards), {}); }
