// Gifts that are offered to this player for some hours, one at a time.

#include <algorithm>
#include <cmath>

#include "base/game_text.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/kit/toast.h"
#include "gifts/menu_news.h"
#include "gifts/parts/choice_slots.h"
#include "gifts/parts/frame.h"
#include "gifts/windows.h"
#include "purchase/price.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"

namespace {

constexpr int32_t kLimitedGiftFigure = 1104;
constexpr float kChoicesHangOut = 290;  // below the pop-up

struct LimitedGiftLayout {
    static constexpr auto kLayout = "gifts/LimitTimeGift";
    GiftFrame frame;
    Widget *figure, *offer, *panel, *choices;
    Label* text;
    ChoiceSlots slots;
    Button *buy, *fold, *previous, *next;
    void bind(Binder& b) {
        b("frame", frame)("node", figure)("offer", offer)("Label_6", text)("ListView_1", slots)("Image_btn", buy);
        b("sel_item_bg", panel)("ListView_34", choices)("Button_close", fold)("Button_zuo", previous)("Button_you",
                                                                                                      next);
    }
};

class LimitTimeGift : public BaseTip {
public:
    explicit LimitTimeGift(bool is_new) : ui_(load<LimitedGiftLayout>()), isNew(is_new) {
        ui_.frame.dress({"libao/top_limited.png", "ember", "限时礼包", "只为你一个人留着"});
        ui_.frame.show_balance();
        show_figure(*ui_.figure, kLimitedGiftFigure, true);
        ui_.fold->on_click([this] { open_choices({}); });
        ui_.previous->on_click([this] { show_gift(place() - 1); });
        ui_.next->on_click([this] { show_gift(place() + 1); });
        listen(EVN_MENU_GIFT, [this](const int32_t& system) {
            if (system == SID_SXLB && menu_news().limited) updateLimitGiftData(place());
        });
        every(1, [this](double) {
            if (giftID > 0) updateLimitGiftData(0);
        });
        ask_menu_news(SID_SXLB);
    }

private:
    ptrdiff_t place() const { return std::ranges::find(gift_list, giftID, &RunningGift::id) - gift_list.begin(); }
    ChoicePack pack() const { return {giftID, get_limit_sel_gift(giftID)->mReward}; }

    /// The gift that is shown stays; `instead` is the place of the one that comes where it has gone.
    void updateLimitGiftData(ptrdiff_t instead) {
        gift_list = get_limit_gifts();
        std::erase_if(gift_list, [](const RunningGift& gift) { return !get_limit_sel_gift(gift.id); });
        if (gift_list.empty()) {
            if (GameWorld* world = get_battle_world()) world->remove_menu_btn("LimitBtn");
            return onClose();
        }
        if (std::exchange(isNew, false)) return show_gift(std::ssize(gift_list) - 1);
        show_gift(place() < std::ssize(gift_list) ? place() : instead);
    }

    void show_gift(ptrdiff_t wanted) {
        const ptrdiff_t last = std::ssize(gift_list) - 1, at = std::clamp<ptrdiff_t>(wanted, 0, last);
        const RunningGift& gift = gift_list[static_cast<size_t>(at)];
        ui_.previous->set_visible(at > 0);
        ui_.next->set_visible(at < last);
        ui_.frame.clock->set_visible(true);
        ui_.frame.time->set_text(to_hh_mm_ss(std::ceil(gift.left)) + get_game_text(1922, "后礼包消失"));
        if (std::exchange(giftID, gift.id) == gift.id) return;
        ui_.offer->set_visible(true);
        ui_.text->set_text(get_limit_sel_gift(giftID)->mText);
        const Purchase offer{.product = giftID};
        show_price(*ui_.buy, offer, money_text(offer.yuan()));
        ui_.buy->on_click([this, offer] { onClickBuyBtn(offer); });
        open_choices({});
    }

    void show_slots() {
        ui_.slots.show(pack(), open_, [this](size_t group) { onClickItemIcon(group); });
    }

    void onClickItemIcon(size_t group) { open_choices(open_ == group ? std::nullopt : std::optional(group)); }

    void open_choices(std::optional<size_t> group) {
        if (open_.has_value() != group.has_value()) mdy_closetip_y(group ? -kChoicesHangOut : kChoicesHangOut);
        open_ = group;
        show_slots();
        ui_.panel->set_visible(group.has_value());
        if (group) ui_.slots.offer(*ui_.choices, pack(), *group, [this] { show_slots(); });
    }

    void onClickBuyBtn(Purchase offer) {
        const auto open = pack_choices().first_open_group(pack());
        offer.extension = pack_choices().getZXItemStr(pack());
        if (!open) return buy_mall_gift(offer);
        onClickItemIcon(*open);
        show_tips_pop(1923, "请先确定自选道具");
    }

    LimitedGiftLayout ui_;
    bool isNew;
    std::vector<RunningGift> gift_list;
    int32_t giftID = 0;           // the one that is shown
    std::optional<size_t> open_;  // the slot whose choices are
};

}  // namespace

void createLimitTimeGiftView(bool isNew) { open_one<LimitTimeGift>(isNew); }
bool checkLimitGiftViewIsOpen() { return session().get<ViewSlot<LimitTimeGift>>().get() != nullptr; }
