#include "battle/world/numbers.h"

#include <algorithm>
#include <cmath>

#include "base/numbers.h"
#include "battle/world/display.h"
#include "battle/world/looks.h"
#include "engine/canvas.h"

namespace {

constexpr float kRise = 52;       // a second, for all alike, so that what was apart stays so
constexpr float kGathers = 0.4f;  // seconds in which a number still takes more
constexpr float kGoing = 0.14f, kPopped = 0.2f;
constexpr float kMargin = 12;  // to the screen's edges

struct Style {
    const char* before;
    float size;
    Color colour;  // white: the caller's
};
constexpr Style kStyles[] = {{"", 34, Color::hex(0xd8e0f0)},
                             {"+", 34, Color::hex(0x8ad0ff)},
                             {"", 42, {}},
                             {"-", 40, Color::hex(0xffa088)},
                             {"+", 42, Color::hex(0x8af88a)},
                             {"-", 46, Color::hex(0xff9078)},
                             {"", 50, {}},
                             {"暴击 ", 58, Color::hex(0xffd23a)},
                             {"", 36, {}}};

TextStyle font_of(BattleNumbers::Kind kind, Color colour) {
    const Style& style = kStyles[kind];
    return {.size = style.size,
            .color = style.colour == Color{} ? colour : style.colour,
            .outline = kind == BattleNumbers::name ? 3 : std::round(style.size / 7),
            .outline_color = Color::hex(0x240c08),
            .bold = true};
}

std::string text_of(BattleNumbers::Kind kind, double value) {
    return kStyles[kind].before + get_num_show(std::round(value), {.comma = true});
}

/// How large a number is while it pops up.
float pop(float age) {
    if (age < 0.07f) return 0.7f + age / 0.07f * 0.65f;
    return 1 + 0.35f * std::max(1 - (age - 0.07f) / 0.12f, 0.f);
}

bool meet(const Rect& one, const Rect& other) {
    const Rect both = one.meet(other);
    return both.w > 0 && both.h > 0;
}

}  // namespace

Rect BattleNumbers::Number::box() const {
    const Size size{text.size().w + (kind == name ? 56 : 16), kStyles[kind].size + (kind == name ? 22 : 4)};
    return {at.x - size.w / 2, at.y, size.w, size.h};
}

void BattleNumbers::add_number(Kind kind, int32_t fighter, Vec2 at, double value, Color colour) {
    const BattleDisplay& wanted = battle_display();
    if (!(value >= 0.5) || !wanted.numbers || (kind == blow && !wanted.every_blow)) return;
    const auto same = std::ranges::find_if(numbers_, [&](const Number& number) {
        return number.kind == kind && number.fighter == fighter && number.age < kGathers;
    });
    Number number{.kind = kind, .fighter = fighter, .at = at, .colour = colour};
    if (same != numbers_.end()) {
        number = std::move(*same);
        numbers_.erase(same);
        number.popped = std::max(number.popped, number.age - 0.13f);  // it twitches
    } else if (kind == critical &&
               std::ranges::count(numbers_, critical, &Number::kind) >= std::ptrdiff_t{kMostCritical}) {
        return add_number(skill, fighter, at, value, kStyles[critical].colour);  // more such words would hide the fight
    }
    number.value += value;
    number.text.set(text_of(kind, number.value), font_of(kind, number.colour));
    place(std::move(number));
}

void BattleNumbers::add_word(Kind kind, int32_t fighter, Vec2 at, const std::string& text, Color colour, float right) {
    const TextStyle font = font_of(kind, lighter(colour, 0.75f));
    if (kind == name)
        std::erase_if(numbers_, [&](const Number& last) { return last.kind == name && last.fighter == fighter; });
    place({.kind = kind, .fighter = fighter, .at = at, .colour = colour, .text = TextBlock(text, font)}, right);
}

void BattleNumbers::place(Number number, float right) {
    const Vec2 asked = number.at;
    const Rect size = number.box();
    const auto move_to = [&](Vec2 step) {
        const float left = kMargin + size.w / 2;
        const float still_rises = number.kind == name ? 0 : kRise * (number.seconds() - number.age);
        number.at = {std::clamp(asked.x + step.x * size.w, left, std::max(right - left, left)),
                     std::min(asked.y + step.y * (size.h + 2), top - size.h - still_rises)};
    };
    const auto covered = [&](const Number& other) { return meet(number.box(), other.box()); };
    const auto stays = [&](const Number& other) { return covered(other) && other.kind >= number.kind; };
    constexpr Vec2 kSteps[] = {{0, 0}, {0, 1}, {0.7f, 0.3f}, {-0.7f, 0.3f}, {0, -1}, {0, 2}};
    // First where it covers nothing, then where it covers only lesser ones.
    for (const bool pushes : {false, true}) {
        for (const Vec2 step : kSteps) {
            move_to(step);
            if (pushes ? std::ranges::any_of(numbers_, stays) : std::ranges::any_of(numbers_, covered)) continue;
            std::erase_if(numbers_, covered);
            numbers_.push_back(std::move(number));
            if (numbers_.size() > kMost) numbers_.erase(std::ranges::min_element(numbers_, {}, &Number::kind));
            return;
        }
    }
}

float BattleNumbers::room_above_names() const {
    float room = 1e9f;
    for (const Number& number : numbers_) {
        if (number.kind == name) room = std::min(room, top - number.at.y - number.box().h);
    }
    return std::max(room, 0.f);
}

/// All names rise alike, and what rises into one that stands still gives way.
void BattleNumbers::go_on(float seconds, const std::function<bool(int32_t)>& still_at_it) {
    const auto stays = [&](const Number& number) {
        return number.kind == name && still_at_it && still_at_it(number.fighter);
    };
    const bool stand = std::ranges::any_of(numbers_, stays);
    const float rise = kRise * seconds, names_rise = stand ? 0 : std::min(rise, room_above_names());
    for (Number& number : numbers_) {
        number.age = stays(number) ? std::min(number.age + seconds, kPopped) : number.age + seconds;
        number.at.y += number.kind == name ? names_rise : rise;
    }
    for (Number& number : numbers_) {
        const auto hides = [&](const Number& other) { return other.kind == name && meet(number.box(), other.box()); };
        if (number.kind != name && std::ranges::any_of(numbers_, hides))
            number.age = std::max(number.age, number.seconds() - kGoing);
    }
    std::erase_if(numbers_, [](const Number& number) { return number.age >= number.seconds(); });
}

std::vector<Rect> BattleNumbers::boxes() const {
    std::vector<Rect> boxes;
    for (const Number& number : numbers_) boxes.push_back(number.box());
    return boxes;
}

/// They shrink away at the end: half faded, their outlines would show through.
void BattleNumbers::draw(Canvas& canvas) {
    const Affine before = canvas.look.transform;
    for (const Number& number : numbers_) {
        const float left = std::min((number.seconds() - number.age) / kGoing, 1.f);
        const float scale = pop(number.age - number.popped) * left;
        const Rect box = number.box();
        canvas.look.transform = before * Affine{scale, 0, 0, scale, number.at.x, box.y + box.h / 2};
        if (number.kind == name) canvas.picture(plate_, {-box.w / 2, -box.h / 2, box.w, box.h}, number.colour);
        number.text.draw(canvas, {-number.text.size().w / 2, -number.text.size().h / 2});
    }
    canvas.look.transform = before;
}
