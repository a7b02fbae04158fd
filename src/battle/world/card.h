#pragma once

#include "engine/picture.h"
#include "engine/skeleton.h"
#include "tables/display_res.h"

/// The figure of a unit, as it stands, walks, strikes and falls; in battles, and as a preview outside them. Its feet
/// stand on the node's place.
///
///     JexNdCard& archer = add(make_node<JexNdCard>());
///     archer.set_my_res("archer_1002");
///     archer.int_card(7001);
///     archer.play_anima(true, FACE_TO_BB, ANI_DJ);
class JexNdCard : public Node {
public:
    static constexpr float kHeight = 192;

    JexNdCard() { set_cascade_opacity(true); }

    // Whom it shows
    bool int_card(int32_t id);                  // a display resource, else a unit; false where there is neither
    bool set_my_res(const std::string& dress);  // in place of the resource's own figure; whether that is a change

    // What it does: one of the `ANI_` names. What a figure can't do, it does somehow.
    void play(std::string_view action, bool loop);
    void play_anima(bool loop, int32_t facing, std::string_view action);
    void play_dir_anim(bool loop, Vec2 direction, std::string_view action);
    bool busy() const;          // with something that ends
    void face(Vec2 direction);  // mirrored when it looks to the left
    void flinch();              // it was hit, whatever else it does
    void set_tint(Color color);
    void set_speed(float speed);

    void updatePosition(Vec2 place) { set_position(place); }
    void update_shadow_scale(float scale) { shadow_scale_ = scale; }

    /// The box of its shadow, which is where it can be touched and pushed; of a fixed size whatever art there is. It
    /// lies in the space where the card stands, or where the unit stands that it is the figure of.
    Rect getShadowBBoxA() const;
    void belong_to(const Node& unit) { unit_ = &unit; }

    void draw(Canvas& canvas) override;

private:
    void build();

    std::string own_, dress_;  // names of figures
    float size_ = 1, side_ = 1, shadow_scale_ = 1;
    Skeleton* figure_ = nullptr;
    Picture shadow_;
    const Node* unit_ = nullptr;
    std::string action_{ANI_DJ};
    bool loops_ = true;
};

/// Where a facing id looks; up the screen for none.
Vec2 direction_of(int32_t facing);

/// The card of a display resource or a unit, or an empty one that says so in the log.
Owned<JexNdCard> make_card(int32_t id);
