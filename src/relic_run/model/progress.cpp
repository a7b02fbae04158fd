#include "relic_run/model/progress.h"

#include <cstdlib>

#include "base/log.h"
#include "base/text.h"
#include "protocol/relic_run.h"

namespace {

constexpr int32_t kMiddleRoom = (ROW_JYI_NUM + 1) / 2;

int32_t small_number(std::string_view text) {
    const int64_t number = to_integer(text).value_or(0);
    return number >= 0 && number <= 9 ? static_cast<int32_t>(number) : 0;
}

}  // namespace

RunProgress::RunProgress(std::vector<JYMapCsv> floors, std::string_view saved) : mYjiMap(std::move(floors)) {
    load_room_option(saved);
}

void RunProgress::load_room_option(std::string_view saved) {
    const auto pieces = string_split_ex(saved, '|', ',');
    const auto count = static_cast<int32_t>(pieces.size());
    for (int32_t floor = 1; floor < count; ++floor) {
        const auto& piece = pieces[static_cast<size_t>(floor)];
        if (piece.empty() || !set_room_op_sta({floor, small_number(piece[0])}, YJI_OP_PASS)) return;
    }
    if (count == 0 || pieces[0].size() < 2) return;
    set_room_op_sta({count, small_number(pieces[0][0])},
                    small_number(pieces[0][1]) == YJI_OP_PASS ? YJI_OP_PASS : YJI_OP_RUN);
}

std::string RunProgress::saved_rooms() const {
    if (way_.empty()) return {};
    std::string saved =
        std::to_string(way_.back()) + "," + std::to_string(last_passed_ ? YJI_OP_PASS : YJI_OP_RUN) + "|";
    for (size_t floor = 0; floor + 1 < way_.size(); ++floor) saved += std::to_string(way_[floor]) + "|";
    return saved;
}

const JYMapCsv* RunProgress::get_floor_data(int32_t floor) const {
    return floor >= 1 && floor <= floors() ? &mYjiMap[static_cast<size_t>(floor - 1)] : nullptr;
}

bool RunProgress::has_room(RoomAt at) const {
    const JYMapCsv* floor = get_floor_data(at.floor);
    return floor && floor->field_id(at.room) != 0;
}

const JYFieldCsv* RunProgress::field_at(RoomAt at) const {
    return has_room(at) ? get_floor_data(at.floor)->get_cnymap_field(at.room) : nullptr;
}

std::optional<RoomAt> RunProgress::step(int64_t floor) const {
    if (floor < 1 || floor > std::ssize(way_)) return std::nullopt;
    return RoomAt{static_cast<int32_t>(floor), way_[static_cast<size_t>(floor - 1)]};
}

RoomOption RunProgress::get_room_option(RoomAt at) const {
    if (!has_room(at)) return YJI_OP_NONE;
    if (at.floor > get_cur_floor()) return YJI_OP_LOCK;
    const bool done = at.floor < get_cur_floor();
    const std::optional<RoomAt> taken = step(at.floor), below = step(at.floor - 1);
    if (taken == at) return done ? YJI_OP_PASS : YJI_OP_RUN;
    if (below && std::abs(below->room - at.room) > 1) return done ? YJI_OP_OUT2 : YJI_OP_OUT1;
    return taken ? YJI_OP_SKIP : YJI_OP_OPEN;
}

bool RunProgress::can_enter(RoomAt at) const {
    const RoomOption state = get_room_option(at);
    return state == YJI_OP_OPEN || state == YJI_OP_RUN;
}

int32_t RunProgress::get_cur_room() const { return get_last_pass_room().value_or(RoomAt{0, kMiddleRoom}).room; }

bool RunProgress::set_room_op_sta(RoomAt at, RoomOption state) {
    if (!has_room(at) || at.floor > std::ssize(way_) + 1) return false;
    if (at.floor < std::ssize(way_)) log_line("MapLvTestEr", {{"myMapLv", way_.size()}, {"saveMapLv", at.floor}});
    way_.resize(static_cast<size_t>(at.floor));
    way_.back() = at.room;
    last_passed_ = state == YJI_OP_PASS;
    return true;
}
