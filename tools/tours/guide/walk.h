#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "report.h"

struct Walk {
    int width = 540, height = 960;
    std::filesystem::path folder;   // for the pictures; none: nothing is drawn
    std::vector<std::string> only;  // pieces of the visits' names; none: all
    bool seeks_leftovers = true;
    bool compares = false;         // each screen's time with plain work
    size_t share = 1, shares = 1;  // the second of four, say: tests see all together, side by side

    std::string size() const { return std::to_string(width) + "x" + std::to_string(height); }
};

/// Plays the client on one screen, through all the visits that are asked for.
void walk(const Walk& wish, Report& report);

struct WantedVisit {
    std::string name, file;
    bool newcomer = false;
};

/// Plays one visit against the wrong server, as a latecomer (latecomer.h), or with a window that stays open
/// (left_open.h), and says what is wrong; "" for nothing. The same seed goes the same way. Afterwards the game is fit
/// for nothing more.
enum class Trial { WrongServer, PayTooLate, LeftOpen };
using Ordeal = std::function<std::string(const std::string& visit, uint64_t seed)>;

/// Enters the hall as the player of this visit, with true answers, and calls back there. Nothing in it runs beside the
/// main thread, so that the program can be forked. False where the hall doesn't come.
bool await_ordeals_in_hall(Trial trial, const WantedVisit& who, const std::function<void(const Ordeal&)>& in_hall);

std::vector<WantedVisit> wanted_visits(const Walk& wish);  // but for the login's, which has no hall to go back to
