#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "report.h"

struct Walk {
    int width = 540, height = 960;
    std::filesystem::path folder;   // for the pictures; none: nothing is drawn
    std::vector<std::string> only;  // pieces of the visits' names; none: all
    bool seeks_leftovers = true;

    std::string size() const { return std::to_string(width) + "x" + std::to_string(height); }
};

/// Plays the client on one screen, through all the visits that are asked for.
void walk(const Walk& wish, Report& report);

/// Plays one visit against the wrong server, with a new client and a new account. The same seed goes the same way.
void walk_with_wrong_server(const std::string& visit, uint64_t seed, Report& report);

/// The names of the visits that are asked for, by the file that they stand in.
std::map<std::string, std::vector<std::string>> wanted_visits(const Walk& wish);
