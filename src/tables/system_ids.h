#pragma once

#include <cstdint>

/// Everything that the player can open (a building, an event, a tab, a chat channel) is a system with an id of its own,
/// by which the table, the server, the hub and the red dots speak of it.
enum SystemId : int32_t {
    // The big modules themselves
    SID_CITY = 10000,
    SID_LAND = 20000,
    SID_BATTLE = 30000,
    SID_HERO = 40000,

    // The city
    SID_SHOP = 10200,        // its pages:
    SID_SHOP_10201 = 10201,  // general
    SID_SHOP_10202 = 10202,  // points
    SID_SHOP_10203 = 10203,  // maze
    SID_SHOP_10204 = 10204,  // guild
    SID_SHOP_10205 = 10205,  // salvage
    SID_SHOP_10206 = 10206,  // arena
    SID_SHOP_10207 = 10207,  // crystal
    SID_SHOP_10208 = 10208,  // merit
    SID_SHOP_10210 = 10210,  // tower defence
    SID_PUB = 10300,         // tavern
    SID_PUB_COMM = 10301,    // normal
    SID_PUB_FRIE = 10302,    // friendship
    SID_PUB_HIGH = 10303,    // advanced
    SID_PUB_HOPE = 10304,    // hope
    SID_PUB_RACE = 10305,    // race call
    SID_PUB_WISH = 10306,    // wish
    SID_HERO_ZH = 10307,     // hero exchange
    SID_BUILD = 10400,       // institute
    SID_RUNE_10404 = 10404,  // rune forging
    SID_TRAIN = 10500,       // training ground
    SID_MINE = 10600,
    SID_QYST = 10700,  // covenant hall
    SID_YLSD = 10800,  // hero temple
    SID_YLSD_10801 = 10801,
    SID_YLSD_10802 = 10802,
    SID_YLSD_10803 = 10803,
    SID_ALTAR = 10900,  // stardust altar
    SID_ALTAR_MOD1 = 10901,
    SID_ALTAR_MOD2 = 10902,
    SID_ALTAR_MOD3 = 10903,
    SID_WZFB = 11000,   // kings' monument
    SID_UNION = 11100,  // guild
    SID_UNION_11101 = 11101,
    SID_UNION_11103 = 11103,
    SID_STAR_PLAN = 11200,

    // The territory
    SID_SKY = 20100,  // sky city
    SID_SKY_20101 = 20101,
    SID_SKY_20102 = 20102,
    SID_SKY_20103 = 20103,
    SID_SKY_20104 = 20104,
    SID_SKY_20105 = 20105,
    SID_CSD = 20200,   // conveyor (relic run)
    SID_CHAL = 20300,  // daily challenge
    SID_CHAL_20301 = 20301,
    SID_CHAL_20302 = 20302,
    SID_CHAL_20303 = 20303,
    SID_CHAL_20304 = 20304,
    SID_TEST = 20400,  // daily trial
    SID_TEST_20401 = 20401,
    SID_TEST_20402 = 20402,
    SID_TEST_20403 = 20403,
    SID_TEST_20404 = 20404,
    SID_FIVE = 20600,   // five-dragon boss
    SID_SKILL = 20800,  // arena
    SID_SKILL_20801 = 20801,
    SID_SKILL_20802 = 20802,
    SID_TASK = 20900,        // bounty
    SID_LAND_TITLE = 21200,  // peerage
    SID_SCORE = 21300,       // points battlefield
    SID_SCORE_21301 = 21301,
    SID_KING = 21400,  // cross-server contest
    SID_KING_21401 = 21401,
    SID_MYGAME = 21500,    // mini-games
    SID_INN = 21600,       // inn
    SID_CHAMPION = 21800,  // server champion contest

    // The campaign
    SID_FASTGUAJI = 30300,  // fast idle
    SID_CASH_COW = 30500,   // money tree
    C_CHAT_ID = 30400,      // chat, with its channels:
    C_CHAT_SY_ID = 30401,   // system
    C_CHAT_KF_ID = 30402,   // cross-server
    C_CHAT_GH_ID = 30403,   // guild
    C_CHAT_SJ_ID = 30404,   // world
    C_CHAT_SL_ID = 30405,   // private

