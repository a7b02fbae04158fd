#pragma once

#include <memory>
#include <vector>

#include "app/view.h"
#include "player/things.h"

class Skeleton;
struct BoxNodeLayout;

/// A chest with a number beside it, which shows on demand what is in it.
class QvBoxNd : public BaseNode {
public:
    enum State { Closed = 0, Full = 1, Empty = 2 };  // not earned yet, to be opened, opened

    QvBoxNd();
    ~QvBoxNd() override;

    void change_box_number(int64_t count);  // 0: no number
    void change_number_y(float higher);
    void change_box_anima(int state);
    void scale_box_anima(float scale);
    void show_box_contents(const std::vector<ItemDT>& items);  // until the next touch beside them,
    void hide_box_contents();                                  // or this

private:
    std::unique_ptr<BoxNodeLayout> ui_;
    Weak<Node> contents_;
};
