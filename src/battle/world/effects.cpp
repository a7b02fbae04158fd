#include "battle/world/effects.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/numbers.h"
#include "engine/canvas.h"

namespace {

constexpr float kNumberSeconds = 0.9f, kBoltSeconds = 0.28f;
constexpr float kRadians = std::numbers::pi_v<float> / 180;

Color faded(Color tint, float part) {
    tint.a = static_cast<uint8_t>(static_cast<float>(tint.a) * std::clamp(part, 0.f, 1.f));
    return tint;
}

std::string number_text(std::string_view before, double value) {
    return std::string(before) + get_num_show(std::round(value), {.comma = true});
}

/// How large a number is while it pops up.
float pop(float age) {
    if (age < 0.09f) return 0.5f + age / 0.09f * 0.85f;
    return age < 0.2f ? 1.35f - (age - 0.09f) / 0.11f * 0.35f : 1;
}

}  // namespace

void BattleScars::hit(Vec2 at) {
    const auto near = [&](const Scar& scar) { return std::abs(scar.at.x - at.x) < 60; };
    if (scars_.size() >= kMost || std::ranges::any_of(scars_, near)) return;
    const size_t number = scars_.size() % 3 + 1;
    scars_.push_back(
        {find_picture("battle/crack" + std::to_string(number) + ".png"), at, 0.8f + 0.2f * static_cast<float>(number)});
}

void BattleScars::draw(Canvas& canvas) {
    const auto seen = static_cast<float>(lost_ * kMost);
    for (size_t i = 0; i < scars_.size(); ++i) {
        const Scar& scar = scars_[i];
        const Size size{scar.picture.size.w * scar.size, scar.picture.size.h * scar.size};
        const float strength = std::clamp(seen - static_cast<float>(i), 0.f, 1.f);
        if (strength > 0)
            canvas.picture(scar.picture, {scar.at.x - size.w / 2, scar.at.y - size.h / 2, size.w, size.h},
                           faded({}, strength));
    }
}

void BattleEffects::add_spark(Spark spark) {
    if (!spark.picture || sparks_.size() >= kMostSparks) return;
    sparks_.push_back(std::move(spark));
}

void BattleEffects::add_lightning(Vec2 from, Vec2 to, Color color, float wait) {
    if (bolts_.size() < 40) bolts_.push_back({from, to, color, wait});
}

Rect BattleEffects::Number::box() const {
    return {at.x - text.size().w / 2, at.y, text.size().w, text.size().h * 0.8f};
}

void BattleEffects::add_number(Vec2 at, double value, const NumberStyle& style) {
    const TextStyle font{.size = style.size,
                         .color = style.color,
                         .outline = style.size / 7,
                         .outline_color = Color::hex(0x2a1008),
                         .bold = true};
    for (Number& number : numbers_) {
        if (number.kind != style.kind || !number.young() || (number.asked - at).length() > 120) continue;
        number.value += value;
        number.text.set(number_text(style.before, number.value), font);
        number.age = std::min(number.age, 0.06f);  // it pops again
        return;
    }
    place({.text = TextBlock(number_text(style.before, value), font), .at = at, .kind = style.kind, .value = value});
}

void BattleEffects::add_word(Vec2 at, const std::string& text, Color color, float size) {
    const TextStyle font{
        .size = size, .color = color, .outline = size / 7, .outline_color = Color::hex(0x2a1008), .bold = true};
    place({.text = TextBlock(text, font), .at = at, .age = -0.35f});
}

/// A new number goes above those that it would cover.
void BattleEffects::place(Number number) {
    number.asked = number.at;
    if (numbers_.size() >= kMostNumbers) numbers_.erase(numbers_.begin());
    for (int tries = 0; tries < 5; ++tries) {
        const Rect box = number.box();
        const auto covered = std::ranges::find_if(numbers_, [&](const Number& other) {
            const Rect there = other.box();
            return other.age < 0.5f && box.x < there.x + there.w && there.x < box.x + box.w &&
                   box.y < there.y + there.h && there.y < box.y + box.h;
        });
        if (covered == numbers_.end()) break;
        number.at.y = covered->at.y + covered->box().h + 2;
    }
    numbers_.push_back(std::move(number));
}

