#pragma once

#include <cstdint>

/// The kinds of battle. A kind is the system id of its feature, so it also names the formation and goes to the server.
enum BattleKind : int32_t {
    BAT_KND_AUTO = 30100,  // the idle show on the campaign tab
    BAT_KND_MAIN = 30200,
    BAT_KND_YJ = 20200,    // relic run
    BAT_KND_TRAN = 20220,  // conveyor
    BAT_KND_TOWERD = 21900,
    BAT_KND_HARD = 20500,  // endless
    BAT_KND_LORD = 20700,  // territory
    BAT_KND_TA10 = 20101,  // sky-city towers: the main one, then those of races 1 to 4
    BAT_KND_TA11 = 20102,
    BAT_KND_TA12 = 20103,
    BAT_KND_TA13 = 20104,
    BAT_KND_TA14 = 20105,
    BAT_KND_DY21 = 20301,  // daily challenges
    BAT_KND_DY22 = 20302,
    BAT_KND_DY23 = 20303,
    BAT_KND_DY24 = 20304,
    BAT_TRIAL_CONTEND = 20401,
    BAT_TRIAL_LAIR = 20402,
    BAT_TRIAL_HALL = 20403,
    BAT_TRIAL_RUINS = 20404,
    BAT_KND_LG51 = 20601,  // five dragons
    BAT_KND_LG52 = 20602,
    BAT_KND_LG53 = 20603,
    BAT_KND_LG54 = 20604,
    BAT_KND_LG55 = 20605,
    BAT_KND_BOSS1 = 11101,  // guild bosses
    BAT_KND_BOSS2 = 11102,
    BAT_KND_BOSS3 = 11103,
    BAT_KND_PvP1 = 20801,   // arena
    BAT_SKND_PvP1 = 21301,  // score arena
    BAT_PvP_CHAP = 21800,
    BAT_ACT_TRIAL_1 = 50401,
    BAT_ACT_TRIAL_2 = 50402,
    BAT_ACT_TRIAL_3 = 50403,
};

/// Where families of kinds begin and end.
enum BattleKindRange : int32_t {
    // These contain their beginning,
    BAT_YJI_BEGIN = 20200,
    BAT_YJI_END = 20220,
    BAT_CNY_BEGIN = 20220,
    BAT_CNY_END = 20230,
    BAT_TOWERD_BEGIN = 21900,
    BAT_TOWERD_END = 21910,
    // the others neither end.
    BAT_TA_BEGIN = 20100,
    BAT_TA_END = 20120,
    BAT_DAY_BEGIN = 20300,
    BAT_DAY_END = 20350,
    BAT_TRIAL_BEGIN = 20400,
    BAT_TRIAL_END = 20420,
    BAT_LONG_BEGIN = 20600,
    BAT_LONG_END = 20620,
    BAT_BOSS_BEGIN = 11100,
    BAT_BOSS_END = 11130,
    BAT_PvP_BEGIN = 20800,
    BAT_PvP_END = 20820,
    BAT_SPvP_BEGIN = 21300,
    BAT_SPvP_END = 21320,
    BAT_ACT_TRIAL_BEGIN = 50400,
    BAT_ACT_TRIAL_END = 50410,
};

constexpr bool is_pvp_copy(int32_t kind) { return kind > BAT_PvP_BEGIN && kind < BAT_PvP_END; }     // the arena
constexpr bool is_pvp_copy2(int32_t kind) { return kind > BAT_SPvP_BEGIN && kind < BAT_SPvP_END; }  // the score arena
constexpr bool is_copy_pvp_mode(int32_t kind) { return is_pvp_copy(kind) || is_pvp_copy2(kind); }

enum BattleMode : int32_t {
    BMODE_AUTO = 0,
    BMODE_MAIN = 1,
    BMODE_COPY = 2,
    BMODE_CPYP = 3,  // a copy with free placement
    BMODE_PvP1 = 4,
    BMODE_PvP2 = 5,
    BMODE_PvPE = 13,  // the last of the modes between players
    BMODE_TOWER = 14,
};

enum BattleRunState : int32_t { BAT_IDLE = 0, BAT_RUN = 1, BAT_OVER = 2, BAT_END = 3 };

enum BattleEnd : int32_t { BATEND_CLEAR = 0, BATEND_TIME = 1, BATEND_BOSS = 2 };

/// The kinds of news that a battle tells its host; battle/world/news.h has what each says.
enum BattleEvent : int32_t {
    BEID_START_TIME = 100,
    BEID_WAVE_TIME = 101,
    BEID_DROP_ITEM = 102,
    BEID_UPDATE_MP = 200,
    BEID_BOSS_INF = 201,
    BEID_CASTLE1 = 202,
    BEID_CASTLE2 = 203,
    BEID_HIT_NUM = 204,
    BEID_BAT_FINISH = 300,
    BEID_STEP_OVER = 301,
    BEID_SHOW_OVER = 302,
    BEID_SHOW_COEF = 303,
    BEID_WAVE_TIPS = 304,
    BEID_WILL_END = 309,
    BEID_BAT_END = 310,
    BEID_RESTART = 311,
    BEID_TD_BAT = 312,
    BEID_BAT_INF = 313,
};

/// Bits of a unit on the battlefield.
enum BattleFlag : int32_t {
    BOF_FIELD = 0,
    BOF_MP_INF = 1,
    BOF_NO_SKL = 2,
    BOF_NO_FND = 3,  // never chosen as a target
    BOF_TOP_ND = 4,
    BOF_BX_LCK = 5,  // collides with nobody
    BOF_BOSS = 6,
    BOF_SELF = 7,
    BOF_CALL = 8,
    BOF_RELIFE = 11,
    BOF_IDLE_MOV = 18,
    BOF_GJ_ATK = 21,
    BOF_GOD = 22,  // invincible
    BOF_CCW_ON = 25,
    BOF_SYS_ATR = 26,
};

inline constexpr int32_t MAX_DRESS = 72;  // highest dress of the castle archers,
inline constexpr int32_t NUM_DRESS = 6;   // and how many form a group

/// Eight directions; up the screen is the front.
enum BattleFacing : int32_t {
    FACE_TO_NN = 0,
    FACE_TO_FF = 1,
    FACE_TO_FR = 2,
    FACE_TO_RR = 3,
    FACE_TO_BR = 4,
    FACE_TO_BB = 5,
    FACE_TO_FL = 6,
    FACE_TO_LL = 7,
    FACE_TO_BL = 8,
};

struct NpcFacing {
    int32_t face = FACE_TO_NN;
    bool mirrored = false;
};

/// Art exists for the right half only; the left half mirrors it.
NpcFacing make_npc_face_dir(double x, double y);
