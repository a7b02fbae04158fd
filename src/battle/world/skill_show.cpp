#include "battle/world/skill_show.h"

#include <cmath>
#include <numbers>

#include "base/random.h"
#include "battle/world/measures.h"

namespace {

using Spark = BattleEffects::Spark;

constexpr float kFlat = 0.72f;  // of a circle on the ground
constexpr float kTurn = 2 * std::numbers::pi_v<float>;

/// The i-th of so many places, spread evenly over a disc on the ground.
Vec2 spread(int i, int count, float radius, float first) {
    constexpr float kGolden = 2.39996f;
    const float angle = first + kGolden * static_cast<float>(i);
    const float far = radius * std::sqrt((static_cast<float>(i) + 0.6f) / static_cast<float>(count));
    return {std::cos(angle) * far, std::sin(angle) * far * kFlat};
}

Spark still(std::string_view picture, Vec2 at, float width, float grows, float seconds, Color tint = {}) {
    return {.picture = battle_picture(picture),
            .from = at,
            .to = at,
            .width = width,
            .grows = grows,
            .seconds = seconds,
            .tint = tint};
}

Spark on_ground(Spark spark) {
    spark.flat = kFlat;
    return spark;
}

Spark sign_of(const SkillLook& look, Vec2 at, float width, float grows, float seconds) {
    Spark sign = still("sign_" + std::string(look.kind), at, width, grows, seconds);
    sign.settles = 0.3f;
    sign.fades = 0.25f;
    return sign;
}

/// How one of many bits moves that are strewn about its place. `way` leads from there to the bit's own spot.
void set_in_motion(Spark& bit, SkillLook::Bits motion, Vec2 way, float radius) {
    const Vec2 at = bit.from, edge = way * (1.25f * radius / way.length());
    switch (motion) {
        case SkillLook::Bits::none: break;
        case SkillLook::Bits::out:
            bit.from = at + edge * 0.35f;
            bit.to = at + way * 0.5f + edge * 0.8f;
            bit.arc = 30;
            bit.spins = stray(400);
            break;
        case SkillLook::Bits::up:
            bit.from = at + way - Vec2{0, 30};
            bit.to = bit.from + Vec2{stray(16), 120 + stray(25)};
            bit.seconds += 0.3f;
            bit.wait += std::abs(stray(0.3f));
            break;
        case SkillLook::Bits::down:
            bit.to = at + way;
            bit.from = bit.to + Vec2{110, 520};
            bit.width = bit.grows = 150;
            bit.seconds = 0.3f;
            bit.wait += std::abs(stray(0.7f));
            bit.fades = 0;
            bit.pace = ease::linear;
            bit.flies = bit.hot = true;
            break;
        case SkillLook::Bits::inward:
            bit.from = at + edge;
            bit.seconds *= 0.8f;
            bit.pace = ease::in;
            break;
        case SkillLook::Bits::home:
            bit.from = at + way * 0.5f;
            bit.arc = stray(90);
            bit.pace = ease::both;
            bit.trail = 16;
            break;
    }
}

}  // namespace

float stray(float most) { return static_cast<float>(LCRandAB(-100, 100)) / 100 * most; }

// Skills --------------------------------------------------------------------------------------------------------------

void SkillShow::charge(const SkillLook& look, const Body& caster, bool great) {
    ring(caster.feet, caster.height * 0.7f, look.colour, 0.5f);
    if (!great) return;
    pillar(caster, look.colour);
    strew({.colour = look.colour, .motion = SkillLook::Bits::inward, .bits = "bit_star"}, caster.middle(),
          std::min(caster.height * 0.7f, 150.f), 6);
}

void SkillShow::aim(const SkillLook& look, Vec2 at, float radius, float seconds) {
    Spark mark = on_ground(still("area", at, radius, 2 * radius, seconds + 0.1f, look.colour));
    mark.settles = 0.3f;
    mark.fades = 0.1f;
    mark.spins = 40;
    ground.add_spark(std::move(mark));
}

void SkillShow::send(const SkillLook& look, Vec2 from, Vec2 to, int32_t target, float seconds) {
    if (look.way == SkillLook::Way::lightning) {
        air.add_ray({from, to, 17, look.colour, true, std::max(seconds - 0.2f, kWindUp)});
    } else if (look.way == SkillLook::Way::missile) {
        shoot({"comet", 190, look.colour, false, true, look.stains ? 2.f : 0.3f}, from, to, target, seconds);
    }
}

