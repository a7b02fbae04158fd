// The inn: four tables, at which guests come and go for as long as the player looks.

#include <algorithm>
#include <map>

#include "base/format.h"
#include "base/random.h"
#include "base/times.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "net/packet_mgr.h"
#include "tables/bag/ids.h"
#include "tables/constant.h"
#include "tables/illu.h"
#include "tables/territory/ids.h"
#include "tables/territory/site_events.h"
#include "territory/site_popup.h"
#include "territory/sites/kitchen.h"
#include "territory/territory_news.h"
#include "territory/windows.h"

namespace {

constexpr int32_t kPantryPage = 3;  // of the bag
constexpr double kGossipEvery = 8;

struct InnTable {
    Button* order;
    Image *dish, *guest;
    Node* empty_plate;
    void bind(Binder& b) {
        b("Button_fool", order)("Image_fool", dish)("Image_hero", guest)("Image_dish", empty_plate);
    }
};

struct InnLayout {
    static constexpr auto kLayout = "territory/LandInnNew";
    Label *title, *gossip_words;
    Node* gossip;
    Button *help, *pantry;
    std::array<InnTable, 4> tables;
    void bind(Binder& b) {
        b("txt_title", title)("btn_help", help)("Button_illBag", pantry)("item{n}", tables);
        b("gossip", gossip)("gossip_words", gossip_words);
    }
};

class LandInnNew : public SitePopup {
public:
    explicit LandInnNew(const LandItemData& inn);

private:
    void redraw() override;
    void open_order(const InnGuestStruct& guest);
    void cook_for(const InnGuestStruct& guest);
    void keep_time();
    void see_off(const InnGuestStruct& guest);
    void tell_gossip();

    InnLayout ui_;
    std::vector<int> faces_ = {1, 2, 3, 4, 5, 6};  // by table
    Weak<Node> dish_window_, kitchen_;
    InnGuestStruct asks_;                    // whose dish that window shows
    int32_t last_line_ = 0;                  // of the gossip
    std::map<int32_t, int32_t> cooked_for_;  // by table: when the last one sat down there
    // When the server was last told, so that it isn't told every second until its next record comes
    int64_t called_at_ = 0;
    std::map<int32_t, int64_t> seen_off_at_;  // by table
};

LandInnNew::LandInnNew(const LandItemData& inn) : SitePopup(inn), ui_(load<InnLayout>()) {
    set_name("LandInnNew");
    shuffle_table(faces_);
    ui_.title->set_text(site.mCfgData.mTerritoryName);
    ui_.help->on_click([] { openRuleDescView(SID_INN); });
    ui_.pantry->on_click([] { get_main_ctrl().open_window(SID_ITEM_BAG, kPantryPage); });
    on_message(*this, [this](const JxOpInnMsgAck& done) {
        if (done.mRet != 0) ask_for_details(site.id());
        events().raise(LORD_Ref_Food, done);
    });
    every(1, [this](double) { keep_time(); });
    every(kGossipEvery, [this](double) { tell_gossip(); });
    open(Asks::ForDetails);
}

void LandInnNew::redraw() {
    const auto* inn = site.record<TerritoryInnObj>();
    for (size_t i = 0; i < ui_.tables.size(); ++i) {
        const InnTable& table = ui_.tables[i];
        const InnGuestStruct guest = inn && is_current() ? number_at(inn->mInnGuestList, i) : InnGuestStruct{};
        const bool seated = guest.mDishes > 0;
        table.order->set_visible(seated);
        table.guest->set_visible(seated);
        table.empty_plate->set_visible(!seated);
        if (!seated) {
            std::swap(faces_[i], faces_[static_cast<size_t>(LCRandAB(4, 5))]);  // the next one is somebody else
            continue;
        }
        table.guest->set_picture(format_text("land/common/inn/JS%02d.png", {faces_[i]}));
        if (const GameIlluCsv* dish = get_illu_cfg(guest.mDishes)) table.dish->set_picture(dish->getFishRes());
        table.order->on_click([this, guest] { open_order(guest); });
    }
    if (!ui_.gossip->visible()) tell_gossip();
}

/// While anybody sits there.
void LandInnNew::tell_gossip() {
    const bool talk = std::ranges::any_of(ui_.tables, [](const InnTable& table) { return table.guest->visible(); });
    const JXDiaCsv* line = talk ? get_rand_dia_data(0, last_line_) : nullptr;
    ui_.gossip->set_visible(line != nullptr);
    if (!line) return;
    last_line_ = line->mDiaID;
    ui_.gossip_words->set_text(line->mDiaContent);
}

void LandInnNew::open_order(const InnGuestStruct& guest) {
    const auto cook = [self = Weak(this), guest] {
        if (self) self->cook_for(guest);
    };
    asks_ = guest;
    dish_window_ =
        add_to_main_center(make_dish_window(guest, site.record<TerritoryInnObj>()->mRefuseTime, site.id(), cook));
}

/// The kitchen ends by serving him, so while the answer to that may be on its way, he isn't cooked for again.
void LandInnNew::cook_for(const InnGuestStruct& guest) {
    const bool again = std::exchange(cooked_for_[guest.mTabelPos], guest.mEntryTime) == guest.mEntryTime;
    if (again && get_packet_mgr().is_under_way(JxOpInnMsg::kId)) return;
    kitchen_ = add_to_main_center(make_cooking_window(guest, site.id()));
}

void LandInnNew::keep_time() {
    const auto* inn = site.record<TerritoryInnObj>();
    if (!inn || !is_current()) return;
    const int64_t now = get_local_time();
    const auto is_over = [now](int32_t constant, int64_t since, int64_t told) {
        return static_cast<double>(now - std::max(since, told)) > get_const_value(constant);
    };
    if (is_over(CONST_INN_5153, inn->mLastTime, called_at_)) {
        called_at_ = now;
        ask_unbidden([this] { JexSendMsgToS(JxOpInnMsg{site.id(), INN_ENTRY, InnEntry{}}); });
    }
    if (kitchen_) return;  // nobody leaves while it smells so good
    const auto is_he = [this](const InnGuestStruct& guest) {
        return guest.mTabelPos == asks_.mTabelPos && guest.mDishes == asks_.mDishes;
    };
    if (dish_window_ && std::ranges::none_of(inn->mInnGuestList, is_he)) dish_window_->remove();
    for (const InnGuestStruct& guest : inn->mInnGuestList) {
        if (guest.mDishes > 0 && is_over(CONST_INN_5154, guest.mEntryTime, seen_off_at_[guest.mTabelPos]))
            see_off(guest);
    }
}

void LandInnNew::see_off(const InnGuestStruct& guest) {
    seen_off_at_[guest.mTabelPos] = get_local_time();
    ask_unbidden([&] { JexSendMsgToS(JxOpInnMsg{site.id(), INN_LEAVE, InnLeave{guest.mTabelPos}}); });
    if (!dish_window_ || asks_.mTabelPos != guest.mTabelPos) return;
    show_tips_pop(2258, "客人已离开");
    dish_window_->remove();
}

}  // namespace

void show_inn(const LandItemData& inn) { add_to_main_center(make_node<LandInnNew>(inn)); }
