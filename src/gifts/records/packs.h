#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/cells.h"
#include "protocol/gift.h"

struct GiftCsvDailyRed;

// Rules over the pages of gifts/gift_pages.h: which packs are shown, their bundles, and the daily selection's hero.

/// The day's packs in one purchase: while some of them are still hidden from the player, and when none is.
inline constexpr int32_t kSomeDailyPacks = 110001, kAllDailyPacks = 110002;
inline constexpr int32_t ALL_GIFT_ID = 110003;  // the daily selection's

/// How often a pack can still be had; 0 for an unknown one.
int32_t getDailyGiftNum(int32_t product);
/// In the server's order; empty before it has told of the page.
std::vector<const GiftCsvDailyRed*> getDailyGiftShowList(GiftPage page);

struct Bundle {
    int32_t product = 0;
    int32_t full_price = 0;  // of its packs one by one
};
/// None while the page is unknown, or one of the bundle's packs is sold out.
std::optional<Bundle> get_daily_bundle();
std::optional<Bundle> get_selection_bundle();

/// Takes a pack that costs nothing, with these items of its groups.
void sendGiftMallBuyMsg(GiftPage page, int32_t product, const std::vector<int32_t>& items);

/// Who the daily selection's packs bring fragments of; the table's first until the player picks, 0 without any.
int32_t getMRJXGiftSelID();
void setMRJXGiftSelID(int32_t hero);
/// Its packs: those that are left first, then by id.
std::vector<const GiftCsvDailyRed*> get_selection_packs();
/// The first entry of each group, then what the picked hero adds.
std::vector<ItemCount> get_selection_rewards(const GiftCsvDailyRed& pack);
std::vector<int32_t> get_selection_items(const GiftCsvDailyRed& pack);
/// What goes with the bundle's order, each paid pack and its items: "21|301|302|401|22|303|402|".
std::string get_selection_bundle_text();
