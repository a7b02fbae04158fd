#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/ease.h"
#include "engine/node.h"
#include "engine/picture.h"

Picture battle_picture(std::string_view name);  // "battle/" before it and ".png" behind

/// A band between two places that looks like a round picture pulled along them: a road, a ray of light.
void draw_band(Canvas& canvas, const Picture& round, Vec2 from, Vec2 to, float width, Color tint);

/// The cracks in the player's wall: the more of its life is gone, the more of them are seen.
class BattleScars : public Node {
public:
    void hit(Vec2 at);
    void show(double lost) { lost_ = lost; }
    void clear() { scars_.clear(); }
    void draw(Canvas& canvas) override;

private:
    struct Scar {
        Picture picture;
        Vec2 at;
    };
    static constexpr size_t kMost = 10;
    std::vector<Scar> scars_;
    double lost_ = 0;
};

/// Everything short-lived in one layer of a battlefield: arrows and spells on their way, flashes where they land,
/// stains, rays and lightning. One node draws them all, since there may be hundreds.
class BattleEffects : public Node {
public:
    using Ease = double (*)(double);

    /// A picture that moves, grows and fades within its time.
    struct Spark {
        Picture picture;
        Vec2 from, to;
        float width = 60, grows = 60;  // from the first to the second
        float seconds = 0.4f;
        float wait = 0;             // before that it isn't seen
        float settles = 1;          // the share of its time after which it has arrived and is grown
        float fades = 0.5f;         // the share at the end in which it goes
        float turn = 0, spins = 0;  // in degrees, and so many a second
        float arc = 0;              // how high it flies
        float flat = 1;             // less for what lies on the ground
        Ease pace = ease::out;
        Color tint;
        bool hot = false;     // its heart is white
        bool stands = false;  // on its place, instead of lying round it
        bool flies = false;   // turns to where it flies
        float trail = 0;      // how wide the lights are that it leaves behind
        int32_t follows = 0;  // a fighter whom it hunts
        float age = 0;
    };
    void add_spark(Spark spark);

    /// Light between two places, straight or as lightning.
    struct Ray {
        Vec2 from, to;
        float width = 40;
        Color colour;
        bool jagged = false;
        float wait = 0, age = 0;
    };
    void add_ray(const Ray& ray);

    /// Time goes at the battle's speed, and stands still with it. `find` puts in where a fighter is now.
    void go_on(float seconds, const std::function<void(int32_t, Vec2&)>& find);
    void clear();

    void draw(Canvas& canvas) override;

private:
    void draw_spark(Canvas& canvas, const Spark& spark) const;
    void draw_ray(Canvas& canvas, const Ray& ray) const;

    static constexpr size_t kMostSparks = 700, kMostRays = 40;
    std::vector<Spark> sparks_;
    std::vector<Ray> rays_;
    Picture light_ = battle_picture("light"), patch_ = battle_picture("patch");
};
