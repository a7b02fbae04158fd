#pragma once

#include <map>

#include "base/random.h"
#include "protocol/relic_run_event.h"
#include "tables/relic_run/maps.h"

class StandIn;

/// The player's run of today. It is made when he first asks for it, from what he has by then, and anew at 04:00.
struct RelicVisit {
    QvYJSvrInf record{.mMapID = 0};  // its rooms, prizes and time are filled in when it is told
    std::vector<JYMapCsv> floors;
    std::vector<int32_t> way;  // a room for each floor
    bool last_passed = true;
    bool room_done = false;  // the battle of the room under way is won, or its choice made
    std::map<int64_t, QvYJPolCrd> pool;
    std::vector<int64_t> offer, squad;
    int32_t next_cave = 0;  // a developer's wish
    Random random{0};

    int32_t floor_to_play() const { return static_cast<int32_t>(way.size()) + (last_passed ? 1 : 0); }
    bool is_cleared() const { return floor_to_play() > std::ssize(floors); }
    const JYFieldCsv* field(int32_t floor, int32_t room) const;
    const JYFieldCsv* room_under_way() const;
    QvYJSvrInf told() const;

    /// So many cards of a deck that he doesn't hold yet, or as many as are left.
    std::vector<int64_t> draw(int32_t deck, size_t count);
    QvYJPolCrd join(int64_t card, RelicCardFrom from);
};

RelicVisit& relic_visit(StandIn& servers);

// What happens in the rooms
void win_relic_battle(StandIn& servers);
void pass_relic_room(StandIn& servers, const JYFieldCsv& room);
QvYJSCEvent choose_in_relic_room(StandIn& servers, const QvYJCSEvent& ask);
