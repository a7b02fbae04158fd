#include "common/kit/cardinal_path.h"

#include <algorithm>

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
