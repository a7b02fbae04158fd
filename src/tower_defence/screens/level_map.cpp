#include "tower_defence/screens/level_map.h"

#include "app/skeleton_node.h"
#include "battle/sim/tower_map.h"
#include "battle/world/tower_land.h"
#include "engine/action.h"
#include "engine/canvas.h"
#include "engine/label.h"
#include "tower_defence/battle/battle.h"
#include "tower_defence/guide_steps.h"
#include "tower_defence/tower_progress.h"

/// Golden steps on the road, as far as the player has come.
class TdWay : public Node {
public:
    explicit TdWay(std::vector<Vec2> places) : places_(std::move(places)) {}
    float legs_walked = 0;

    void draw(Canvas& canvas) override {
        constexpr int kSteps = 11;  // from one level to the next
        const int all =
            std::min(static_cast<int>(legs_walked * kSteps), (static_cast<int>(places_.size()) - 1) * kSteps);
        for (int step = 0; step < all; ++step) {
            const auto leg = static_cast<size_t>(step / kSteps);
            const Vec2 at =
                places_[leg] + (places_[leg + 1] - places_[leg]) * (static_cast<float>(step % kSteps) / kSteps);
            canvas.ellipse(at, {14, 11}, Color::hex(0x8a5414));
            canvas.ellipse(at + Vec2{0, 2}, {11, 8}, Color::hex(0xffc93c));
        }
    }

private:
    std::vector<Vec2> places_;
};

namespace {

constexpr int kWayZ = 50, kLevelZ = 100;

struct TdLockedPoint {
    static constexpr auto kTemplate = "LvlLck";
    Image* icon;
    void bind(Binder& b) { b("icn", icon); }
};

struct TdCurrentPoint {
    static constexpr auto kTemplate = "LvlCur";
    Widget *point, *plate;
    Label* number;
    void bind(Binder& b) { b("inf", plate)("txts", number).self(point); }
};

struct TdPassedPoint {
    static constexpr auto kTemplate = "LvlPNT";
    Widget* point;
    Image* icon;
    Label* number;
    TdStarRow stars;
    void bind(Binder& b) {
        b("icn", icon)("txts", number).self(point);
        stars.bind(b);
    }
};

Vec2 place_on_map(const QvTdLvCFG& level) {
    return {static_cast<float>(level.mPosXY.x), static_cast<float>(level.mPosXY.y)};
}

/// The same land as in a battle, with a road from the lower edge through all levels and out at the top.
Owned<Node> make_chapter_land(const QvTdChapCFG& chapter, const std::vector<Vec2>& places, Size size) {
    TowerMap map{.picture = chapter.map_picture()};
    std::vector<BattlePoint>& road = map.routes.emplace_back(1, BattlePoint{size.w / 2, 0});
    road.push_back({size.w / 2, 600});
    for (const Vec2 place : places) {
        road.push_back({place.x, place.y});
        map.points.push_back({.at = road.back()});
    }
    road.push_back({size.w / 2, 2200});
    road.push_back({size.w / 2, size.h});
    return make_tower_land(map, size);
}

/// A burst, then a glow that stays; the point takes touches when its number has faded in.
void introduce_level(TdCurrentPoint& current) {
    const Vec2 middle{current.point->size().w / 2, current.point->size().h / 2};
    current.point->set_touch_enabled(false);
    current.plate->set_visible(false);
    const auto glow = [&current, middle](QvAtlND& burst, const std::string&) {
        burst.set_visible(false);
        QvAtlND& light = current.point->add(create_skeleton_node(false, "atlres/uiskle/DX_zhandou"), 200);
        light.set_position(middle + Vec2{0, 20});
        light.setAnimation(0, "animation", true);
        current.plate->set_visible(true);
        current.plate->set_opacity(0);
        current.plate->run(sequence({fade_to(0.4, 1), call([&current] { current.point->set_touch_enabled(true); })}));
    };
    QvAtlND& burst = current.point->add(create_skeleton_node(true, "atlres/uiskle/tubiao_bao", glow), 200);
    burst.set_name("RunFlag");
    burst.set_position(middle + Vec2{0, 20});
    burst.setAnimation(0, "tubiao_bao", false);
}

}  // namespace

