#pragma once

#include <cstdint>

#include "protocol/dynamic_gift.h"

// The gift shop's windows. Each takes the place of an open one of its kind, and follows its record by itself. Those
// that have a system id also open by the hub.

// Packs
void createDailyGiftView(int32_t tag = 1);  // limited packs, on this one of the open pages
void createMRJXGiftView();                  // the daily selection
void createZuanShiGiftView();               // diamonds
void createXSJXGiftView();                  // the limited-time selection
void createDynamicGiftView(DynamicGiftType actType = DYNAMIC_GIFT_HERO);
void create_view_daily_buy();
void createBlindBoxGiftView();
void createSLZXGiftView();  // four boxes of ten heroes

/// `isNew`: a gift has just come, and the one that lasts longest is shown.
void createLimitTimeGiftView(bool isNew = false);
bool checkLimitGiftViewIsOpen();

// Rewards for paying, and for being there
void createLCHLGiftView();     // days with a payment
void createKFKHGiftView();     // the week's sum
void createDailyChargeView();  // the day's three tiers and its box
void create_view_daily_pay();  // the day's sum
void create_pay_fan_view();    // the rebate
void createOnlineGiftView();

// What is bought once
void createFundGiftView();
void createTouZiGiftView();
void create_tqmonth_view();
void create_yjcard_view();
void create_supertq_view();

// The pass
void createHuoyueMilingView();
void createHymlBuyView(int32_t card_lv, int32_t point_lv);
void create_miling_view(int32_t card_lv);  // the rewards of all seasons, beginning with this one
