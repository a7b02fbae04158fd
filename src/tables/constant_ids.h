#pragma once

#include <cstdint>

/// Which row of the constant table holds what. The rows and their values stand in content/game/constants.csv, which
/// names them as they are named here; client, battles and servers ask by these names:
///
///     get_const_value(CHERO_BAG_MAX, 200)
///
/// A price is two values: the item, then how many of it.
enum ConstantId : int32_t {
    // Heroes
    CHERO_LVUPCOST1 = 21001,  // the three items that a hero's next level costs
    CHERO_LVUPCOST2 = 21002,
    CHERO_LVUPCOST3 = 21003,
    CHERO_LVUPCOST4 = 21004,  // price of breaking a soul link
    CHERO_LVUPCOST5 = 21005,  // the item that unbinds the void key
    CHERO_BAGADD = 21011,     // price of more room for heroes in gems, and how much room
    CHERO_BAG_MAX = 21012,
    CHERO_RESETLV = 21013,  // from this level on a reset costs
    CHERO_RESETCOST = 21014,
    CHERO_RESETMAX = 21015,   // highest grade that can be reset
    CHERO_DCOMGOT = 21016,    // the two items that taking a hero apart gives
    CHERO_UNLOCKGOT = 21017,  // reward of a hero's first entry in the collection
    CHERO_ARTCOST1 = 21018,
    CHERO_ARTCOST2 = 21019,
    CID_4701 = 4701,  // the grade from which a hero wears a trinket,
    CID_4702 = 4702,  // an artifact,
    CID_4705 = 4705,  // and a gem

    // Tavern: price of a draw, free draws a day
    CPUB_COMMCOST = 22001,
    CPUB_FRIECOST = 22002,
    CPUB_HIGHCOST = 22003,
    CPUB_COMMFREE = 22004,
    CPUB_FRIEFREE = 22005,
    CPUB_HIGHFREE = 22006,
    CPUB_HIGHDIAM = 22007,
    CPUB_HOPEDIAM = 22008,
    CPUB_HOPERACE = 22009,
    CPUB_RACECOST = 22011,
    CPUB_RACEGET1 = 22012,
    CPUB_RACEGET2 = 22013,
    CPUB_RACEGET3 = 22014,
    CPUB_RACE_POWER1 = 22021,  // energy that a race's own draw costs, races 1 to 5
    CPUB_RACE_POWER2 = 22022,
    CPUB_RACE_POWER3 = 22023,
    CPUB_RACE_POWER4 = 22024,
    CPUB_RACE_POWER5 = 22025,
    CPUB_WISHCOST = 22031,
    CPUB_WISHDIAM = 22032,
    CPUB_WISHITEM = 22033,
    CPUB_WISHRACE = 22034,
    CPUB_WISHTATAL = 22035,
    CPUB_EXCHANGE1 = 22041,
    CPUB_EXCHANGE2 = 22042,
    CPUB_EXCHANGE3 = 22043,

    // Castle and training ground: the items that an upgrade costs
    CASTLE_UP_PID = 23001,
    CASTLE_ADV_PID = 23002,
    CASTLE_ADD_RATIO = 23003,  // what the team's heroes add to the castle's HP and armour
    ARCHER_UP_PID = 23011,
    ARCHER_ADV_PID = 23012,
    ARMY_UP_GOLD = 23013,
    LEAD_UP_GOLD = 23014,
    LEAD_UP_PROP = 23015,
    CBUILD_RESETTECH = 23021,
    COMMON_MINE_UP_ID1 = 23031,
    COMMON_MINE_UP_ID2 = 23032,

    // Runes
    SLOT_OPEN_LEVEL1 = 24001,  // main stages that open rune slot 1; slots 2 to 5 have the next four ids
    SLOT_OPEN_LEVEL5 = 24005,
    MAX_ADD_NUM = 24011,
    RUNE_APPRAISE_MAX = 24012,
    RUNE_APPRAISE_COST = 24013,
    GRADE_NUM_ITEM1 = 24021,  // a rune's grade, and how many extra attributes it has from there on
    GRADE_NUM_ITEM2 = 24022,
    GRADE_NUM_ITEM3 = 24023,

    // Battles
    PVP_COPY1 = 25001,
    PVP_COPY2 = 25002,
    CBATTLE_SKY = 25011,
    SKY_ALL_OPEN = 25012,
    SKY_JUMP_MIN_NUM = 25013,
    CHALLENGE_ALL_OPEN = 25014,
    TRIAL_FREE = 25021,
    TRIAL_BUY = 25022,
    TRIAL_PROP = 25023,
    BOSS_FREE_TIME = 25031,
    BOSS_BUY_TIME = 25032,
    BOSS_TURN_TIME = 25033,
    BOSS_CHALLENGE_PROP = 25034,
    ARENA_NCHAL = 25041,
    ARENA_NBUY = 25042,
    ARENA_NLIMIT = 25043,
    CONVY_TICKET = 25051,
    YJI_SPEED = 25052,
    YJI_VIEWS = 25053,
    UID_SD_OPEN = 25061,
    UID_DUNE_OPEN = 25062,
    UID_WAVE_DEF = 25063,
    CID_10301 = 10301,  // the champion tournament
    CID_10302 = 10302,
    CID_10303 = 10303,
    CID_10304 = 10304,
    CID_10306 = 10306,
    CID_10307 = 10307,
    CID_10308 = 10308,
    CID_10309 = 10309,
    CID_10310 = 10310,

