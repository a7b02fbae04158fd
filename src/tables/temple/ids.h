#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_YLSD = 10800;  // hero temple
inline constexpr SystemId SID_YLSD_10801 = 10801;
inline constexpr SystemId SID_YLSD_10802 = 10802;
inline constexpr SystemId SID_YLSD_10803 = 10803;

inline constexpr RedId RID_YLSD_304001 = 304001;
inline constexpr RedId RID_YLSD_304002 = 304002;
inline constexpr RedId RID_YLSD_304003 = 304003;
inline constexpr RedId RID_YLSD_304004 = 304004;
inline constexpr RedId RID_YLSD_304005 = 304005;
inline constexpr RedId RID_YLSD_304006 = 304006;
inline constexpr RedId RID_YLSD_304007 = 304007;  // statue tab button

namespace CIDEnum {
inline constexpr ConstantId initSlotCount = 6001;
inline constexpr ConstantId slotColdTime = 6002;
inline constexpr ConstantId resetColdCost = 6003;
inline constexpr ConstantId unlockCostDia = 6004;
inline constexpr ConstantId unlockCostDiaAdd = 6005;
inline constexpr ConstantId unlockCostProp = 6006;
inline constexpr ConstantId unlockCostPropAdd = 6007;
inline constexpr ConstantId slotLimitCount = 6008;
inline constexpr ConstantId crystalPriestCount = 6009;
inline constexpr ConstantId upSpiritMinLv = 6010;
inline constexpr ConstantId spiritMaxLvColor = 6011;
inline constexpr ConstantId oneHeroMaxLv = 6012;
inline constexpr ConstantId shrinePropId1 = 6013;
inline constexpr ConstantId shrinePropId2 = 6014;
}  // namespace CIDEnum
