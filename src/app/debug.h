#pragma once

#include <string_view>

/// What helps people who make the game. The switches are settings of the player's own group, so each login has its own.
bool debug_on();  // the profile has the switch
bool is_debug();  // it is on: every feature counts as open, battles have buttons of their own, game masters' commands work
inline bool is_design_debug() { return is_debug(); }  // designers' displays in battle

/// How the next player finds the switch who enters the game: `./run --debug`.
void begin_with_debug(bool on);
/// He enters. Players' builds have no such switch.
void prepare_debug_switch();

/// Whoever writes the developers' word into world chat, behind a backslash, brings their buttons up or hides them. True
/// where the line was that word: then nobody else shall read it. Players' builds know no such word.
bool run_chat_command(std::string_view line);

/// The battle's extra displays, one by one.
enum DebugDisplay : int {
    DBST_NONE = 0,
    DBST_GRIDS = 1,  // the grid that units are looked up by
    DBST_CLIP = 2,   // the lines that bound the fight
    DBST_POS = 3,    // places of objects
    DBST_HIDE = 4,   // without its units
    DBST_SKLA = 5,   // targets of active skills
    DBST_HPTXT = 7,  // life as a number
    DBST_PEACE = 8,  // nobody fights
    DBST_EFFZ = 9,   // effects lie on the ground, behind the units
    DBST_INF = 10,   // the campaign's panel
};
void EnableDebugOf(int display, bool on);
bool is_debug_of(int display);
