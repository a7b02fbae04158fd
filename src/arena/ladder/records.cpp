#include "arena/ladder/records.h"

#include "base/json_text.h"
#include "base/times.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"

namespace {

int32_t three_days_ago() { return static_cast<int32_t>(get_server_time() - 3 * 24 * 3600); }

}  // namespace

void ArenaRecords::hear(QvMsgNode& world) {
    world.on([this](const JexMsgBatRecordRst& page) {
        for (const ArenaRecord& record : page.batRecords) add_arena_record(page.mSysId, record);
        if (page.mRet != 0 || !page.isLast()) return;
        auto& [records, whole] = books_[page.mSysId];
        std::erase_if(records, [](const ArenaRecord& record) { return record.mTime < three_days_ago(); });
        whole = true;
        events().raise(PVP_HURT_EVENT);
    });
}

void ArenaRecords::sendBatRecordReq(int32_t arena) {
    constexpr int32_t kMost = 20;
    books_.erase(arena);
    JexSendMsgToS(JexMsgBatRecordReq{arena, kMost, three_days_ago()});
}

void ArenaRecords::add_arena_record(int32_t arena, ArenaRecord record) {
    std::vector<ArenaRecord>& records = books_[arena].records;
    const auto known = std::ranges::find(records, record.mBatId, &ArenaRecord::mBatId);
    (known == records.end() ? records.emplace_back() : *known) = std::move(record);
}

const std::vector<ArenaRecord>* ArenaRecords::get_all_arena_records(int32_t arena) const {
    const auto book = books_.find(arena);
    return book != books_.end() && book->second.whole ? &book->second.records : nullptr;
}

BattleSummary::BattleSummary(const ArenaRecord& record) : json_(jsonDecode(record.jsonStr)) {}

std::optional<int64_t> BattleSummary::points_of(int64_t player) const {
    const Json& points = json_["point"][std::to_string(player)];
    if (points.is_null()) return {};
    if (!points.is_list()) return points.integer();
    int64_t sum = 0;
    for (const Json& change : points.list()) sum += static_cast<int32_t>(change.integer());
    return sum;
}

std::optional<int64_t> BattleSummary::time() const {
    return json_.has("time") ? std::optional(json_["time"].integer()) : std::nullopt;
}
