#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_MINE = 10600;
inline constexpr SystemId SID_TASK = 20900;        // bounty
inline constexpr SystemId SID_LAND_TITLE = 21200;  // peerage
inline constexpr SystemId SID_INN = 21600;         // inn

// Mine
inline constexpr RedId RID_MINE_305002 = 305002;
inline constexpr RedId RID_MINE_305003 = 305003;

// Bounty, inn, market, income, peerage
inline constexpr RedId RID_LDXS_405000 = 405000;
inline constexpr RedId RID_LDXS_406000 = 406000;
inline constexpr RedId RID_LDXS_407000 = 407000;
inline constexpr RedId RID_LDSY_408000 = 408000;
inline constexpr RedId RID_LDSY_408001 = 408001;
inline constexpr RedId RID_LDSY_408002 = 408002;
inline constexpr RedId RID_LDJW_409000 = 409000;

// The left bar
inline constexpr RedId RID_LEFT_601060 = 601060;

// The items that the next level of a mine costs
inline constexpr ConstantId COMMON_MINE_UP_ID1 = 23031;
inline constexpr ConstantId COMMON_MINE_UP_ID2 = 23032;

inline constexpr ConstantId MAX_TASK_NUM = 27001;
inline constexpr ConstantId LAND_TASK_MAX_NUM = 27002;
inline constexpr ConstantId DO_TASK_CONST_ID = 27003;
inline constexpr ConstantId SPEED_TASK_CONST = 27004;
inline constexpr ConstantId CONST_INN_5153 = 5153;
inline constexpr ConstantId CONST_INN_5154 = 5154;
inline constexpr ConstantId CONST_INN_5155 = 5155;
inline constexpr ConstantId CONST_INN_5156 = 5156;
inline constexpr ConstantId CONST_INN_5158 = 5158;

namespace CIDEnum {
inline constexpr ConstantId castleLvMax = 5101;
inline constexpr ConstantId townLvMax = 5102;
inline constexpr ConstantId villageLvMax = 5103;
inline constexpr ConstantId appointEff = 5104;
inline constexpr ConstantId reAppointEff = 5105;
inline constexpr ConstantId marketResetTime = 5106;
inline constexpr ConstantId marketReturnTime = 5107;
inline constexpr ConstantId innResetTime = 5108;
inline constexpr ConstantId innReturnTime = 5109;
inline constexpr ConstantId eventRefreshTime = 5110;
inline constexpr ConstantId businessmanBuyCount = 5111;
inline constexpr ConstantId rwdRefreshDiaNum = 5112;
inline constexpr ConstantId cityUpCostId = 5113;
inline constexpr ConstantId acceptRwdCountMax = 5115;
inline constexpr ConstantId innRewardNum = 5116;
inline constexpr ConstantId innTreatTimes = 5117;
inline constexpr ConstantId beforeSaveTimes = 5118;
inline constexpr ConstantId afterSaveTimes = 5119;
inline constexpr ConstantId goldMinePerTime = 5120;
inline constexpr ConstantId runeMinePerTime = 5121;
inline constexpr ConstantId taxStateTime1 = 5122;  // each: when the tax state begins, and its share
inline constexpr ConstantId taxStateTime2 = 5123;
inline constexpr ConstantId taxStateTime3 = 5124;
inline constexpr ConstantId taxStateTime4 = 5125;
inline constexpr ConstantId taxStateTime5 = 5126;
inline constexpr ConstantId titleTaxCost = 5127;
inline constexpr ConstantId titleTaxAddNum = 5128;
inline constexpr ConstantId rwdRefreshDiaNum2 = 5139;
inline constexpr ConstantId DiaScheTime = 5140;
inline constexpr ConstantId buildLvAddId = 5201;
inline constexpr ConstantId buildLvAdd = 5202;
inline constexpr ConstantId buildHeroAddId = 5203;
inline constexpr ConstantId roleJumpDis = 5301;
}  // namespace CIDEnum
