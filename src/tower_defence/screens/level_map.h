#pragma once

#include <array>

#include "engine/image.h"
#include "engine/layout.h"
#include "tables/tower_defence/chapters.h"

class TdWay;

/// A level's three stars, lit or grey.
struct TdStarRow {
    std::array<Image*, TD_STAR_NUM> stars;
    void bind(Binder& b) { b("star{n}", stars); }
    void show(const QvTdLvCFG& level) const;
};

/// The levels of one difficulty along a road: those passed, the one to play now, and the locked ones.
class QvTdMapLv : public Widget {
public:
    QvTdMapLv(const QvTdChapCFG& chapter, std::function<void(const QvTdLvCFG&)> touched);
    static void bind_points(Binder& chapter_layout);  // which has their templates

    void fill_level_points(int32_t difficulty, const Node& chapter_layout);
    /// After a victory that brought stars. A first one lights the way to the next level, which then opens.
    void ref_level_point(bool first_clear, const QvTdLvCFG& level);

private:
    template <class Point>
    Point& put_point(const QvTdLvCFG& level);
    void put_passed(const QvTdLvCFG& level);
    void put_current(const QvTdLvCFG& level);

    const QvTdChapCFG& chapter_;
    std::function<void(const QvTdLvCFG&)> touched_;
    const Node* templates_ = nullptr;
    TdWay* way_ = nullptr;
    Weak<> current_;  // the level that comes next
};
