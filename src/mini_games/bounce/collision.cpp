#include "mini_games/bounce/collision.h"

#include "engine/directions.h"

namespace {

constexpr int kFreeFrom = 250, kColourRange = 5;
constexpr int kSamples = 10;
constexpr float kSideBand = 10, kPushOut = 5;

float tenths_of(float step, int tenths) { return step * static_cast<float>(tenths) / kSamples; }

}  // namespace

std::optional<StepResult> JxSphereObj::is_hit_me(const Motion& motion) const {
    if (m_bGOD) return std::nullopt;
    for (int k = 1; k <= kSamples; ++k) {
        const Vec2 at = motion.after(tenths_of(motion.step, k));
        if ((at - centre).length() > motion.radius + m_fRadius) continue;
        const Vec2 away = make_reflect(motion.direction, at == centre ? motion.direction : at - centre);
        return StepResult{at + away * kPushOut, away};
    }
    return std::nullopt;
}

bool JxHitUtl::JxHitColor::is_in_mine(Color pixel) const {
    const auto is_in_range = [](int value, int low) { return value >= low && value <= low + kColourRange; };
    return is_in_range(pixel.r, lowest.r) && is_in_range(pixel.g, lowest.g) && is_in_range(pixel.b, lowest.b);
}

void JxHitUtl::add_hit_color(Color colour, Vec2 normal) { colours_.push_back({colour, make_normallize(normal)}); }

void JxHitUtl::attach_hit_image(Pixels picture, Vec2 lower_left) {
    picture_ = std::move(picture);
    picture_at_ = lower_left;
}

std::optional<Color> JxHitUtl::getPixelColor(Vec2 point) const {
    const Vec2 at = point - picture_at_;
    if (!Rect{0, 0, static_cast<float>(picture_.w), static_cast<float>(picture_.h)}.contains(at)) return std::nullopt;
    return picture_.at(static_cast<int>(at.x), picture_.h - 1 - static_cast<int>(at.y));
}

std::optional<Vec2> JxHitUtl::normal_at(Vec2 point) const {
    if (const auto pixel = getPixelColor(point)) {
        if (std::min({pixel->r, pixel->g, pixel->b}) >= kFreeFrom) return std::nullopt;
        for (const JxHitColor& wall : colours_) {
            if (wall.is_in_mine(*pixel)) return wall.mNmls;
        }
    }
    if (point.x >= min_.x && point.x <= max_.x && point.y >= min_.y && point.y <= max_.y) return std::nullopt;
    return make_plane_normal(point);
}

Vec2 JxHitUtl::make_plane_normal(Vec2 outside) const {
    if (outside.x <= min_.x + kSideBand) return {1, 0};
    if (outside.x >= max_.x - kSideBand) return {-1, 0};
    return outside.y <= (max_.y - min_.y) / 4 ? Vec2{0, 1} : Vec2{0, -1};
}

std::optional<Vec2> JxHitUtl::is_hit_color(Vec2 point, Vec2 direction) const {
    const auto normal = normal_at(point);
    if (!normal || direction.x * normal->x + direction.y * normal->y >= 0) return std::nullopt;
    return make_reflect(direction, *normal);
}

StepResult JxHitUtl::move_foreward(const Motion& motion, const Colliders& colliders) const {
    if (is_hit_color(motion.after(motion.step + motion.radius), motion.direction)) return approach_wall(motion);

    StepResult result{motion.after(motion.step), motion.direction};
    float nearest = INFINITY;
    for (const auto& [id, collider] : colliders) {
        const float distance = (collider.centre - motion.start).length();
        if (distance >= nearest) continue;
        if (const auto hit = collider.is_hit_me(motion)) {
            result = {hit->mpos, hit->mdir, id};
            nearest = distance;
        }
    }
    return result;
}

/// By tenths of the step, and by single units where the first tenth is too much already.
StepResult JxHitUtl::approach_wall(const Motion& motion) const {
    const auto turn_at = [&](float way) { return is_hit_color(motion.after(way + motion.radius), motion.direction); };
    if (const auto at_once = turn_at(tenths_of(motion.step, 1))) {
        for (int units = 1; units < kSamples; ++units) {
            const auto way = static_cast<float>(units);
            if (const auto turned = turn_at(way)) return {motion.after(way - 1), *turned};
        }
        return {motion.after(motion.step), *at_once};
    }
    for (int k = 2; k < kSamples; ++k) {
        if (const auto turned = turn_at(tenths_of(motion.step, k))) {
            return {motion.after(tenths_of(motion.step, k - 1)), *turned};
        }
    }
    return {motion.after(motion.step), motion.direction};
}

JxHitUtl make_field_walls(Pixels painted) {
    constexpr std::pair<Color, Vec2> kWalls[] = {
        {{128, 0, 255}, {1, -1}}, {{255, 0, 0}, {0, -1}},  {{128, 0, 0}, {-1, -1}}, {{0, 255, 0}, {-1, 0}},
        {{0, 0, 255}, {-1, 1}},   {{255, 0, 255}, {0, 1}}, {{0, 255, 255}, {1, 1}}, {{255, 255, 0}, {1, 0}},
    };
    JxHitUtl walls({0, 0}, {kDesignSize.w, kDesignSize.h});
    for (const auto& [colour, normal] : kWalls) walls.add_hit_color(colour, normal);
    walls.attach_hit_image(std::move(painted));
    return walls;
}