    // Friends, guilds, the player and the bag
    FRIEND_MAX_NUM = 26001,
    FRIEND_SHIP_SEND_NUM = 26002,
    FRIEND_GET_SHIP_NUM = 26003,
    UID_CREATE = 26011,
    UID_NAME_SET = 26012,
    UID_AWARD_NUM = 26013,
    UID_TASK_MAX = 26014,
    USER_NAME_SET_COST = 26021,
    COMMON_BAG_MAX = 26022,

    // Territory
    MAX_TASK_NUM = 27001,
    LAND_TASK_MAX_NUM = 27002,
    DO_TASK_CONST_ID = 27003,
    SPEED_TASK_CONST = 27004,
    CONST_INN_5153 = 5153,
    CONST_INN_5154 = 5154,
    CONST_INN_5155 = 5155,
    CONST_INN_5156 = 5156,
    CONST_INN_5158 = 5158,

    // Mini-games
    DROP_GAME_TIME = 28001,
    DROP_BOMB_RATE = 28002,
    DROP_GET_BOMB_POINT = 28003,
    DROP_GET_GREEN_POINT = 28011,  // points of the first card colour; the other four have the next ids
    FRAME_GAME_TIME = 28021,
    FRAME_GET_POINT = 28022,
    FRAME_DROP_TIME1 = 28023,
    FRAME_DROP_TIME2 = 28024,

    // Shops: free refreshes a day, price of the next one, and how much dearer each further one is
    CSHOP_ZHFREE = 29001,
    CSHOP_ZREFCNT = 29002,
    CSHOP_ZARATIO = 29003,
    CSHOP_JFFREE = 29011,
    CSHOP_JFEFCNT = 29012,
    CSHOP_JFRATIO = 29013,
    CSHOP_MGFREE = 29021,
    CSHOP_MGEFCNT = 29022,
    CSHOP_MGRATIO = 29023,
    CSHOP_GHFREE = 29031,
    CSHOP_GHEFCNT = 29032,
    CSHOP_GHRATIO = 29033,
    CSHOP_FJFREE = 29041,
    CSHOP_FJEFCNT = 29042,
    CSHOP_FJRATIO = 29043,
    CSHOP_JJFREE = 29051,
    CSHOP_JREFCNT = 29052,
    CSHOP_JARATIO = 29053,
    CSHOP_JSFREE = 29061,
    CSHOP_JSREFCNT = 29062,
    CSHOP_JSARATIO = 29063,
    CSHOP_GXFREE = 29071,
    CSHOP_GXREFCNT = 29072,
    CSHOP_GXARATIO = 29073,
    CSHOP_TDFREE = 29081,
    CSHOP_TDREFCNT = 29082,
    CSHOP_TDARATIO = 29083,
};

/// The constants of territory, temple crystal and mini-games, which go by names of their own: `CIDEnum::castleLvMax`.
struct CIDEnum {
    enum : int32_t {
        // Territory
        castleLvMax = 5101,
        townLvMax = 5102,
        villageLvMax = 5103,
        appointEff = 5104,
        reAppointEff = 5105,
        marketResetTime = 5106,
        marketReturnTime = 5107,
        innResetTime = 5108,
        innReturnTime = 5109,
        eventRefreshTime = 5110,
        businessmanBuyCount = 5111,
        rwdRefreshDiaNum = 5112,
        cityUpCostId = 5113,
        acceptRwdCountMax = 5115,
        innRewardNum = 5116,
        innTreatTimes = 5117,
        beforeSaveTimes = 5118,
        afterSaveTimes = 5119,
        goldMinePerTime = 5120,
        runeMinePerTime = 5121,
        taxStateTime1 = 5122,  // each: when the tax state begins, and its share
        taxStateTime2 = 5123,
        taxStateTime3 = 5124,
        taxStateTime4 = 5125,
        taxStateTime5 = 5126,
        titleTaxCost = 5127,
        titleTaxAddNum = 5128,
        rwdRefreshDiaNum2 = 5139,
        DiaScheTime = 5140,
        buildLvAddId = 5201,
        buildLvAdd = 5202,
        buildHeroAddId = 5203,
        roleJumpDis = 5301,

        // Mini-games
        getPropTimes = 5143,
        goldDayLimit = 5151,
        goldWeekLimit = 5152,
        getPropShowId = 5157,

        // Temple crystal
        initSlotCount = 6001,
        slotColdTime = 6002,
        resetColdCost = 6003,
        unlockCostDia = 6004,
        unlockCostDiaAdd = 6005,
        unlockCostProp = 6006,
        unlockCostPropAdd = 6007,
        slotLimitCount = 6008,
        crystalPriestCount = 6009,
        upSpiritMinLv = 6010,
        spiritMaxLvColor = 6011,
        oneHeroMaxLv = 6012,
        shrinePropId1 = 6013,
        shrinePropId2 = 6014,
    };
};
