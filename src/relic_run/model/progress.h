#pragma once

#include <optional>
#include <string>
#include <vector>

#include "tables/relic_run/maps.h"

/// A place on the map. Both count from 1: floors from the bottom, rooms from the left.
struct RoomAt {
    int32_t floor = 0, room = 0;
    bool operator==(const RoomAt&) const = default;
};
constexpr int32_t get_yj_room_id(RoomAt at) { return at.floor * 10 + at.room; }

/// RUN and PASS are saved on the server by these numbers.
enum RoomOption : int32_t {
    YJI_OP_NONE = 0,  // no room is there
    YJI_OP_LOCK = 1,  // further up
    YJI_OP_OPEN = 2,
    YJI_OP_RUN = 4,  // chosen, and not yet done
    YJI_OP_PASS = 5,
    YJI_OP_SKIP = 6,  // it was in reach, and another one was taken
    YJI_OP_OUT1 = 7,  // out of reach on the floor to play
    YJI_OP_OUT2 = 8,  // the same on one that is done
};

/// The player's way up a map: one room on each floor, each at most one step aside from the one below. Only that way is
/// kept; the state of every room follows from it. Places that the map doesn't have are ignored.
class RunProgress {
public:
    RunProgress() = default;
    /// `saved` is what `saved_rooms` once gave. Of a broken one the floors below the fault count.
    RunProgress(std::vector<JYMapCsv> floors, std::string_view saved);

    int32_t floors() const { return static_cast<int32_t>(mYjiMap.size()); }
    const JYMapCsv* get_floor_data(int32_t floor) const;
    bool has_room(RoomAt at) const;
    const JYFieldCsv* field_at(RoomAt at) const;
    RoomOption get_room_option(RoomAt at) const;
    bool can_enter(RoomAt at) const;  // open, or under way

    std::optional<RoomAt> get_last_room() const { return step(std::ssize(way_)); }
    std::optional<RoomAt> get_last_pass_room() const { return step(floors_done()); }
    int32_t get_cur_floor() const { return floors_done() + 1; }
    int32_t get_cur_room() const;  // from which the next one is chosen
    bool is_cleared() const { return floors() > 0 && floors_done() == floors(); }
    int32_t percent() const { return floors() > 0 ? 100 * floors_done() / floors() : 0; }

    /// This room is the last of the way now, under way or passed; what lay above it is dropped. False where it doesn't
    /// exist, or where floors below it are missing.
    bool set_room_op_sta(RoomAt at, RoomOption state);
    /// "2,4|3|": room 2 of the highest floor is under way, then the rooms of the floors below, from the first on.
    std::string saved_rooms() const;

private:
    void load_room_option(std::string_view saved);
    int32_t floors_done() const { return static_cast<int32_t>(way_.size()) - (last_passed_ ? 0 : 1); }
    std::optional<RoomAt> step(int64_t floor) const;

    std::vector<JYMapCsv> mYjiMap;
    std::vector<int32_t> way_;  // a room for each floor
    bool last_passed_ = true;
};
