#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/cells.h"
#include "player/things.h"
#include "purchase/road.h"

class List;

/// Something on sale in a gift window or an event.
struct Pack {
    int32_t product = 0;  // of the price chart; for a pack that costs no money, any id
    std::string name;
    std::vector<Reward> rewards;
    /// Diamonds or an event's coins. None: the chart's price in money, and free where that is 0 or missing.
    std::optional<ItemCount> cost;
    std::optional<int32_t> limit;  // none: as often as he likes
    int32_t bought = 0;
    bool daily = false;     // the limit is a day's, and the row says so
    std::string extension;  // goes with the order
    std::string note;       // above its button, in place of the usual words for the limit
    std::string price;      // in money, in place of "30元"
    std::string sold;       // its stamp once nothing is left, in place of "售罄"
    std::string refusal;    // it is only to be seen yet: a touch says why
    /// In yuan, where the note names an old price: it stands there in the purse that pays.
    int32_t full_price = 0;
    std::string shown = offer_now(product);

    std::optional<int32_t> left() const;
    bool is_sold_out() const { return left() == 0; }
    int32_t yuan() const;
    Purchase purchase() const;  // of what the player was shown
    bool is_free() const { return cost ? cost->mCount <= 0 : yuan() <= 0; }
};

/// Fills a list with packs, a few at a time, and sells them. Its rows are the kit's "pack_row", or the layout's own of
/// that name. A pack for money goes down the purchase road; the others are the feature's own request.
///
///     PackShelf shelf_{*ui_.list};
///     shelf_.on_take(Claim::kId, [](const Pack& pack) { JexSendMsgToS(Claim{pack.product}); });
///     shelf_.show(make_packs());              // again after every reply and 924: the list stays where it is
class PackShelf {
public:
    using Action = std::function<void(const Pack&)>;
    explicit PackShelf(List& list, double interval = 0.05) : list_(list), interval_(interval) {}
    PackShelf(const PackShelf&) = delete;

    void show(std::vector<Pack> packs);
    /// For a pack that is free, or whose cost the player can pay: `send` sends the request with this id.
    void on_take(int request, Action send);
    /// For a pack that costs money, where something comes before the purchase road: a question, a choice.
    void on_buy(Action buy) { buy_ = std::move(buy); }
    /// False when the offer's time is over: nothing can be bought.
    void set_open(bool open);

private:
    struct Row;
    void show_row(size_t place);
    void press(Row& row, Pack pack);

    List& list_;
    double interval_;
    std::vector<Pack> packs_;
    bool open_ = true;
    int request_ = 0;
    Action take_, buy_;
};
