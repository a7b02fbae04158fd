#pragma once

#include <vector>

#include "engine/geometry.h"
#include "engine/picture.h"

class Canvas;

/// What a cloud of small pictures does: sparks, smoke, falling leaves. Ranges are drawn from at random.
struct ParticleKind {
    struct Range {
        float from = 0, to = 0;
    };

    bool glow = false;
    float rate = 20;  // new ones a second
    int burst = 0;    // at once, at the beginning
    int most = 200;
    Range life{0.5f, 1};             // seconds
    Range way{0, 360};               // the direction, in degrees: 0 is to the right, 90 up
    Range speed{50, 100};            // units a second
    Vec2 area;                       // where they begin, around the middle
    Vec2 pull{0, -100};              // speed that is won each second
    Range spin;                      // degrees a second
    Range scale{1, 0};               // at its birth, at its death
    Range opacity{1, 0};             // the same
    std::vector<Color> colours{{}};  // each gets one
};

/// The particles of one cloud.
class ParticleCloud {
public:
    /// `strength` is the part of the usual rate at which new ones come from `source`.
    void go_on(const ParticleKind& kind, float dt, const Affine& source, float strength);
    void draw(const ParticleKind& kind, const Picture& picture, Canvas& canvas) const;

private:
    struct Particle {
        Vec2 at, speed;
        float angle = 0, spin = 0, age = 0, life = 1, size = 1;
        Color colour;
    };

    void add(const ParticleKind& kind, const Affine& source);

    std::vector<Particle> particles_;
    float due_ = 0;  // of the next ones
    bool begun_ = false;
};