    // Heroes
    SID_HEROBAG = 40100,  // hero bag
    SID_HERODRAW = 40200,

    // The left bar
    F_FULI_ID = 50100,       // welfare
    F_CARD_ID = 50106,       // month card
    F_HYTQ_ID = 50107,       // privilege
    F_DJLB_ID = 50110,       // level gift
    F_SIGN_ID = 50120,       // daily sign-in
    SID_SCHD = 50200,        // first top-up
    SID_DAILY_BUY = 50210,   // daily bargain
    SID_SXLB = 50300,        // limited-time gifts
    SID_ACT = 50400,         // events
    G_XSLB_SYS_ID = 50406,   // novice gift
    G_ZHULI_SYS_ID = 50408,  // boost
    SID_ACT_KFQD = 50421,    // server-opening celebration
    SID_USER = 50500,        // player information
    G_SLZX_SYS_ID = 50601,   // ten-pull self-select
    G_ZSJL_SYS_ID = 50701,   // online rewards
    SID_ACT_7DAY = 50801,    // seven-day sign-in gifts
    SID_MAll_ZS = 50901,     // diamond shop
    SID_MIN_WANG = 50902,    // fame privilege

    // Events
    SID_ACT_DAILY = 52000,     // daily events
    SID_ACT_TIMED = 52010,     // timed events
    ACT_DOUBLE_ID1 = 52110,    // double demon siege
    ACT_DOUBLE_ID2 = 52120,    // double bounty
    ACT_DOUBLE_ID3 = 52130,    // double abyss relics
    ACT_YJXB_ID = 52200,       // relic treasure hunt
    ACT_SMMZ_ID = 52300,       // desert maze
    ACT_RCDH_ID = 52400,       // daily exchange
    ACT_XUNS_ID = 21700,       // patrol
    ACT_XUNS_GIFT_ID = 21702,  // patrol gift
    ACT_XSTH_ID = 52500,       // patrol bargain
    ACT_TCCL_ID = 52600,       // heaven's blessing (materials)
    ACT_TCZS_ID = 52700,       // heaven's blessing (diamonds)
    ACT_KFQH_ID = 52800,       // server-opening 100 draws
    ACT_ZKHD_ID = 52900,       // week card
    ACT_MYTL_ID = 53100,       // fate tarot
    ACT_NSZF_ID = 53200,       // goddess blessing
    ACT_HLXZ_ID = 53300,       // good gift
    ACT_HDYX_ID = 53400,       // chaos hero
    ACT_YJTH_ID = 53500,       // relic bargain
    ACT_PAYFAN_ID = 53600,     // daily cumulative top-up rebate
    ACT_EXCH_ID = 54200,       // shining exchange

    // The right bar
    SID_TASK_ID = 60100,   // tasks
    SID_ITEM_BAG = 60200,  // item bag
    SID_MAIL = 60300,      // mail
    SID_FRIEND = 60400,    // friends

    // The gift shop
    SID_MAll = 70000,
    G_MRCZ_SYS_ID = 70100,  // daily top-up
    G_XSJX_SYS_ID = 70200,  // limited selection
    G_LCHL_SYS_ID = 70300,  // cumulative top-up
    G_KFKH_SYS_ID = 70400,  // opening carnival
    G_JJLB_SYS_ID = 70500,  // fund
    G_XLLB_SYS_ID = 70600,  // limited packs (daily, weekly, monthly)
    G_XLMR_SYS_ID = 70601,  // limited daily
    G_MHLB_SYS_ID = 70700,  // blind box
    G_TZLB_SYS_ID = 71100,  // investment
    G_MLLB_SYS_ID = 71200,  // active battle pass
    G_DTLB_SYS_ID = 72000,  // dynamic packs
};

