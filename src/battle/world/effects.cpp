#include "battle/world/effects.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/world/looks.h"
#include "engine/canvas.h"

namespace {

constexpr float kRaySeconds = 0.42f;
constexpr float kRadians = std::numbers::pi_v<float> / 180;

float way_of(const BattleEffects::Spark& spark) {
    return static_cast<float>(spark.pace(std::min(spark.age / (spark.seconds * spark.settles), 1.f)));
}

Vec2 place_of(const BattleEffects::Spark& spark) {
    const float way = way_of(spark);
    return spark.from + (spark.to - spark.from) * way + Vec2{0, spark.arc * 4 * way * (1 - way)};
}

/// From the middle of a round picture as far as `ends`: 0.5 pulls it along, 1 is half of it.
void draw_strip(Canvas& canvas, const Picture& round, Vec2 from, Vec2 to, float width, float ends, Color tint) {
    const Vec2 way = to - from;
    const Vec2 side = Vec2{-way.y, way.x} * (width / 2 / std::max(way.length(), 0.01f));
    const Canvas::Corner a{from - side, {0.5f, 0}, tint}, b{to - side, {ends, 0}, tint};
    const Canvas::Corner c{from + side, {0.5f, 1}, tint}, d{to + side, {ends, 1}, tint};
    canvas.triangles(round, std::array{a, b, c, b, d, c});
}

}  // namespace

Picture battle_picture(std::string_view name) { return find_picture("battle/" + std::string(name) + ".png"); }

void draw_band(Canvas& canvas, const Picture& round, Vec2 from, Vec2 to, float width, Color tint) {
    draw_strip(canvas, round, from, to, width, 0.5f, tint);
}

void BattleScars::hit(Vec2 at) {
    const auto near = [&](const Scar& scar) { return std::abs(scar.at.x - at.x) < 90; };
    if (scars_.size() >= kMost || std::ranges::any_of(scars_, near)) return;
    scars_.push_back({battle_picture("crack" + std::to_string(scars_.size() % 3 + 1)), at});
}

void BattleScars::draw(Canvas& canvas) {
    const auto seen = static_cast<float>(lost_ * kMost);
    for (size_t i = 0; i < scars_.size() && static_cast<float>(i) < seen; ++i) {
        const auto& [picture, at] = scars_[i];
        canvas.picture(picture, {at.x - picture.size.w / 2, at.y - picture.size.h / 2, picture.size.w, picture.size.h},
                       faded({}, seen - static_cast<float>(i)));
    }
}

void BattleEffects::add_spark(Spark spark) {
    if (spark.seconds > 0 && sparks_.size() < kMostSparks) sparks_.push_back(std::move(spark));
}

void BattleEffects::add_ray(const Ray& ray) {
    if (rays_.size() < kMostRays) rays_.push_back(ray);
}

void BattleEffects::go_on(float seconds, const std::function<void(int32_t, Vec2&)>& find) {
    constexpr float kTrailEvery = 0.03f;
    const auto pass = [seconds](float& wait, float& age) {
        age += std::max(seconds - wait, 0.f);
        wait = std::max(wait - seconds, 0.f);
    };
    for (size_t i = 0, there = sparks_.size(); i < there; ++i) {
        Spark& spark = sparks_[i];
        const float before = spark.age;
        pass(spark.wait, spark.age);
        if (spark.follows) find(spark.follows, spark.to);
        if (spark.trail <= 0 || std::floor(before / kTrailEvery) == std::floor(spark.age / kTrailEvery)) continue;
        const Vec2 at = place_of(spark);
        add_spark({.picture = patch_,
                   .from = at,
                   .to = at,
                   .width = spark.trail,
                   .grows = 0,
                   .seconds = 0.3f,
                   .fades = 1,
                   .pace = ease::linear,
                   .tint = faded(spark.tint, 0.7f)});  // `spark` may have moved
    }
    for (Ray& ray : rays_) pass(ray.wait, ray.age);
    std::erase_if(sparks_, [](const Spark& spark) { return spark.age >= spark.seconds; });
    std::erase_if(rays_, [](const Ray& ray) { return ray.age >= kRaySeconds; });
}

