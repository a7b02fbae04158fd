#pragma once

#include <cstdint>

#include "app/view.h"
#include "hero/page.h"

struct QvBagHERO;

/// The first page of a hero: his attributes and skills, and the button that raises his level for as long as it is held.
class LevelPage : public BaseNode {
public:
    virtual void show(const QvBagHERO& hero) = 0;                         // one of the player's own
    virtual void show_copy(const QvBagHERO& hero, HeroPageTag mode) = 0;  // one to look at only

    virtual void hideShipBtn() = 0;  // the offer to skip levels goes
    /// A level-up has been celebrated; the next one is asked for while the finger is still down.
    virtual void continueLevelUp() = 0;
    /// Whether the player has agreed to this level for the sake of a skill. Says so once.
    virtual bool take_level_tip(int32_t level) = 0;
};
Owned<LevelPage> make_level_page();
