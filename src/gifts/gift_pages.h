#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "protocol/gift.h"

class Node;

/// A page of packs that come anew, and how often the player has had each.
struct GiftMallPage {
    int64_t end = 0;  // by `get_local_time`: when it starts anew; 0: never
    std::vector<GiftMallItem> mItemList;
};

/// None before the server has told of it.
const GiftMallPage* getGiftMallData(GiftPage page);
/// On whichever page it is; 0 for an unknown one.
int32_t getMallGiftBuyNum(int32_t product);

/// For the purchase road: a pack is on sale until its page starts anew, and a bundle goes with its packs.
std::optional<std::string> get_page_offer(int32_t product);

int64_t get_page_end();  // of the one to ask for next
void ask_for_known_pages();

void sendGiftMallDataMsg(GiftPage page);
void hear_gift_pages(Node& world);

inline constexpr EventKey<GiftPage> EVN_GIFT_PAGE{"GiftPage"};  // it has come, or something of it was had
