#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "activity/events/bought.h"
#include "player/things.h"
#include "protocol/records.h"
#include "tables/events/event_gift.h"
#include "tables/module_rules.h"

// What the windows of several events share.

class ItemNode;
class Label;
class Node;

/// Counts down in green to the end of this event's round, and of its next; outside of them it says "已结束" in red.
/// Without a time the label stays as it is.
void show_event_time(Label& label, int32_t event, const std::string& ended = {});
void show_event_time(Label& label, const TimeWindow& time, const std::string& ended = {});  // of this time only

std::vector<Reward> rewards_of(const std::vector<CfgCountPair>& gained);
/// The first of these things, with its card at a touch; hidden for none.
void show_first_reward(ItemNode& cell, const std::vector<ItemCount>& rewards);
/// The same for a reward on a bar of points: while it waits, a touch claims it.
void show_milestone(ItemNode& cell, const std::vector<ItemCount>& rewards, RewardState state,
                    std::function<void()> claim);

/// The packs that are sold beside an event, for diamonds or for money.
struct GiftOffer {
    int32_t system = 0;  // whose time it runs in, and whose news refresh it
    std::string title, banner;
    std::vector<const ActCsvGift*> gifts;
    std::function<const BoughtCounts*()> bought;  // none: the server hasn't told yet

    template <class Row>
    void add_all(const std::vector<Row>& rows) {
        for (const Row& row : rows) gifts.push_back(&row);
    }
};
void open_event_gifts(GiftOffer offer);
