#include "battle/world/effects.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/canvas.h"

namespace {

constexpr float kNumberSeconds = 0.9f;

}  // namespace

void BattleEffects::add_spark(Spark spark) {
    if (!spark.picture || sparks_.size() >= kMostSparks) return;
    sparks_.push_back(std::move(spark));
}

void BattleEffects::add_number(Vec2 at, const std::string& text, Color color, float size) {
    if (numbers_.size() >= kMostNumbers) numbers_.erase(numbers_.begin());
    TextStyle style{
        .size = size, .color = color, .outline = size / 8, .outline_color = Color::hex(0x2a1008), .bold = true};
    // Numbers of one spot go out to the left and right in turn, so that each can be read.
    numbers_.push_back({TextBlock(text, style), at, 0, static_cast<float>(++popped_ % 3 - 1) * 34});
}

void BattleEffects::go_on(double seconds, const std::function<bool(int32_t, Vec2&)>& find) {
    const auto dt = static_cast<float>(seconds);
    for (Spark& spark : sparks_) {
        spark.age += dt;
        if (spark.follows) find(spark.follows, spark.to);
    }
    for (Number& number : numbers_) number.age += dt;
    std::erase_if(sparks_, [](const Spark& spark) { return spark.age >= spark.seconds; });
    std::erase_if(numbers_, [](const Number& number) { return number.age >= kNumberSeconds; });
}

void BattleEffects::clear() {
    sparks_.clear();
    numbers_.clear();
}

void BattleEffects::draw_spark(Canvas& canvas, const Spark& spark) const {
    const float part = std::clamp(spark.age / spark.seconds, 0.f, 1.f);
    Vec2 at = spark.from + (spark.to - spark.from) * part;
    at.y += spark.arc * 4 * part * (1 - part);
    float turn = spark.turn + spark.spins * spark.age;
    if (spark.flies) {
        const Vec2 way{spark.to.x - spark.from.x, spark.to.y - spark.from.y + spark.arc * 4 * (1 - 2 * part)};
        turn += std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    }
    const float size = spark.size + (spark.grows - spark.size) * part;
    const Vec2 half{spark.picture.size.w * size / 2, spark.picture.size.h * size / 2};
    const float angle = turn * std::numbers::pi_v<float> / 180, cos = std::cos(angle), sin = std::sin(angle);
    const auto corner = [&](float x, float y) { return Vec2{at.x + x * cos - y * sin, at.y + x * sin + y * cos}; };
    Color tint;
    if (spark.fades) tint.a = static_cast<uint8_t>(255 * std::min(1.f, 2 * (1 - part)));
    canvas.quad(spark.picture,
                {corner(-half.x, -half.y), corner(half.x, -half.y), corner(-half.x, half.y), corner(half.x, half.y)},
                tint, spark.glow);
}

void BattleEffects::draw(Canvas& canvas) {
    for (const Spark& spark : sparks_) draw_spark(canvas, spark);
    for (const Number& number : numbers_) {
        const float part = number.age / kNumberSeconds;
        const float rise = 70 * (1 - (1 - part) * (1 - part));
        const Size size = number.text.size();
        Color tint;
        tint.a = static_cast<uint8_t>(255 * std::min(1.f, 3 * (1 - part)));
        number.text.draw(canvas, {number.at.x - size.w / 2 + number.side * part, number.at.y + rise}, tint);
    }
}
