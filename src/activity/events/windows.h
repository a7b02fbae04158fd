#pragma once

#include <cstdint>

class Node;

// The windows of the events. Of each kind there is one at a time.

// In patrol/
void createActXunShiView();
void createActXunShiTHView();
void createActXunShiRewardView();
enum XS_ITEM_TYPE { XUN_SHI_SHOP, XUN_SHI_GIFT };
void createActXunShiItemView(XS_ITEM_TYPE mode);

// In draws/
void createActGoddessView();  // only when the server has told of her
/// Whoever closes her window before the answer sees all the same what she gave, but not over a battle.
void hear_late_blessings(Node& world);
void createActTurntableView(int32_t wheel);
void createActTarotView();
void createActTarotTaskView();
void closeActTarotView();

// In offers/
void createActWeekCardView(int32_t type);  // 0 is the first; an unknown one only closes the open card
void createActGiftGiveView();
void createChaosGiftView();
void createActPub100View();

// In entries/: behind the buttons at the hall's upper right
void create_rank_svr_view();
void create_star_plan_view();
void create_festival_view();
