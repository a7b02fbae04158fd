#include "engine/particles.h"

#include <cmath>
#include <numbers>

#include "base/random.h"
#include "engine/canvas.h"

namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;

float any_of(const ParticleKind::Range& range) {
    static Random random;  // its own, so that looks never change what the game rolls
    return range.from + (range.to - range.from) * static_cast<float>(random.fraction());
}
float between(const ParticleKind::Range& range, float part) { return range.from + (range.to - range.from) * part; }

}  // namespace

void ParticleCloud::add(const ParticleKind& kind, const Affine& source) {
    const float way = any_of(kind.way) * kRadians, speed = any_of(kind.speed);
    const Vec2 begin =
        source({any_of({-kind.area.x / 2, kind.area.x / 2}), any_of({-kind.area.y / 2, kind.area.y / 2})});
    const Vec2 end = source({std::cos(way) * speed, std::sin(way) * speed});
    particles_.push_back(
        {.at = begin,
         .speed = end - source({0, 0}),
         .angle = kind.spin.from == kind.spin.to ? 0 : any_of({0, 360}),
         .spin = any_of(kind.spin),
         .life = std::max(0.01f, any_of(kind.life)),
         .size = std::hypot(source.a, source.b),
         .colour = kind.colours[static_cast<size_t>(any_of({0, 0.999f}) * static_cast<float>(kind.colours.size()))]});
}

void ParticleCloud::go_on(const ParticleKind& kind, float dt, const Affine& source, float strength) {
    for (Particle& p : particles_) {
        p.age += dt;
        p.speed = p.speed + kind.pull * dt;
        p.at = p.at + p.speed * dt;
        p.angle += p.spin * dt;
    }
    std::erase_if(particles_, [](const Particle& p) { return p.age >= p.life; });
    if (strength <= 0 || kind.colours.empty()) return;
    due_ += kind.rate * strength * dt + static_cast<float>(std::exchange(begun_, true) ? 0 : kind.burst);
    due_ = std::min(due_, static_cast<float>(kind.most));
    for (; due_ >= 1; --due_) {
        if (particles_.size() < static_cast<size_t>(kind.most)) add(kind, source);
    }
}

void ParticleCloud::draw(const ParticleKind& kind, const Picture& picture, Canvas& canvas) const {
    for (const Particle& p : particles_) {
        const float part = p.age / p.life, scale = between(kind.scale, part) * p.size / 2;
        const float cos = std::cos(p.angle * kRadians), sin = std::sin(p.angle * kRadians);
        const Vec2 right = Vec2{cos, sin} * (picture.size.w * scale);
        const Vec2 up = Vec2{-sin, cos} * (picture.size.h * scale);
        Color colour = p.colour;
        colour.a =
            static_cast<uint8_t>(static_cast<float>(colour.a) * std::clamp(between(kind.opacity, part), 0.f, 1.f));
        canvas.quad(picture, {p.at - right - up, p.at + right - up, p.at - right + up, p.at + right + up}, colour,
                    kind.glow);
    }
}
