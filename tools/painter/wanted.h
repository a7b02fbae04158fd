#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "recipes.h"

/// Whatever the layouts or tables of a folder name has to be painted. What isn't is a fault where it is named first,
/// and so is a layout that can't be read.
void seek_unpainted(const std::filesystem::path& folder, const std::vector<Picture>& painted,
                    std::set<std::string>& faults);