void BattleEffects::go_on(double seconds, const std::function<void(int32_t, Vec2&)>& find) {
    const auto dt = static_cast<float>(seconds);
    const size_t there = sparks_.size();
    for (size_t i = 0; i < there; ++i) {
        Spark& spark = sparks_[i];
        if (spark.wait > 0) {
            spark.wait -= dt;
            continue;
        }
        const float before = spark.age;
        spark.age += dt;
        if (spark.follows) find(spark.follows, spark.to);
        constexpr float kEvery = 0.03f;
        if (spark.trail <= 0 || std::floor(before / kEvery) == std::floor(spark.age / kEvery)) continue;
        const float part = std::min(spark.age / spark.seconds, 1.f);
        Vec2 at = spark.from + (spark.to - spark.from) * part;
        at.y += spark.arc * 4 * part * (1 - part);
        Spark light{.picture = find_picture("battle/light.png"),
                    .from = at,
                    .to = at,
                    .size = spark.trail,
                    .grows = spark.trail * 0.3f,
                    .seconds = 0.25f,
                    .tint = spark.tint,
                    .glow = true};
        add_spark(std::move(light));  // `spark` may have moved
    }
    for (Bolt& bolt : bolts_) (bolt.wait > 0 ? bolt.wait : bolt.age) += bolt.wait > 0 ? -dt : dt;
    for (Number& number : numbers_) number.age += dt;
    std::erase_if(sparks_, [](const Spark& spark) { return spark.age >= spark.seconds; });
    std::erase_if(bolts_, [](const Bolt& bolt) { return bolt.age >= kBoltSeconds; });
    std::erase_if(numbers_, [](const Number& number) { return number.age >= kNumberSeconds; });
}

void BattleEffects::clear() {
    sparks_.clear();
    bolts_.clear();
    numbers_.clear();
}

void BattleEffects::draw_spark(Canvas& canvas, const Spark& spark) const {
    const float part = std::clamp(spark.age / spark.seconds, 0.f, 1.f);
    const float way = spark.slows ? 1 - (1 - part) * (1 - part) : part;
    Vec2 at = spark.from + (spark.to - spark.from) * way;
    at.y += spark.arc * 4 * part * (1 - part);
    float turn = spark.turn + spark.spins * spark.age;
    if (spark.flies) {
        const Vec2 flight{spark.to.x - spark.from.x, spark.to.y - spark.from.y + spark.arc * 4 * (1 - 2 * part)};
        turn += std::atan2(flight.y, flight.x) / kRadians;
    }
    const float size = spark.size + (spark.grows - spark.size) * way;
    const Vec2 half{spark.picture.size.w * size / 2, spark.picture.size.h * size / 2};
    const float cos = std::cos(turn * kRadians), sin = std::sin(turn * kRadians);
    const auto corner = [&](float x, float y) { return Vec2{at.x + x * cos - y * sin, at.y + x * sin + y * cos}; };
    canvas.quad(spark.picture,
                {corner(-half.x, -half.y), corner(half.x, -half.y), corner(-half.x, half.y), corner(half.x, half.y)},
                spark.fades ? faded(spark.tint, 2 * (1 - part)) : spark.tint, spark.glow);
}

/// A jagged line, another one every few frames.
void BattleEffects::draw_bolt(Canvas& canvas, const Bolt& bolt) const {
    constexpr int kPieces = 7;
    const Vec2 way = bolt.to - bolt.from;
    const float length = std::max(way.length(), 1.f);
    const Vec2 across{-way.y / length, way.x / length};
    const auto shape = static_cast<int>(bolt.age / 0.05f);
    const auto point = [&](int i) {
        if (i == 0 || i == kPieces) return i == 0 ? bolt.from : bolt.to;
        const float stray =
            std::sin(static_cast<float>(i * 97 + shape * 61) + bolt.from.x) * std::min(length * 0.12f, 34.f);
        return bolt.from + way * (static_cast<float>(i) / kPieces) + across * stray;
    };
    const float left = 1 - bolt.age / kBoltSeconds;
    for (int i = 0; i < kPieces; ++i) {
        canvas.line(point(i), point(i + 1), 15 * left, faded(bolt.color, left * 0.6f));
        canvas.line(point(i), point(i + 1), 6 * left, faded({}, left));
    }
}

void BattleEffects::draw_number(Canvas& canvas, const Number& number) const {
    const float age = std::max(number.age, 0.f), part = age / kNumberSeconds;
    const float rise = 64 * (1 - (1 - part) * (1 - part)), scale = pop(number.age + (number.kind.empty() ? 0.35f : 0));
    const Size size = number.text.size();
    const Affine before = canvas.look.transform;
    canvas.look.transform = before * Affine{scale, 0, 0, scale, number.at.x, number.at.y + rise + size.h / 2};
    number.text.draw(canvas, {-size.w / 2, -size.h / 2}, faded({}, 3 * (1 - part)));
    canvas.look.transform = before;
}

void BattleEffects::draw(Canvas& canvas) {
    for (const Spark& spark : sparks_) {
        if (spark.wait <= 0) draw_spark(canvas, spark);
    }
    for (const Bolt& bolt : bolts_) {
        if (bolt.wait <= 0) draw_bolt(canvas, bolt);
    }
    for (const Number& number : numbers_) draw_number(canvas, number);
}
