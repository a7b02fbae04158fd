#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/picture.h"
#include "engine/text_block.h"

/// Everything short-lived over a battlefield: arrows and spells on their way, flashes where they land, rings and
/// numbers. One node draws them all, since there may be hundreds.
class BattleEffects : public Node {
public:
    /// A picture that moves, grows and fades within its time.
    struct Spark {
        Picture picture;
        Vec2 from, to;
        float size = 1, grows = 1;  // from the first to the second, in the picture's own size
        float seconds = 0.4f;
        float turn = 0, spins = 0;  // in degrees, and so many a second
        float arc = 0;              // how high it flies
        bool glow = false, fades = true;
        bool flies = false;   // turns to where it flies
        int32_t follows = 0;  // a fighter whom it hunts
        float age = 0;
    };
    void add_spark(Spark spark);

    /// A number or word that pops up and rises.
    void add_number(Vec2 at, const std::string& text, Color color, float size);

    /// Time goes at the battle's speed, and stands still with it. `find` tells where a fighter is now.
    void go_on(double seconds, const std::function<bool(int32_t, Vec2&)>& find);
    void clear();

    void draw(Canvas& canvas) override;

private:
    struct Number {
        TextBlock text;
        Vec2 at;
        float age = 0, side = 0;
    };
    void draw_spark(Canvas& canvas, const Spark& spark) const;

    static constexpr size_t kMostSparks = 400, kMostNumbers = 40;
    std::vector<Spark> sparks_;
    std::vector<Number> numbers_;
    int popped_ = 0;
};
