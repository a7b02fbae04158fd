#pragma once

#include <map>
#include <optional>

#include "base/event.h"
#include "base/json.h"
#include "base/owner.h"
#include "protocol/arena.h"

class QvMsgNode;

inline constexpr EventKey<> PVP_HURT_EVENT{"PVP_HURT_EVENT"};  // an answer is whole

/// The battles of the last three days, for each arena.
class ArenaRecords {
public:
    void hear(QvMsgNode& world);

    void sendBatRecordReq(int32_t arena);  // starts that arena's list afresh
    void add_arena_record(int32_t arena, ArenaRecord record);
    /// As they came, the oldest first; none before the last page.
    const std::vector<ArenaRecord>* get_all_arena_records(int32_t arena) const;

private:
    struct Book {
        std::vector<ArenaRecord> records;
        bool whole = false;
    };
    std::map<int32_t, Book> books_;
};
inline ArenaRecords& arena_records() { return session().get<ArenaRecords>(); }

/// What a record's JSON says; whatever it lacks is nobody's win and nobody's points.
class BattleSummary {
public:
    explicit BattleSummary(const ArenaRecord& record);

    bool won_by(int64_t player) const { return json_["winner"].integer() == player; }
    std::optional<int64_t> points_of(int64_t player) const;  // the score arena's heroes are summed up
    int64_t level_of(int64_t player) const { return json_["level"][std::to_string(player)].integer(1); }
    std::optional<int64_t> time() const;

private:
    Json json_;
};
