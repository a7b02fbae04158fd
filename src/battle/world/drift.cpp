#include "battle/world/drift.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/random.h"
#include "battle/world/looks.h"
#include "engine/canvas.h"

void BattleDrift::draw(Canvas& canvas) {
    constexpr float kPi = std::numbers::pi_v<float>;
    const auto count = static_cast<int>(static_cast<float>(drift_.count) * area_.w / kDesignSize.w);
    for (int i = 0; i < count; ++i) {
        const double lives = clock_ / drift_.seconds + static_cast<double>(i) / count;
        const auto part = static_cast<float>(lives - std::floor(lives)), age = (part - 0.5f) * drift_.seconds;
        Random random((static_cast<uint64_t>(lives) << 24) + static_cast<uint64_t>(i * 256 + drift_.count));
        const auto any = [&] { return static_cast<float>(random.between(0, 1000)) / 1000; };

        const Vec2 home{area_.x + any() * area_.w, area_.y + any() * area_.h};
        const float near = 0.6f + 0.4f * any(), phase = 2 * kPi * any();
        const Vec2 swayed{std::sin(age * 1.1f + phase), 0.4f * std::cos(age * 1.7f + phase)};
        const Vec2 at = home + drift_.way * (age * near) + swayed * drift_.sway;

        const float half = drift_.width * near * (drift_.spreads ? part : 1) / 2;
        const float high = half * (drift_.spreads ? 0.5f : picture_.size.h / picture_.size.w);
        const float turn = drift_.spins > 0 ? phase + age * drift_.spins * kPi / 180 : 0;
        const Vec2 right = Vec2{std::cos(turn), std::sin(turn)} * half;
        const Vec2 up = Vec2{-std::sin(turn), std::cos(turn)} * high;
        canvas.quad(picture_, {at - right - up, at + right - up, at - right + up, at + right + up},
                    faded({}, drift_.opacity * std::min(2 * std::sin(part * kPi), 1.f)));
    }
}
