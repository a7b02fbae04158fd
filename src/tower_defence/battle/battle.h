#pragma once

#include "app/screen.h"
#include "battle/course/course.h"

class QvTeamTd;
struct QvTdLvCFG;

inline constexpr float TD_SCN_H = 2694;  // maps are so high; every screen sees their middle
inline float get_td_more_h() { return TD_SCN_H - get_real_height(); }  // half of it lies above, half below

/// Whether the level may not be fought now; the player is told why.
bool is_td_join_limit(const QvTdLvCFG* level);

/// Its map and its waves; the player is told what is missing. Before the server hears of the battle.
bool can_read_level(const QvTdLvCFG& level);

/// What the server is asked for.
QvBatArg td_battle_of(const QvTdLvCFG& level);

/// Opens the battle that the server has accepted. False where the level lacks something, or another battle is open.
bool create_towerd_main(const QvTdLvCFG* level, const QvTeamTd& team, const BatMsgSCStart& accepted,
                        BattleEndCall on_end);
