#pragma once

#include "tables/item_kinds.h"

// Currencies are items: how much the player has is that item's count.

inline constexpr int32_t ITM_MY_CRYSTAL = 112000;  // resonance crystal
inline constexpr int32_t ITM_MY_STAR = 102002;     // star dust
inline constexpr int32_t ITM_MY_TRAVEL = 102001;   // travel experience
inline constexpr int32_t ITM_MY_TASK = 100008;     // bounty tokens
inline constexpr int32_t ITM_MY_DAIJQ = 100030;    // vouchers

inline constexpr int32_t HIGH_R_ITEM = 103002;  // recruitment: high,
inline constexpr int32_t LOW_R_ITEM = 103001;   // low,
inline constexpr int32_t FRI_R_ITEM = 103003;   // friendship,
inline constexpr int32_t SUMMON_ITEM = 103004;  // race
inline constexpr int32_t RECRUIT_POINT = 103005;

inline constexpr int32_t EQUIP_COIN_1 = 111001;  // strengthen equipment
inline constexpr int32_t EQUIP_COIN_2 = 111002;
inline constexpr int32_t EQUIP_COIN_3 = 111003;

inline constexpr int32_t ITEM_BATCOIN = 102010;    // trial coin
inline constexpr int32_t ITEM_UNIONCOIN = 102013;  // guild coin
inline constexpr int32_t ITEM_DECOMCOIN = 102009;  // hero spirit, from decomposed heroes
inline constexpr int32_t SOUL_KEY_ID = 102012;     // binds a void hero to his partner
inline constexpr int32_t ITEM_JJCOIN = 105002;     // arena coin
inline constexpr int32_t ITEM_JJCOIN1 = 105001;    // arena ticket
inline constexpr int32_t ITEM_GXCOIN = 103007;     // merit coin
inline constexpr int32_t ITEM_TDCOIN = 105004;     // tower defence coin
inline constexpr int32_t ITEM_JSCOIN1 = 102016;    // crystal stones
inline constexpr int32_t ITEM_JSCOIN2 = 102017;
inline constexpr int32_t ITEM_JSCOIN3 = 102018;
inline constexpr int32_t ITEM_JSCOIN4 = 102019;
inline constexpr int32_t ITEM_VIP_EXP = 100005;
inline constexpr int32_t ITEM_ACTCOIN1 = 108006;  // treasure hunt key
inline constexpr int32_t ITEM_ACTCOIN2 = 102101;  // patrol medal
