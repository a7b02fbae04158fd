#pragma once

#include <array>
#include <functional>
#include <map>

#include "activity/events/offer_states.h"
#include "engine/layout.h"
#include "tables/events/offers.h"

// The good gift, the chaos hero and the week card as parts of a layout (events/pieces.json). Each has a window of its
// own, and the festival shows all three over its own messages.

class Button;
class ClaimButton;
class Image;
class ItemNode;
class Label;
class List;
class SkillIcon;
class Widget;

/// Seven days with a gift each, and the button for today's.
struct GoodGiftPage {
    std::array<ItemNode*, kEventDays> days;
    ClaimButton* claim;
    void bind(Binder& b);
    void show(int32_t today, const std::map<int32_t, int32_t>& states) const;
};

/// A hero of chaos with his skills, and the button that buys his gift.
struct ChaosGiftPage {
    Widget *offer, *stage;
    Image *ground, *motto, *ribbon, *skill_ground, *first_skill, *race;
    Label* name;
    std::array<Widget*, 4> skill_places;
    std::array<SkillIcon*, 4> skills;
    ItemNode* reward;
    Button* buy;
    void bind(Binder& b);
    /// A gift that no table knows isn't on sale. `ask_again` is called after a touch that has started no purchase.
    void show(int32_t gift, bool bought, std::function<void()> ask_again) const;

private:
    void show_hero(int32_t unit, int32_t art) const;
};

/// The seven days of a week card, and the button that unlocks the owner's rewards.
struct WeekCardPage {
    struct Shown {
        WeekCardType type = WEEK_CRD_T1;
        CardDays days;
        int32_t today = 1;
        int request = 0;  // that `claim` sends
        std::function<void(const WeekCardTake&)> claim;
    };

    List* list;
    Widget *lock, *owned;
    Button* buy;
    void bind(Binder& b);
    void show(const Shown& card) const;
};
