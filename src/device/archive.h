#pragma once

#include <filesystem>
#include <functional>
#include <string>

struct ArchiveLimits {
    uint64_t bytes = 2ull << 30;  // unpacked
    int files = 100'000, folders = 10'000;
};

/// Unpacks a zip that came from outside into an empty folder. "" when all is there; else what is wrong with it: no
/// zip, broken, too large, or with names and links that lead out of the folder. What was unpacked until then stays,
/// so the caller unpacks aside and throws the folder away.
std::string unpack_archive(const std::filesystem::path& zip, const std::filesystem::path& folder,
                           const std::function<bool(double percent)>& go_on, const ArchiveLimits& limits = {});
