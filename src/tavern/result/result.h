#pragma once

#include <functional>
#include <vector>

#include "app/view.h"
#include "player/things.h"

/// The heroes of a draw as cards that turn one after another. A touch hurries them; a new or a rare hero steps forward.
/// It fills the screen.
class PubResult : public QVBaseUI {
public:
    /// Starts anew with these. `recType` chooses the intro; `recNum` is how many a further draw would ask for.
    virtual void updateView(int32_t recType, int32_t recNum, std::vector<HeroDT> heroes) = 0;
    /// Of a card show: its heroes are the player's now.
    virtual void setGetBtnState(bool isGot) = 0;
};

/// The tavern's own: at the end it offers the same draw again.
Owned<PubResult> make_tavern_result(std::function<void()> confirm);

/// Cards of somebody else, such as a gift. At the end they can be looked at one by one, taken, or closed.
struct CardShow {
    bool isNoAnim = false;      // the player has seen them turn before: no intro, no turning, nobody steps forward
    std::function<void()> get;  // without it there are no buttons
};
Owned<PubResult> make_card_show(CardShow show);