void TdStarRow::show(const QvTdLvCFG& level) const {
    int32_t lit = level.get_my_stars(get_td_stars());
    for (Image* star : stars)
        star->set_picture(lit-- > 0 ? "batres/tower/tdui/xx_1.png" : "batres/tower/tdui/xx_1_hui.png");
}

QvTdMapLv::QvTdMapLv(const QvTdChapCFG& chapter, std::function<void(const QvTdLvCFG&)> touched)
    : chapter_(chapter), touched_(std::move(touched)) {
    set_size({kDesignSize.w, TD_SCN_H});
    set_anchor({});
    guide_target(*this, GUIDE_STEP1024, [this] { return current_.get(); });
}

void QvTdMapLv::bind_points(Binder& b) { b.row<TdLockedPoint>().row<TdCurrentPoint>().row<TdPassedPoint>(); }

void QvTdMapLv::fill_level_points(int32_t difficulty, const Node& chapter_layout) {
    remove_children();
    templates_ = &chapter_layout;
    const auto& levels = chapter_.get_hard_levels(difficulty);
    const int32_t passed = chapter_.get_last_pass_index(difficulty, get_td_stars());
    std::vector<Vec2> places;
    for (const QvTdLvCFG* level : levels) places.push_back(place_on_map(*level));
    add(make_chapter_land(chapter_, places, size()));
    way_ = &add(make_node<TdWay>(std::move(places)), kWayZ);
    way_->legs_walked = static_cast<float>(passed);

    for (int32_t index = 0; const QvTdLvCFG* level : levels) {
        if (index < passed) {
            put_passed(*level);
        } else if (index > passed) {
            put_point<TdLockedPoint>(*level).icon->set_picture(level->get_unpass_icn());
        } else {
            put_current(*level);
        }
        ++index;
    }
}

void QvTdMapLv::ref_level_point(bool first_clear, const QvTdLvCFG& level) {
    put_passed(level);
    const auto& levels = chapter_.get_hard_levels(level.mHardLvl);
    if (!first_clear || level.mLvIndex < 1 || level.mLvIndex >= std::ssize(levels)) return;
    const QvTdLvCFG* next = levels[static_cast<size_t>(level.mLvIndex)];
    const auto walk = [this, from = static_cast<float>(level.mLvIndex - 1)](Node&, float part) {
        way_->legs_walked = from + part;
    };
    way_->run(sequence({change(0.7, walk), call([this, next] { put_current(*next); })}));
}

/// In place of the one that the level had.
template <class Point>
Point& QvTdMapLv::put_point(const QvTdLvCFG& level) {
    if (Node* before = child(level.mTdLevel)) before->remove();
    auto& node = add(make_row<Point>(*templates_), kLevelZ, level.mTdLevel);
    node.set_name("level_" + std::to_string(level.mLvIndex));
    node.set_anchor({0.5f, 0.5f});
    node.set_position(place_on_map(level));
    return node.row;
}

void QvTdMapLv::put_passed(const QvTdLvCFG& level) {
    TdPassedPoint& passed = put_point<TdPassedPoint>(level);
    passed.icon->set_picture(level.get_pass_icn());
    passed.number->set_text(level.number());
    passed.stars.show(level);
    passed.point->on_click([this, &level] { touched_(level); });
}

void QvTdMapLv::put_current(const QvTdLvCFG& level) {
    TdCurrentPoint& current = put_point<TdCurrentPoint>(level);
    current.number->set_text(level.number());
    current.point->on_click([this, &level] { touched_(level); });
    introduce_level(current);
    current_ = current.point;
}
