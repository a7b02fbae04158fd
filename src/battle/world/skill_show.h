#pragma once

#include "battle/world/effects.h"
#include "battle/world/looks.h"

/// Paints what happens on a battlefield into its two layers: the ground below the figures and the air above them.
/// It knows places and colours, and nothing of who fights.
struct SkillShow {
    BattleEffects& ground;
    BattleEffects& air;

    /// A figure, as far as effects care.
    struct Body {
        Vec2 feet;
        float height = 120;
        Vec2 middle() const { return feet + Vec2{0, height * 0.45f}; }
    };

    // Skills, in the order in which they happen. Seconds count from the moment when the caster begins.
    void charge(const SkillLook& look, const Body& caster, bool great);
    void aim(const SkillLook& look, Vec2 at, float radius, float seconds);  // marks the ground where it will land
    void send(const SkillLook& look, Vec2 from, Vec2 to, int32_t target, float seconds);
    void beam(const SkillLook& look, Vec2 from, Vec2 to, float width);
    /// On one (radius 0) or on an area. Only a `great` one shows its sign.
    void land(const SkillLook& look, const Body& on, float radius, const Body& caster, bool great);
    void raise_sign(const SkillLook& look, const Body& over);
    void bless(const SkillLook& look, const Body& whom, float wait);  // one of all those whom it helps

    // The pieces, also for what isn't a skill
    void shoot(const MissileLook& missile, Vec2 from, Vec2 to, int32_t target, float seconds);
    void flash(std::string_view picture, Vec2 at, float width, Color colour, float seconds, float wait = 0);
    void burst(Vec2 at, float width, Color colour, float wait = 0);
    void ring(Vec2 at, float radius, Color colour, float seconds, float wait = 0);
    void puff(Vec2 at, float width, int count, Color colour = {});
    void smoke(Vec2 at, float radius);  // rises from where something has exploded
    void pillar(const Body& round, Color colour);
    void strew(const SkillLook& look, Vec2 at, float radius, int count, Vec2 home = {}, float wait = 0);

private:
    void show_sign(const SkillLook& look, const Body& on, float radius);
    void sprout(const SkillLook& look, Vec2 at, float radius);
};

float stray(float most);  // by chance, to either side
