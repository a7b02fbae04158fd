#pragma once

#include <cstdint>
#include <string>

#include "common/cells/player_row.h"
#include "tables/battle_config.h"

struct ArenaRecord;

// The screens that both arenas have. An `arena` is its kind of battle: BAT_KND_PvP1 or BAT_SKND_PvP1.

enum class RankPage { RANK = 1, AWARD = 2 };

void create_arena_entry(int32_t arena);
void createArenaRankView(int32_t arena, RankPage page);
void createArenaBatRecord(int32_t arena);
void createPVPHurtView(const ArenaRecord& record);

/// Marks a full screen as one that makes room for battles and for the editor.
void hide_during_duels(Node& view);
void show_arena_views(bool shown);  // those, and the territory behind them

// How players are written.
void show_head(PlayerIconNode& icon, const HeadDT& head, int64_t player = 0);  // with an id, a touch opens his card
std::string rank_or_none(int32_t rank);
std::string duel_power_text(int64_t power);
