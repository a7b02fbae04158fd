#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/cells/claim_button.h"
#include "player/things.h"

class List;

/// One step of an offer or an event: do so much, get this.
struct Tier {
    struct Way {
        int64_t done = 0, needed = 0;
        bool capped = true;  // else it may read 35/30
    };

    int32_t id = 0;
    std::string title;  // may hold {0xRRGGBBcoloured} words
    std::vector<Reward> rewards;
    std::optional<Way> progress;
    Claim state = Claim::NotYet;
    std::string button;   // "": the state's own title
    std::string refusal;  // a touch on "领取" says this, and asks nobody
};

/// Fills a list with tiers, a few at a time. Its rows are the kit's "tier_row", or the layout's own of that name.
///
///     TierList tiers_{*ui_.list};
///     tiers_.on_claim(JexMsgLCHLGetMsg::kId, [](int32_t day) { JexSendMsgToS(JexMsgLCHLGetMsg{day}); });
///     tiers_.show(make_tiers());              // again after every reply: the list stays where the player has it
class TierList {
public:
    enum class Order { ByState, AsGiven };  // by state: what waits comes first, what is taken last
    explicit TierList(List& list, Order order = Order::ByState) : list_(list), order_(order) {}
    TierList(const TierList&) = delete;

    void show(std::vector<Tier> tiers);
    /// Changes the row with this id, and leaves it at its place.
    void set_state(int32_t id, Claim state);

    /// `send` sends the request with this id.
    void on_claim(int request, std::function<void(int32_t id)> send);
    void on_go(std::function<void(int32_t id)> go) { go_ = std::move(go); }

private:
    void show_row(size_t place);

    List& list_;
    Order order_;
    std::vector<Tier> tiers_;
    int request_ = 0;
    std::function<void(int32_t)> send_, go_;
};
