#pragma once

#include "app/view.h"
#include "relic_run/model/progress.h"

/// What a room waits for before its dialog can open.
enum class RoomWait { Goods, Squad, Revive };

/// The run's screen, as its map, dialogs and cards know it. They all lie in it and end when a new run begins, so they
/// may keep a reference to it; of a room they keep only the place.
class RunScreen : public QVBaseUI {
public:
    static constexpr int kRoomDialog = 1, kBag = 400, kCardView = 800;  // which lies on which

    /// There is one room dialog at a time: a new one takes its place. A break closes all that lies here, and what the
    /// player was looking at comes back by `again`, with the cards of then.
    virtual void open(Owned<Node> dialog, int z, std::function<void()> again = {}) = 0;

    /// The sword falls on this room and the other open ones crumble; then it calls back.
    virtual void show_click_effect(RoomAt at, std::function<void()> then) = 0;
    virtual void set_active_field(RoomAt at, RoomWait wait) = 0;  // in place of one that waited before
    virtual void create_battle_scn(RoomAt at) = 0;
    /// The card leaves its dialog and shrinks into the bag of units, or that of properties.
    virtual void fly_to_bag(Node& card, bool unit) = 0;

    int64_t prize_looked_at = 0;  // in the offer that is open; a break opens it anew
};
