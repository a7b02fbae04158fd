#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/picture.h"
#include "engine/text_block.h"

/// The numbers and words that pop up over a battlefield and rise. None covers another: a new one steps aside, and
/// where there is no room the lesser one gives way.
class BattleNumbers : public Node {
public:
    /// From the least to the most worth seeing.
    enum Kind : uint8_t { miss, energy, blow, wound, healing, wall, skill, critical, name };

    /// More of the same kind for the same fighter, soon after, is added to what stands there.
    void add_number(Kind kind, int32_t fighter, Vec2 at, double value, Color colour = {});
    /// A name takes the place of the same fighter's last one. `right`: it stays on this side of it.
    void add_word(Kind kind, int32_t fighter, Vec2 at, const std::string& text, Color colour = {},
                  float right = kDesignSize.w);

    float top = 1e9f;  // above it nothing could be read, so nothing rises further
    /// The name of whoever is `still_at_it` stays where it is.
    void go_on(float seconds, const std::function<bool(int32_t)>& still_at_it = {});
    void clear() { numbers_.clear(); }
    std::vector<Rect> boxes() const;  // of all that can be seen

    void draw(Canvas& canvas) override;

private:
    struct Number {
        Kind kind = blow;
        int32_t fighter = 0;
        Vec2 at;  // the middle of its lower edge
        double value = 0;
        Color colour;
        TextBlock text;
        float age = 0, popped = 0;
        Rect box() const;
        float seconds() const { return kind == name ? 1.4f : kind >= wall ? 1.0f : 0.75f; }
    };
    void place(Number number, float right = kDesignSize.w);
    float room_above_names() const;

    static constexpr size_t kMost = 15, kMostCritical = 2;
    std::vector<Number> numbers_;
    Picture plate_ = find_picture("battle/plate.png");
};
