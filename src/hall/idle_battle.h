#pragma once

#include <functional>

#include "engine/widget.h"
#include "protocol/formation.h"

class BattleObj;
class BattleWorld;
struct QvBagHERO;

/// The battle behind the campaign tab: the player's castle with his heroes and archers on its wall, and waves that come
/// for ever. Nobody has to do anything, and nothing can go wrong.
class IdleBattle : public Widget {
public:
    explicit IdleBattle(Size seen);  // as large as what the player sees

    /// Sets the stage for the level that the player has passed. Enemies come, unless he has switched the show off.
    void prepaire();
    void update_members(TeamMemberType group);  // who fights has changed
    void update_archers();

    /// Not seen: it rests.
    void set_bat_background(bool on);
    void pause(bool on);

    BattleWorld* world() const;
    /// Where the next hero would stand on the wall; none when it is full. The places are called "guard01" to "guard06".
    Node* get_empty_hero_slot() const;

    /// An enemy has dropped something at this place of the field.
    void on_drop(std::function<void(Vec2 place)> callback) { on_drop_ = std::move(callback); }

    void onCleanup() override;

private:
    void add_castle();
    void add_hero(const QvBagHERO& hero, int32_t slot);
    void clear(int32_t unit_kind);

    Size seen_;
    Node* field_ = nullptr;  // 1080 wide, in the middle of what is seen
    std::function<void(Vec2)> on_drop_;
};
