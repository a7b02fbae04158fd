#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "device/download.h"

/// What the web service offers this build: newer resources, or a newer build.
struct VersionOffer {
    std::vector<PackageFile> packages;  // of resources, from the lowest version up
    std::string app_page;  // not empty: the build is too old, and here is the new one; no package counts then
    bool any() const { return !app_page.empty() || !packages.empty(); }
};

/// Reads "VerInf.csv": a row for each build (AppVer) and resource version (ResVer), with the package's address (ResUrl,
/// and where known Sha256 and Size) or the page of a new build (AppUrl).
///
/// An empty file offers nothing, and a column that nobody needs yet may be left out. None where the text is no such
/// table: an error page that came with a friendly status, say.
std::optional<VersionOffer> read_version_file(std::string text, std::string_view build, int32_t installed);

/// The page of a new build, whatever resources are installed: the one named for this build, else the file's last. ""
/// where it names none.
std::string find_app_page(std::string text, std::string_view build);
