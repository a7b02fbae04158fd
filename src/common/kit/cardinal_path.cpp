#include "common/kit/cardinal_path.h"

#include <algorithm>

#include "base/log.h"
#include "engine/directions.h"
#include "engine/panel.h"
#include "net/stream.h"

Vec2 InterpolateCardinal(Vec2 P0, Vec2 P1, Vec2 P2, Vec2 P3, float u) {
    const float u2 = u * u, u3 = u2 * u;
    return P0 * (-0.5f * u3 + u2 - 0.5f * u) + P1 * (1.5f * u3 - 2.5f * u2 + 1) +
           P2 * (-1.5f * u3 + 2 * u2 + 0.5f * u) + P3 * (0.5f * u3 - 0.5f * u2);
}

std::optional<int32_t> JexObjPath::init_path_from(Stream& stream) {
    struct Record {
        double time = 0, pause = 0, x = 0, y = 0;
        void stream(Stream& s) { s(time, pause, x, y); }
    };
    int32_t id = 0, kind = 0;
    std::vector<Record> records;
    stream(id, kind);
    stream.list(records);
    if (stream.failed()) return std::nullopt;
    const auto real = [](double value) { return static_cast<float>(value); };
    for (const auto& [time, pause, x, y] : records) add_path_point(real(time), {real(x), real(y)}, real(pause));
    return id;
}

/// On the way from the point with this index, or waiting at it. `most`: how far beyond the next one.
JexObjPath::Place JexObjPath::place_on(size_t index, float time, float most) const {
    constexpr float kLookAhead = 0.05f;
    const auto point = [this](size_t number) { return points_[std::clamp<size_t>(number, 1, points_.size()) - 1]; };
    const Point from = point(index), to = point(index + 1);
    const float travel = to.m_fOnTm - from.m_fOnTm - from.m_Pause, length = travel > 0 ? travel : 1;
    const bool waits = time - from.m_Pause < from.m_fOnTm;
    const float gone = waits ? 0 : time - from.m_Pause - from.m_fOnTm;
    const auto at = [&](float u) {
        return InterpolateCardinal(point(index - 1).m_Pos, from.m_Pos, to.m_Pos, point(index + 2).m_Pos, u);
    };
    const Vec2 position = at(std::min(gone / length, most)), way = at((gone + kLookAhead) / length) - position;
    return {index, waits, way.length() > 0 ? way * (1 / way.length()) : Vec2{}, position};
}

JexObjPath::Place JexObjPath::get_ctrl_start(float time) const {
    if (points_.empty()) return {};
    const auto after = std::ranges::upper_bound(points_, time, {}, &Point::m_fOnTm);
    return place_on(std::max<size_t>(static_cast<size_t>(after - points_.begin()), 1), time, 1);
}

std::optional<JexObjPath::Place> JexObjPath::get_cardinal_inf(size_t index, float time) const {
    if (index < 1 || index >= points_.size()) return std::nullopt;
    if (time >= points_[index].m_fOnTm) ++index;
    return place_on(index, time, 1e9f);
}

Owned<Node> JexObjPath::build_draw_node(Color color) const {
    if (points_.size() < 2) return nullptr;
    auto drawing = make_node<Node>();
    for (size_t i = 1; i < points_.size(); ++i) {
        const Vec2 from = points_[i - 1].m_Pos, way = points_[i].m_Pos - from;
        Panel& line = drawing->add(make_node<Panel>(Size{way.length(), 2}));
        line.set_color(color);
        line.set_anchor({0, 0.5f});
        line.set_position(from);
        line.set_rotation(static_cast<float>(-cal_angle_of(way)));
    }
    return drawing;
}

// Many of them -------------------------------------------------------------------------------------------------------

const JexObjPath* JxPathMgr::find(int32_t id) const {
    const auto found = m_PthObj.find(id);
    return found == m_PthObj.end() ? nullptr : &found->second;
}

std::optional<JexObjPath::Place> JxPathMgr::get_start_from(int32_t id, float time) const {
    if (const JexObjPath* path = find(id)) return path->get_ctrl_start(time);
    log_line("get_start_from", {{"lostPth", id}});
    return std::nullopt;
}

std::optional<JexObjPath::Place> JxPathMgr::get_cardinal_from(int32_t id, size_t index, float time) const {
    const JexObjPath* path = find(id);
    return path ? path->get_cardinal_inf(index, time) : std::nullopt;
}

Owned<Node> JxPathMgr::build_path_draw_node(int32_t id, Color color) const {
    const JexObjPath* path = find(id);
    return path ? path->build_draw_node(color) : nullptr;
}
