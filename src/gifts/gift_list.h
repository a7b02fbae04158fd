#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/event.h"

/// What the gift shop offers, and in which order its cards show it.

enum GiftId : int32_t {
    GIFT_LCHL = 110,  // rewards for all top-ups together
    GIFT_KFKH = 120,  // the opening's carnival
    GIFT_XSJX = 130,  // limited selection
    GIFT_MHLB = 131,  // blind box; no card has it
    GIFT_DPAY = 132,  // rewards for the day's top-ups
    GIFT_XLLB = 220,  // limited packs
    GIFT_HYML = 320,  // battle pass
    GIFT_TZLB = 410,  // investment
    GIFT_JJLB = 430,  // fund
    GIFT_XSLB = 520,  // for new players
    GIFT_TQLB = 530,  // privileges of a month
    GIFT_ZHLB = 531,  // and for ever
    GIFT_DTLB = 900,  // + type: made up by the server
};

struct GiftEntry {
    int32_t id;
    int32_t text;  // 0: the name is all there is
    const char* name;
    int32_t systemID;  // 0: always open
    int32_t redID;
    int32_t line, row;   // its card, and its place there
    bool mbShow = true;  // else it only keeps its place

    std::string title() const;
};

/// The cards from the top, each with its entries from the left. Of two that share a place the first one counts.
using GiftCard = std::vector<const GiftEntry*>;
std::vector<GiftCard> getAllShowGiftList();

/// An offer has come or gone: the shop's tab fills its cards anew.
inline constexpr EventKey<> EVN_GIFT_LIST{"GiftList"};
inline void updateAllGiftData() { events().raise(EVN_GIFT_LIST); }

/// Brings the shop's tab to the front; nothing outside the hall.
void gotoGiftMall();
