#pragma once

#include <functional>
#include <string>

#include "app/view.h"
#include "common/kit/request_button.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "protocol/records.h"

class BoxNode;
class RewardRow;

// What the gift shop's windows have in common. The templates are in content/layouts/gifts/pieces.json.

/// A window's own face.
struct GiftLook {
    std::string banner;
    std::string colour;  // of its ground: "wine", "royal", …
    std::string title, slogan;
};

/// The banner that says what a window offers and until when, and the ground below it.
struct GiftFrame {
    Image *banner, *ground;
    Label *title, *slogan, *time, *held;
    Widget *clock, *balance;
    void bind(Binder& b);

    void dress(const GiftLook& look) const;
    void keep_stock_below(List& rows) const;  // the one on this ground
    /// For windows that sell for money: what the player can pay with, beside the time.
    void show_balance() const;
    /// "2天3小时后结束", and then "已结束".
    void count_to_end(int64_t end, std::function<void()> ended = {}) const;
    /// "11:59:59后刷新"
    void count_to_refresh(int64_t end) const;
};

/// The shop's stock, which lies on the ground, is seen only where these rows leave room for all of it.
void keep_stock_below(List& rows, Node& stock);

/// The windows that are a banner and one list. Chest, button and sum are hidden until they are given a use.
struct GiftShelfLayout {
    static constexpr auto kLayout = "gifts/DailyGiftUI";
    GiftFrame frame;
    List* list;
    Widget* chest;
    Button* buy;
    Label* sum;
    void bind(Binder& b) {
        b("frame", frame)("ListView_1", list)("Image_68", chest)("Button_32", buy)("Label_sum", sum);
    }
};

/// The chest that can be opened once a day, in the template "daily_box". It is closed until it is told its state.
class DailyBox {
public:
    /// `send` sends the request with this id.
    DailyBox(Widget& holder, int request, std::function<void()> send);
    void show(RewardState state);

private:
    BoxNode& box_;
    Node* glow_;
    RequestButton asking_{{}};
};

/// A hero's large picture, as high as the holder and standing on its lower edge, in place of an earlier one.
void show_figure(Widget& holder, int32_t look, bool mirrored = false);

/// Locks that leave it to be seen what one would get.
void show_small_locks(const RewardRow& rewards);

/// Orange for what costs money, green for what is free; grey and dimmed when it can't be had.
void show_offer_button(Button& button, const std::string& title, bool free, bool open);
