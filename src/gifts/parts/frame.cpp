#include "gifts/parts/frame.h"

#include "app/countdown.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/chest.h"
#include "common/cells/reward_row.h"
#include "common/kit/table_nodes.h"
#include "common/kit/toast.h"
#include "purchase/price.h"
#include "tables/display_res.h"

namespace {

std::string span_text(int64_t seconds) { return format_time_seconds(static_cast<double>(seconds)); }

/// `left` counts the last second too, in which "00:00:00" shows and the offer still runs.
std::string ends_in(int64_t left) {
    return left > 0 ? format_game_text(1602, "%s后结束", {span_text(left - 1)}) : get_game_text(1904, "已结束");
}

std::string refreshes_in(int64_t left) { return format_game_text(2078, "%s后刷新", {span_text(left)}); }

/// Hears of every row that comes or grows.
struct StockBelow : Node::Arranger {
    StockBelow(Node& stock, List& list) : stock(&stock), list(list) {}
    void arrange(Node& rows) override {
        Node* shown = stock.get();
        if (!shown) return;
        const float top = list.from_world(shown->to_world({0, shown->size().h})).y;
        shown->set_visible(list.size().h - rows.size().h >= top);
    }
    Weak<Node> stock;
    List& list;
};

}  // namespace

void GiftFrame::bind(Binder& b) {
    b("Image_top", banner)("ground", ground)("txt_title", title)("txt_slogan", slogan);
    b("Image_time", clock)("Label_time", time)("balance", balance)("txt_balance", held);
}

void GiftFrame::dress(const GiftLook& look) const {
    banner->set_picture(look.banner);
    ground->set_picture("libao/ground_" + look.colour + ".png");
    title->set_text(look.title);
    slogan->set_text(look.slogan);
}

void GiftFrame::keep_stock_below(List& rows) const {
    if (Node* stock = ground->parent()->child("stock")) ::keep_stock_below(rows, *stock);
}

void keep_stock_below(List& rows, Node& stock) { rows.inner().set_arranger(std::make_unique<StockBelow>(stock, rows)); }

void GiftFrame::show_balance() const { ::show_balance(*balance, *held); }

void GiftFrame::count_to_end(int64_t end, std::function<void()> ended) const {
    clock->set_visible(true);
    count_down(*time, {end + 1, ends_in, std::move(ended)});
}

void GiftFrame::count_to_refresh(int64_t end) const {
    clock->set_visible(true);
    count_down(*time, {end, refreshes_in});
}

DailyBox::DailyBox(Widget& holder, int request, std::function<void()> send)
    : box_(holder.add(make_node<BoxNode>())), glow_(holder.child("glow")) {
    holder.set_visible(true);
    box_.set_name("box");
    box_.set_anchor({});
    box_.set_position({});
    box_.setTouchNode([this, request, send = std::move(send)](RewardState state) {
        if (state == REWARD_TAKEN) show_tips_pop(2131, "今日已领取");
        if (state == REWARD_READY && asking_.begin(request)) send();
    });
    show(REWARD_NOT_YET);
}

void DailyBox::show(RewardState state) {
    box_.updateRewardState(state);
    if (glow_) glow_->set_visible(state == REWARD_READY);
}

void show_figure(Widget& holder, int32_t look, bool mirrored) {
    constexpr float kFigureHeight = 480;
    holder.remove_children();
    const JXRWuCsv* row = get_rwu_cfg(look);
    Owned<Skeleton> figure = row ? create_view_anima(*row) : nullptr;
    if (!figure) return;
    const Vec2 scale = figure->scale() * (holder.size().h / kFigureHeight);
    figure->set_name("vNode");
    figure->set_position(Vec2{holder.size().w / 2, 0} + view_offset(*row));
    figure->set_scale({mirrored ? -scale.x : scale.x, scale.y});
    holder.add(std::move(figure));
}

void show_small_locks(const RewardRow& rewards) {
    for (int place = 0; Cell* cell = rewards.cell(place); ++place) {
        cell->showSuo(true);
        cell->showMengBan(false);
        cell->left_bottom_lock(0.5f);
    }
}

void show_offer_button(Button& button, const std::string& title, bool free, bool open) {
    button.set_picture(find_picture(free ? "kit/button_green.png" : "kit/button_orange.png"), {},
                       find_picture("kit/button_grey.png"));
    button.set_title(title);
    button.set_dimmed(!open);
    button.set_zoom(open ? 0.94f : 1);
}
