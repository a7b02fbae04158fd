#pragma once

#include "engine/button.h"
#include "hall/sliding_bar.h"

struct RightBarLayout {
    static constexpr auto kLayout = "hall/MainRight";
    Button *battleBTN, *bagBTN, *mailBTN, *haoBTN, *upBTN, *dwnBTN;
    void bind(Binder& b) {
        b("battleBTN", battleBTN)("bagBTN", bagBTN)("mailBTN", mailBTN)("haoBTN", haoBTN);
        b("upBTN", upBTN)("dwnBTN", dwnBTN);
    }
};

/// Tasks, bag, mail and friends at the right edge of the city. The player may fold it, and finds it so the next time.
class QvBarRight : public SlidingBar {
public:
    QvBarRight();

    void expand_right_items(bool expand);
    /// Where things fly that go into the bag, in the world's space.
    Vec2 get_bag_fly() const { return middle_of(*ui_.bagBTN); }
    void run_bag_icon_action();  // one has arrived

private:
    RightBarLayout ui_;
    float expanded_;  // its height then
};
