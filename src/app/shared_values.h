#pragma once

#include <cmath>

// Numbers that several screens share. Colours and text styles are in content/theme.json.

inline constexpr int UNION_NM_MAX = 7;   // characters in the name of a player or a guild
inline constexpr int FAST_ROLE_LVL = 4;  // from this level on battles can be sped up

inline constexpr auto UIAniPath = "atlres/uiskle/";  // the moving pictures of screens

/// What lies before what, in the hall and on the battlefield: larger is in front.
enum ZOrder : int {
    ZORDER_GAME_POP = 2000,
    MAX_Z_LOCAL = 4500,
    MAX_Z_ORDER = 5500,
    HERO_Z_ORDER = 5600,  // heroes on the castle's wall
    MASK_Z_ORDER = 8000,  // dims the field while units are placed
    FLAG_Z_ORDER = 8100,  // below the unit that is being placed
    TOPH_Z_ORDER = 8200,  // that unit
    DRAG_Z_ORDER = 9600,  // whatever hangs on the finger
    Z_HALL_TOP = 9700,
    Z_HALL_LRBT = 9800,  // the hall's left, right and bottom parts
};

/// Whoever stands lower on the screen stands in front.
inline int cal_z_by(double y) { return static_cast<int>(std::floor(static_cast<int>(MAX_Z_ORDER) - y)); }
inline int cal_scn_z_by(double y) { return static_cast<int>(std::floor(static_cast<int>(MAX_Z_LOCAL) - y)); }

/// What a cell says of the thing in it.
enum NodeState : int {
    NS_NORMAL = 0,
    NS_SELELCT = 1,  // chosen
    NS_LOCK = 2,
    NS_SOLD = 3,  // sold out
    NS_GOT = 4,   // taken
    NS_AGIN = 5,  // can be taken once more
};

/// Leaderboards: progress in the campaign, in the endless tower, then the scores of the four camps.
enum RankType : int { RANK_TYPE1 = 1, RANK_TYPE2, RANK_TYPE3, RANK_TYPE4, RANK_TYPE5, RANK_TYPE6 };