void SkillShow::beam(const SkillLook& look, Vec2 from, Vec2 to, float width) {
    air.add_ray({from, to, width, look.colour});
    for (const float part : {0.f, 0.35f, 0.7f, 1.f}) burst(from + (to - from) * part, 170, look.colour, 0.1f * part);
}

void SkillShow::land(const SkillLook& look, const Body& on, float radius, const Body& caster, bool great) {
    const bool area = radius > 0;
    const float wide = area ? radius : great ? 90.f : 60.f;
    const Vec2 middle = area ? on.feet + Vec2{0, 40} : on.middle();
    if (area && look.stains) {
        Spark stain = on_ground(still("stain", on.feet, wide, 2.2f * wide, 1.7f, look.colour));
        stain.settles = 0.12f;
        stain.turn = stray(180);
        ground.add_spark(std::move(stain));
    }
    if (look.motion != SkillLook::Bits::down) ring(on.feet, wide * 1.1f, look.colour, 0.5f);
    if (look.motion == SkillLook::Bits::out) burst(middle, std::min(wide * 2.4f, 340.f), look.colour);
    if (!look.sprouts.empty()) sprout(look, on.feet, wide);
    strew(look, middle, wide, area ? std::min(static_cast<int>(wide / (look.sprouts.empty() ? 12 : 24)), 16) : 6,
          caster.middle());
    if (great) show_sign(look, on, wide);
    if (area && look.sign == SkillLook::Sign::bursts) smoke(middle, wide);
}

void SkillShow::show_sign(const SkillLook& look, const Body& on, float radius) {
    switch (look.sign) {
        case SkillLook::Sign::none: break;
        case SkillLook::Sign::rises: raise_sign(look, on); break;
        case SkillLook::Sign::bursts: {
            Spark sign = sign_of(look, on.middle(), 60, std::clamp(radius * 2.1f, 200.f, 300.f), 0.5f);
            sign.pace = ease::back_out;
            sign.turn = stray(20);
            air.add_spark(std::move(sign));
            break;
        }
        case SkillLook::Sign::drops: {
            Spark sign = sign_of(look, on.middle() + Vec2{0, 70}, 230, 190, 0.7f);
            sign.from.y += 320;
            sign.pace = ease::bounce_out;
            sign.settles = 0.35f;
            air.add_spark(std::move(sign));
            break;
        }
        case SkillLook::Sign::whirls: {
            Spark sign = on_ground(sign_of(look, on.feet, radius, 2.2f * radius, 1.5f));
            sign.spins = -200;
            sign.tint = lighter(look.colour, 0.35f);
            ground.add_spark(std::move(sign));
            break;
        }
    }
}

void SkillShow::raise_sign(const SkillLook& look, const Body& over) {
    if (look.sign != SkillLook::Sign::rises) return;
    Spark sign = sign_of(look, over.middle(), 40, 160, 1.1f);
    sign.to.y += over.height * 0.55f + 170;
    sign.pace = ease::back_out;
    Spark shine = sign;
    shine.picture = battle_picture("burst");
    shine.grows *= 2.2f;
    shine.spins = 70;
    shine.tint = look.colour;
    air.add_spark(std::move(shine));
    air.add_spark(std::move(sign));
}

void SkillShow::sprout(const SkillLook& look, Vec2 at, float radius) {
    const int count = std::clamp(static_cast<int>(radius / 22), 3, 8);
    const float first = stray(kTurn);
    std::vector<Vec2> places;
    for (int i = 0; i < count; ++i) places.push_back(spread(i, count, radius, first));
    std::ranges::sort(places, std::greater{}, &Vec2::y);  // the nearer ones in front
    for (const Vec2 place : places) {
        Spark one = still(look.sprouts, at + place, 10, 88 + stray(16), 0.95f);
        one.wait = place.length() / radius * 0.16f;
        one.settles = 0.22f;
        one.fades = 0.2f;
        one.turn = -place.x / radius * 14;
        one.pace = ease::back_out;
        one.stands = true;
        air.add_spark(std::move(one));
    }
}

void SkillShow::bless(const SkillLook& look, const Body& whom, float wait) {
    ring(whom.feet, whom.height * 0.55f, look.colour, 0.6f, wait);
    strew(look, whom.middle(), whom.height * 0.5f, whom.height > 140 ? 5 : 1, {}, wait);
}

