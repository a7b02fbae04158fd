#include "base/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <set>

#include "base/owner.h"

namespace fs = std::filesystem;

void ResourceFiles::add_folder(const fs::path& folder, bool first) {
    remove_folder(folder);
    folders_.insert(first ? folders_.begin() : folders_.end(), folder);
}

void ResourceFiles::remove_folder(const fs::path& folder) { std::erase(folders_, folder); }

std::optional<fs::path> ResourceFiles::find(std::string_view name) const {
    if (!is_safe_name(name)) return std::nullopt;
    for (const fs::path& folder : folders_) {
        std::error_code error;
        if (const fs::path path = folder / name; fs::is_regular_file(path, error)) return path;
    }
    return std::nullopt;
}

std::string ResourceFiles::read(std::string_view name) const {
    const auto path = find(name);
    return path ? read_file(*path) : "";
}

std::vector<std::string> ResourceFiles::list(std::string_view folder, std::string_view ending) const {
    std::set<std::string> names;
    if (!is_safe_name(folder)) return {};
    for (const fs::path& root : folders_) {
        std::error_code error;
        for (const auto& entry : fs::directory_iterator(root / folder, error)) {
            const std::string name = entry.path().filename().string();
            if (name.ends_with(ending) && entry.is_regular_file(error)) names.insert(std::string(folder) + "/" + name);
        }
    }
    return {names.begin(), names.end()};
}

ResourceFiles& resource_files() { return app().get<ResourceFiles>(); }

void open_built_content() {
    std::error_code error;
    fs::path build = fs::read_symlink("/proc/self/exe", error).parent_path();
    while (build.has_relative_path() && !fs::exists(build / "made/tables", error)) build = build.parent_path();
    if (!build.has_relative_path()) return;
    resource_files().add_folder(build / "made");
    resource_files().add_folder(build.parent_path() / "content");
}

std::string read_file(const fs::path& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return "";
    const auto size = file.tellg();
    std::string content(size > 0 ? static_cast<size_t>(size) : 0, '\0');
    file.seekg(0);
    file.read(content.data(), static_cast<std::streamsize>(content.size()));
    content.resize(static_cast<size_t>(std::max<std::streamsize>(file.gcount(), 0)));
    return content;
}

namespace {

/// What a file holds may wait in the system's memory for half a minute.
bool flush_to_disk(const fs::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool done = file >= 0 && fsync(file) == 0;
    if (file >= 0) close(file);
    return done;
}

}  // namespace

bool write_file(const fs::path& path, std::string_view content) {
    std::error_code error;
    if (path.has_parent_path()) fs::create_directories(path.parent_path(), error);
    fs::path aside = path;
    aside += ".new";
    {
        std::ofstream file(aside, std::ios::binary | std::ios::trunc);
        file.write(content.data(), static_cast<std::streamsize>(content.size()));
        if (!file.flush()) return false;
    }
    if (!flush_to_disk(aside)) return false;
    fs::rename(aside, path, error);
    return !error;
}

bool is_safe_name(std::string_view name) {
    if (name.empty() || name.front() == '/') return false;
    if (name.find('\0') != std::string_view::npos || name.find_first_of("\\:") != std::string_view::npos) return false;
    for (const fs::path& piece : fs::path(name)) {
        if (piece == "..") return false;
    }
    return true;
}