/// Where systems hang in the module tree: first the big modules,
enum BigModule : int32_t {
    MODULE_MAIN = 1,    // main screen
    MODULE_LAND = 2,    // territory
    MODULE_BATTLE = 3,  // campaign
    MODULE_HERO = 4,    // heroes
    MODULE_LEFT = 5,    // left bar
    MODULE_RIGHT = 6,   // right bar
    MODULE_EVENT = 7,   // events and gift shop
};

/// then what each of them holds,
enum CityModule : int32_t {
    SUBMOD_SET = 1,      // settings
    SUBMOD_SHOP = 2,     // shop
    SUBMOD_PUB = 3,      // tavern
    SUBMOD_BUILD = 4,    // institute
    SUBMOD_TRAIN = 5,    // training ground
    SUBMOD_MINE = 6,     // mine
    SUBMOD_LIBRARY = 7,  // covenant hall
    SUBMOD_TEMPLE = 8,   // hero temple
    SUBMOD_ALTAR = 9,    // stardust altar
    SUBMOD_RANK = 10,    // kings' monument
    SUBMOD_UNION = 11,   // guild
};

enum LeftBarModule : int32_t {
    SUBMOD_FULI = 1,    // welfare
    SUBMOD_FIRST = 2,   // first top-up
    SUBMOD_LIMIT = 3,   // limited-time gifts
    SUBMOD_ACT = 4,     // events
    SUBMOD_INFO = 5,    // player information
    SUBMOD_SLZX = 6,    // ten-pull self-select
    SUBMOD_ONLINE = 7,  // online rewards
    SUBMOD_7RHL = 8,    // seven-day gifts
    SUBMOD_ZUAN = 9,    // diamond shop
};

enum RightBarModule : int32_t {
    SUBMOD_TASK = 1,    // tasks
    SUBMOD_BAG = 2,     // bag
    SUBMOD_MAIL = 3,    // mail
    SUBMOD_FRIEND = 4,  // friends
};

enum TerritoryModule : int32_t {
    SUBMOD_SKY = 1,        // sky city
    SUBMOD_YJYJ = 2,       // relic run
    SUBMOD_CHALL = 3,      // daily challenge
    SUBMOD_TRIAL = 4,      // daily trial
    SUBMOD_WXGK = 5,       // endless stages
    SUBMOD_FIVEB = 6,      // five-dragon boss
    SUBMOD_LDZ = 7,        // territory war
    SUBMOD_JJC = 8,        // arena
    SUBMOD_XS = 9,         // bounty
    SUBMOD_LAND = 11,      // territory scene
    SUBMOD_TITLE = 12,     // peerage
    SUBMOD_JFZC = 13,      // points battlefield
    SUBMOB_KF = 14,        // cross-server contest
    SUBMOD_INN = 16,       // inn
    SUBMOD_CHAMPION = 18,  // server champion contest
    SUBMOD_TDBAT = 19,     // tower defence
};

/// and the tabs in there.
enum ShopPage : int32_t {
    PTAG_ZAHUO = 1,     // general goods
    PTAG_JIFEN = 2,     // points
    PTAG_MIGONG = 3,    // maze
    PTAG_GONGHUI = 4,   // guild
    PTAG_FENJIE = 5,    // salvage
    PTAG_JINJI = 6,     // arena
    PTAG_JINSHI = 7,    // crystal
    PTAG_GONGXUN = 8,   // merit
    PTAG_TDBATTLE = 9,  // tower defence
};

enum InstituteTab : int32_t {
    BTAG_CASTLE = 1,  // castle
    BTAG_BUILD = 2,   // buildings
    BTAG_RUNE = 3,    // runes
};

enum TrainingTab : int32_t {
    TTAG_LEAD = 1,    // leaders
    TTAG_ARCHER = 2,  // archers
    TTAG_ARMY = 3,    // expedition army
};

enum GuildCopyKind : int32_t {
    UTAG_YACXN = 1,  // gloomy lair (normal)
    UTAG_YACXS = 2,  // gloomy lair (elite)
    UTAG_MWSN = 3,   // demon hunt
};
