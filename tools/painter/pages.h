#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "recipes.h"

/// Paints pictures into pages and writes the index that the client reads.
///
/// The pages of the last run are the cache: what was painted from the same drawing is taken from there.
///
/// Returns how many pictures were painted anew.
int paint_pages(const std::vector<Picture>& pictures, const std::filesystem::path& folder,
                std::set<std::string>& faults);
