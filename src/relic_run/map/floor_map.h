#pragma once

#include "engine/scroll_view.h"
#include "relic_run/map/room_icon.h"

class Skeleton;
struct RoomNews;

/// The floors of the run, one above the other, to drag up and down. It shows what the run says, and plays what happens
/// when a room is entered.
class QvYJMap : public ScrollView {
public:
    QvYJMap(Size frame, RoomTouches touches);

    /// From now until the server has answered, or has kept silent for too long, the map takes no touches.
    void show_click_effect(RoomAt at, std::function<void()> then);

private:
    void add_floor(int32_t floor, const JYMapCsv& rooms);
    void show_rooms();
    void show_sel_frame();
    void show_sword();
    Skeleton& put_sword(RoomAt at);
    void show_feixu_effect(RoomAt chosen, std::function<void()> then);
    void free_map();
    void on_room_news(const RoomNews& news);
    Vec2 offset_of(int32_t floor) const;
    void update_positon(int32_t floor, double seconds);
    void show_to_newcomer();

    RoomTouches touches_;
    std::vector<QvJYMapICN*> icons_;
    Weak<Skeleton> sword_;
    Weak<> frame_, mask_;
    RoomAt framed_;
};
