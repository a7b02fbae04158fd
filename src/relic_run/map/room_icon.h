#pragma once

#include "engine/widget.h"
#include "relic_run/model/progress.h"

class Image;

/// What the player can do with a room on the map.
struct RoomTouches {
    std::function<void(RoomAt)> enter, quick_challenge;
    std::function<void()> open_chest;
};

constexpr float get_yj_icn_sz() { return 210; }

/// One room on the map, drawn by its state.
class QvJYMapICN : public Widget {
public:
    /// `touches` belongs to the map.
    QvJYMapICN(RoomAt at, const JYFieldCsv& field, bool single, const RoomTouches& touches);

    RoomAt place() const { return at_; }
    RoomOption get_op_type() const { return state_; }
    void init_map_icon(RoomOption state);  // nothing happens where it shows that already
    void crumble();                        // what stood in it is gone, until `stand_again` or another state
    void stand_again();
    void show_prize_box(bool shown);

private:
    Image* add_picture(const std::string& path, int z, std::string_view name = {});
    void draw_room();
    void draw_enemy();
    void on_tap(Widget& widget, std::function<void()> tapped);
    void tapped() const;
    Vec2 middle() const { return {size().w / 2, size().h / 2}; }

    RoomAt at_;
    const JYFieldCsv& field_;
    bool single_;
    const RoomTouches& touches_;
    RoomOption state_ = YJI_OP_NONE;
    Weak<> picture_, sparks_, chest_;
    bool moved_ = false;
};
