#include "device/client_files.h"

#include <cstdlib>
#include <filesystem>

#include "base/files.h"
#include "device/installed.h"

namespace fs = std::filesystem;

void open_client_files() {
    std::error_code error;
    fs::path build = fs::read_symlink("/proc/self/exe", error).parent_path();
    while (build.has_relative_path() && !fs::exists(build / "made", error)) build = build.parent_path();
    resource_files().add_folder(build / "made");                   // tables and pictures, out of the sources
    resource_files().add_folder(build.parent_path() / "content");  // layouts and what else people write themselves
    open_installed_packages();
    if (const char* first = std::getenv("CASTLE_CONTENT")) resource_files().add_folder(first, true);
}
