#include "device/installed.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <vector>

#include "base/files.h"
#include "base/log.h"
#include "base/text.h"
#include "device/app_life.h"
#include "device/storage.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kVersion = "version-", kPart = "part-", kSize = ".size";

fs::path packages() { return storage_folder() / "packages"; }

int version_of(const fs::path& folder) {
    const std::string name = folder.filename().string();
    if (!name.starts_with(kVersion)) return 0;
    return static_cast<int>(to_integer(std::string_view(name).substr(kVersion.size())).value_or(0));
}

std::vector<fs::path> installed() {
    std::vector<fs::path> all;
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(packages(), error)) {
        const std::string name = entry.path().filename().string();
        if (name.starts_with(kVersion) || name.starts_with(kPart)) all.push_back(entry.path());
    }
    std::ranges::sort(all, {}, [](const fs::path& path) { return std::pair(version_of(path), path.string()); });
    return all;
}

/// What lies in a package: "3004 files, 58211345 bytes".
std::string size_up(const fs::path& folder) {
    std::error_code error;
    int files = 0;
    uintmax_t bytes = 0;
    for (const auto& entry : fs::recursive_directory_iterator(folder, error)) {
        if (!entry.is_regular_file(error) || entry.path().filename() == kSize) continue;
        ++files;
        bytes += entry.file_size(error);
    }
    return std::to_string(files) + " files, " + std::to_string(bytes) + " bytes";
}

/// All that was unpacked, at once: file by file would take minutes.
void flush_to_disk(const fs::path& folder) {
    const int there = open(folder.c_str(), O_RDONLY | O_CLOEXEC);
    if (there < 0) return;
    syncfs(there);
    close(there);
}

void remove_packages() {
    std::error_code error;
    for (const fs::path& folder : installed()) fs::remove_all(folder, error);
}

void forget_packages_of_other_builds() {
    const fs::path mark = packages() / "build.txt";
    if (read_file(mark) == LCGetBuildVer()) return;
    remove_packages();
    write_file(mark, LCGetBuildVer());
}

}  // namespace

void forget_broken_packages() {
    const auto all = installed();
    const auto is_broken = [](const fs::path& folder) { return read_file(folder / kSize) != size_up(folder); };
    const auto is_broken_version = [&](const fs::path& folder) { return version_of(folder) > 0 && is_broken(folder); };
    const bool no_versions = std::ranges::any_of(all, is_broken_version);  // they build on each other
    for (const fs::path& folder : all) {
        if (version_of(folder) > 0 ? !no_versions : !is_broken(folder)) continue;
        log_line("forget_broken_packages", folder.filename().string());
        std::error_code error;
        fs::remove_all(folder, error);
    }
    if (no_versions) write_stored(kInstalledVersion, "");
}

void open_installed_packages() {
    forget_packages_of_other_builds();
    for (const fs::path& folder : installed()) resource_files().add_folder(folder, true);
}

std::vector<FileLayer> layers_of(std::string_view name) {
    const std::vector<fs::path> folders = installed();
    ResourceFiles build = resource_files();
    for (const fs::path& folder : folders) build.remove_folder(folder);
    std::vector<FileLayer> layers;
    if (const auto own = build.find(name)) layers.push_back({*own});
    if (!layers.empty() && resource_files().find(name) == layers.front().file) return layers;
    std::error_code error;
    for (const fs::path& folder : folders) {
        if (fs::is_regular_file(folder / name, error)) layers.push_back({folder / name, true});
    }
    return layers;
}

void forget_packages() {
    remove_packages();
    write_stored(kInstalledVersion, "");
}

fs::path downloads_folder() { return storage_folder() / "downloads"; }

void drop_unfinished_downloads() {
    std::error_code error;
    fs::remove_all(downloads_folder(), error);
}

bool install_package(const fs::path& unpacked, const std::string& key, int version) {
    const std::string name = version > 0 ? std::string(kVersion) + std::to_string(version) : std::string(kPart) + key;
    if (!is_safe_name(name)) return false;
    const fs::path place = packages() / name, old = packages() / ("old-" + name);
    forget_packages_of_other_builds();
    std::error_code error;
    fs::create_directories(packages(), error);
    fs::remove_all(old, error);
    write_file(unpacked / kSize, size_up(unpacked));
    flush_to_disk(unpacked);
    fs::rename(place, old, error);  // there may be none
    fs::rename(unpacked, place, error);
    if (error) {
        log_line("install_package", {{"key", key}, {"error", error.message()}});
        fs::rename(old, place, error);
        return false;
    }
    fs::remove_all(old, error);
    return true;
}

bool is_part_installed(const std::string& key) {
    std::error_code error;
    return fs::is_directory(packages() / (std::string(kPart) + key), error);
}

std::string getfilename(std::string_view address) {
    address = address.substr(0, address.find_first_of("?#"));
    if (const size_t slash = address.rfind('/'); slash != address.npos) address.remove_prefix(slash + 1);
    if (const size_t dot = address.rfind('.'); dot != address.npos && dot > 0) address = address.substr(0, dot);
    return std::string(address);
}
