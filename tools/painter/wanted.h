#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

/// The picture paths that layouts and tables name: each must be painted, by the last rule if by none before it.
std::set<std::string> wanted_pictures(const std::vector<std::filesystem::path>& folders);
