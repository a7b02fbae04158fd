#pragma once

#include "common/hub/tab_scene.h"
#include "gifts/gift_list.h"

class GiftWheel;

/// The gift shop behind the fifth tab: all that it offers on cards that turn like a wheel. A touch opens an offer.
class ScnMall : public TabScene {
public:
    ScnMall();
    void set_visible(bool show) override;

private:
    void fill_cards();
    void fill_card(Widget& card, int number);
    void pulse(Node& touched, std::function<void()> open);
    static void onClickLiBaoFunc(const GiftEntry& gift);

    std::vector<GiftCard> show_gift_list;
    GiftWheel* wheel_ = nullptr;
    bool isClicked = false;  // one offer at a time
};
