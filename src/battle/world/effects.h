#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/picture.h"
#include "engine/text_block.h"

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
        float size = 1;
    };
    static constexpr size_t kMost = 14;
    std::vector<Scar> scars_;
    double lost_ = 0;
};

/// Everything short-lived over a battlefield: arrows and spells on their way, flashes where they land, rings, lightning
/// and numbers. One node draws them all, since there may be hundreds.
class BattleEffects : public Node {
public:
    /// A picture that moves, grows and fades within its time.
    struct Spark {
        Picture picture;
        Vec2 from, to;
        float size = 1, grows = 1;  // from the first to the second, in the picture's own size
        float seconds = 0.4f;
        float wait = 0;             // before that it isn't seen
        float turn = 0, spins = 0;  // in degrees, and so many a second
        float arc = 0;              // how high it flies
        Color tint;
        bool glow = false, fades = true, slows = false;  // slows: fast at first
        bool flies = false;                              // turns to where it flies
        float trail = 0;                                 // how large the lights are that it leaves behind
        int32_t follows = 0;                             // a fighter whom it hunts
        float age = 0;
    };
    void add_spark(Spark spark);

    /// Lightning between two places.
    void add_lightning(Vec2 from, Vec2 to, Color color, float wait);

    /// A number that pops up and rises. More of the same `kind` close by, soon after, is added to it.
    struct NumberStyle {
        std::string_view kind, before;  // a word or sign before it
        Color color;
        float size = 32;
    };
    void add_number(Vec2 at, double value, const NumberStyle& style);
    /// A word that does the same.
    void add_word(Vec2 at, const std::string& text, Color color, float size);

    /// Time goes at the battle's speed, and stands still with it. `find` puts in where a fighter is now.
    void go_on(double seconds, const std::function<void(int32_t, Vec2&)>& find);
    void clear();

    void draw(Canvas& canvas) override;

private:
    struct Number {
        TextBlock text;
        Vec2 at, asked;  // where it is, and where it would have been without others
        float age = 0;
        std::string_view kind;  // "" for words
        double value = 0;
        bool young() const { return age < 0.35f; }
        Rect box() const;
    };
    struct Bolt {
        Vec2 from, to;
        Color color;
        float wait = 0, age = 0;
    };
    void place(Number number);
    void draw_spark(Canvas& canvas, const Spark& spark) const;
    void draw_bolt(Canvas& canvas, const Bolt& bolt) const;
    void draw_number(Canvas& canvas, const Number& number) const;

    static constexpr size_t kMostSparks = 600, kMostNumbers = 40;
    std::vector<Spark> sparks_;
    std::vector<Bolt> bolts_;
    std::vector<Number> numbers_;
};