void BattleEffects::clear() {
    sparks_.clear();
    rays_.clear();
}

void BattleEffects::draw_spark(Canvas& canvas, const Spark& spark) const {
    const float way = way_of(spark), left = 1 - spark.age / spark.seconds;
    const Vec2 at = place_of(spark);
    float turn = (spark.turn + spark.spins * spark.age) * kRadians;
    if (spark.flies)
        turn += std::atan2(spark.to.y - spark.from.y + spark.arc * 4 * (1 - 2 * way), spark.to.x - spark.from.x);
    const float half = (spark.width + (spark.grows - spark.width) * way) / 2;
    const float high = 2 * half * spark.picture.size.h / std::max(spark.picture.size.w, 1.f);
    const float low = spark.stands ? -0.08f * high : -high / 2, top = low + high;
    const float cos = std::cos(turn), sin = std::sin(turn);
    const auto corner = [&](float x, float y) {
        return Vec2{at.x + x * cos - y * sin, at.y + (x * sin + y * cos) * spark.flat};
    };
    const auto draw = [&](float left_edge, float thick, Color tint) {
        canvas.quad(spark.picture,
                    {corner(left_edge, low * thick), corner(half, low * thick), corner(left_edge, top * thick),
                     corner(half, top * thick)},
                    spark.fades > 0 ? faded(tint, left / spark.fades) : tint);
    };
    draw(-half, 1, spark.tint);
    if (spark.hot) draw(-half * 0.3f, 0.55f, {});
}

/// A white core in its colour. Lightning takes another way every few frames.
void BattleEffects::draw_ray(Canvas& canvas, const Ray& ray) const {
    const Vec2 way = ray.to - ray.from;
    const float length = std::max(way.length(), 1.f);
    const int pieces = ray.jagged ? std::clamp(static_cast<int>(length / 55), 3, 12) : 1;
    const auto shape = static_cast<int>(ray.age / 0.06f);
    const auto point = [&](int i) {
        const float stray = i % pieces ? std::sin(static_cast<float>(i * 97 + shape * 61) + ray.from.x) * 30 : 0;
        return ray.from + way * (static_cast<float>(i) / static_cast<float>(pieces)) +
               Vec2{-way.y, way.x} * (stray / length);
    };
    const float width = ray.width * std::min(2 * (1 - ray.age / kRaySeconds), 1.f);
    const auto stroke = [&](const Picture& round, float wide, Color tint) {
        for (int i = 0; i <= pieces; ++i) {
            const Vec2 at = point(i);
            if (i > 0) draw_band(canvas, round, point(i - 1), at, wide, tint);
            if (&round == &patch_) canvas.picture(round, {at.x - wide / 2, at.y - wide / 2, wide, wide}, tint);
        }
    };
    const float glow = width * 3.4f;
    stroke(light_, glow, ray.colour);
    const Vec2 beyond = way * (glow / 2 / length);
    draw_strip(canvas, light_, ray.from, ray.from - beyond, glow, 1, ray.colour);
    draw_strip(canvas, light_, ray.to, ray.to + beyond, glow, 1, ray.colour);
    stroke(patch_, width, ray.colour);
    for (int i = 1; i < pieces; i += 2) {  // where it turns, a branch goes straight on
        const Vec2 bend = point(i);
        draw_band(canvas, patch_, bend, bend + (bend - point(i - 1)) * 0.7f, width * 0.35f, lighter(ray.colour, 0.6f));
    }
    stroke(patch_, width * 0.48f, {});
}

void BattleEffects::draw(Canvas& canvas) {
    for (const Ray& ray : rays_) {
        if (ray.wait <= 0) draw_ray(canvas, ray);
    }
    for (const Spark& spark : sparks_) {
        if (spark.wait <= 0) draw_spark(canvas, spark);
    }
}
