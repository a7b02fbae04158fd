#pragma once

#include "engine/skeleton.h"
#include "tables/display_res.h"

/// The figure of a unit, as it stands, walks, strikes and falls; in battles, and as a preview outside them. Its feet
/// stand on the node's place.
class JexNdCard : public Node {
public:
    explicit JexNdCard(const JXRWuCsv* looks);

    /// One of the `ANI_` names; what a figure can't do, it does somehow.
    void play(std::string_view action, bool loop);
    void play_dir_anim(bool loop, Vec2 direction, std::string_view action) {
        face(direction);
        play(action, loop);
    }
    void play_idle();           // once what it does has ended
    void face(Vec2 direction);  // mirrored when it looks to the left
    void flash();               // it was hit
    void set_tint(Color color);
    void set_speed(float speed);

    /// The box of its shadow, which is where it can be touched and pushed; of a fixed size whatever art there is.
    Rect getShadowBBoxA() const { return {position().x - 60, position().y - 30, 120, 60}; }
    float height() const { return kHeight; }

private:
    static constexpr float kHeight = 200;

    Skeleton& figure_;
    std::string action_;
    bool loops_ = false;
};

/// The card of a unit or of a display resource, or an empty one that says so in the log.
Owned<JexNdCard> make_card(int32_t resource);
Owned<JexNdCard> make_unit_card(int32_t unit);
