#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/node.h"

class Stream;

/// The curve through P1 and P2, with P0 before and P3 after them: u = 0 gives P1, 1 gives P2.
Vec2 InterpolateCardinal(Vec2 P0, Vec2 P1, Vec2 P2, Vec2 P3, float u);

/// A smooth way with a timetable: it reaches each point at its time, waits there, and goes on.
class JexObjPath {
public:
    struct Place {
        size_t m_Index = 1;  // of the point last reached, from 1
        bool m_bStop = false;
        Vec2 m_Dir{1, 0}, m_Pos;
    };

    void add_path_point(float time, Vec2 position, float pause = 0) { points_.push_back({time, pause, position}); }
    /// Takes over the points of a stream and answers with the path's id; none where the stream holds no whole path.
    std::optional<int32_t> init_path_from(Stream& stream);

    /// Where one is at a time. At the end one stays at the last point.
    Place get_ctrl_start(float time) const;
    /// The same a little later, from the index of the answer before. None when the way is over.
    std::optional<Place> get_cardinal_inf(size_t index, float time) const;

    /// Straight lines from point to point, to look at it; none where there is only one.
    Owned<Node> build_draw_node(Color color) const;

private:
    struct Point {
        float m_fOnTm = 0, m_Pause = 0;
        Vec2 m_Pos;
    };
    Place place_on(size_t index, float time, float most) const;

    std::vector<Point> points_;
};

/// The paths that several things follow, by their ids. Nothing comes of an id that nobody has added.
class JxPathMgr {
public:
    void add_path_obj(int32_t id, JexObjPath path) { m_PthObj.insert_or_assign(id, std::move(path)); }
    void clear() { m_PthObj.clear(); }

    /// One who follows a path starts with the first, and goes on with the second.
    std::optional<JexObjPath::Place> get_start_from(int32_t id, float time) const;
    std::optional<JexObjPath::Place> get_cardinal_from(int32_t id, size_t index, float time) const;
    Owned<Node> build_path_draw_node(int32_t id, Color color) const;

private:
    const JexObjPath* find(int32_t id) const;

    std::map<int32_t, JexObjPath> m_PthObj;
};