// The pieces ----------------------------------------------------------------------------------------------------------

void SkillShow::shoot(const MissileLook& missile, Vec2 from, Vec2 to, int32_t target, float seconds) {
    const float wait = std::min(kWindUp, seconds * 0.6f);  // until it leaves the hand
    air.add_spark({.picture = battle_picture(missile.picture),
                   .from = from,
                   .to = to,
                   .width = missile.width,
                   .grows = missile.width,
                   .seconds = seconds - wait,
                   .wait = wait,
                   .fades = 0,
                   .spins = missile.spins ? 900.f : 0.f,
                   .arc = missile.arc * (to - from).length() * 0.1f,
                   .pace = ease::linear,
                   .tint = missile.colour,
                   .hot = missile.trails && !missile.spins,
                   .flies = !missile.spins,
                   .trail = missile.trails ? missile.width * 0.22f : 0,
                   .follows = target});
}

void SkillShow::flash(std::string_view picture, Vec2 at, float width, Color colour, float seconds, float wait) {
    Spark spark = still(picture, at, width * 0.5f, width, seconds, colour);
    spark.wait = wait;
    spark.turn = stray(180);
    air.add_spark(std::move(spark));
}

void SkillShow::burst(Vec2 at, float width, Color colour, float wait) {
    flash("burst", at, width, colour, 0.3f, wait);
    flash("burst", at, width * 0.5f, {}, 0.18f, wait);  // its heart is white
}

void SkillShow::ring(Vec2 at, float radius, Color colour, float seconds, float wait) {
    Spark spark = on_ground(still("ring", at, radius * 0.6f, radius * 2.1f, seconds, colour));
    spark.wait = wait;
    ground.add_spark(std::move(spark));
}

void SkillShow::puff(Vec2 at, float width, int count, Color colour) {
    const float first = stray(kTurn);
    for (int i = 0; i < count; ++i) {
        const Vec2 way = spread(i, count, width * 0.6f, first);
        Spark cloud = still("puff", at + way * 0.4f, width * 0.55f, width * 0.12f, 0.5f, colour);
        cloud.to = at + way + Vec2{0, width * 0.2f};
        cloud.pace = ease::both;
        cloud.fades = 0.25f;
        cloud.turn = stray(40);
        air.add_spark(std::move(cloud));
    }
}

void SkillShow::smoke(Vec2 at, float radius) {
    constexpr int kClouds = 5;
    const float first = stray(kTurn);
    for (int i = 0; i < kClouds; ++i) {
        const Vec2 from = at + spread(i, kClouds, radius * 0.7f, first);
        Spark cloud = still("puff", from, radius * 0.4f, radius, 1.1f, faded(Color::hex(0x6a586c), 0.7f));
        cloud.to = from + Vec2{stray(30), radius * 0.9f};
        cloud.wait = 0.25f + std::abs(stray(0.2f));  // the fire is seen first
        cloud.fades = 0.8f;
        cloud.spins = stray(30);
        air.add_spark(std::move(cloud));
    }
}

void SkillShow::pillar(const Body& round, Color colour) {
    const float width = std::min(round.height, 200.f);
    Spark light = still("pillar", round.feet, width * 0.6f, width * 1.1f, 0.7f, faded(lighter(colour, 0.3f), 0.75f));
    light.settles = 0.25f;
    light.stands = true;
    air.add_spark(std::move(light));
}

void SkillShow::strew(const SkillLook& look, Vec2 at, float radius, int count, Vec2 home, float wait) {
    if (look.bits.empty() || look.motion == SkillLook::Bits::none) return;
    const float first = stray(kTurn);
    for (int i = 0; i < count; ++i) {
        Spark bit = still(look.bits, at, 46, 26, 0.5f + std::abs(stray(0.2f)), look.colour);
        bit.wait = wait;
        bit.fades = 0.3f;
        set_in_motion(bit, look.motion, spread(i, count, radius, first), radius);
        if (look.motion == SkillLook::Bits::home) {
            bit.to = home;
            bit.wait += 0.05f * static_cast<float>(i);
        }
        if (look.motion == SkillLook::Bits::down) burst(bit.to, 120, look.colour, bit.wait + bit.seconds);
        air.add_spark(std::move(bit));
    }
}
