#include "device/storage.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

#include "base/files.h"
#include "base/log.h"

namespace fs = std::filesystem;

namespace {

fs::path player_data_folder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && *data == '/') return fs::path(data) / "castle-client";
    const char* home = std::getenv("HOME");
    return fs::path(home && *home ? home : ".") / ".local/share/castle-client";
}

fs::path& chosen() {
    static fs::path folder;
    return folder;
}

bool allowed(std::string_view name) {
    if (is_safe_name(name)) return true;
    log_line("Storage", {{"name", name}}, "no file of ours");
    return false;
}

}  // namespace

const fs::path& storage_folder() {
    if (chosen().empty()) chosen() = player_data_folder();
    return chosen();
}

void set_storage_folder(const fs::path& folder) { chosen() = folder; }

bool take_storage() {
    std::error_code error;
    fs::create_directories(storage_folder(), error);
    fs::permissions(storage_folder(), fs::perms::owner_all, error);
    const int lock = open((storage_folder() / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;  // until the program ends
    close(lock);
    return false;
}

std::string read_stored(std::string_view name) { return allowed(name) ? read_file(storage_folder() / name) : ""; }

bool write_stored(std::string_view name, std::string_view text) {
    return allowed(name) && write_file(storage_folder() / name, text);
}
