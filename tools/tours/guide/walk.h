#pragma once

#include <filesystem>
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
