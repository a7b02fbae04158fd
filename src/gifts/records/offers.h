#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/cells.h"
#include "base/event.h"

class Node;

// Offers with a small record each. None: the server hasn't told yet. Those with a button in the hall are in
// gifts/menu_news.h; what a payment or a claim does to them is here.

/// The limited-time selection: how often each card was bought.
const std::optional<std::map<int32_t, int32_t>>& getXSJXGiftData();
void sendXSJXDataMsg();
inline constexpr EventKey<> EVN_SELECTION{"LimitedSelection"};

/// It is opened for nothing, and what is in it can be bought.
struct BlindBox {
    int64_t nextTime = 0;  // when another one comes, by `get_local_time`
    bool bought = false;
    std::vector<ItemCount> itemList;  // a special thing first; empty while it is closed
};
const std::optional<BlindBox>& getBlindBoxGiftData();
void sendBlindBoxDataMsg();
void sendBlindBoxGetMsg();
inline constexpr EventKey<bool> EVN_BLIND_BOX{"BlindBox"};  // true: it has just been opened

/// The cards of a ten-pull box, from 1, in the order in which this role first saw them. The first look draws it.
std::vector<ItemCount> getCardTbl(int32_t box);
bool has_seen_cards(int32_t box);

/// Whether a step of this gift in the bag can be taken.
bool getMulItemRedState(int32_t item);

/// The boost is switched off: the server is heard, and no menu offers it.
struct Boost {
    int32_t mZhuRund = 1;
    int32_t mhuCFGId = 0;  // the gift that can be had now
    int32_t mZhGftSt = 0;  // 2: the round is over
    double mZhRefTM = 0;   // by the steady clock; 0: never
};
const Boost& get_boost();
void ask_for_boost();  // for the player: he is told a refusal
inline bool is_chzhu_round_on() { return get_boost().mZhGftSt != 2 && get_boost().mhuCFGId > 0; }
constexpr bool is_chzhu_open() { return false; }
/// Nor does the pass take the chaos hero's place in the city's menu.
constexpr bool is_milicn_join_city_menu() { return false; }

/// For the purchase road: a limited gift is on sale until its countdown ends.
std::optional<std::string> get_limited_offer(int32_t product);
/// The same: the next box has other things in it.
std::optional<std::string> get_blind_offer(int32_t product);
int64_t get_blind_end();  // 0 for an unknown one

void hear_offers(Node& world);
