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
    /// Until the next touch beside them, or `hide_box_contents`. `mask` dims the screen behind.
    void show_box_contents(const std::vector<ItemDT>& items, bool mask = true);
    static void hide_box_contents();

private:
    std::unique_ptr<BoxNodeLayout> ui_;
};
