/*
 * Unpacks a zip with libarchive, entry by entry, within limits on bytes, entries and folders. Each
 * name and kind is checked before anything is made for it; then come its folders, then its
 * content. write_entry and make_folders count the limits down by reference, so they hold for the
 * archive as a whole. The first trouble ends the work with a text.
 */
#include "device/archive.h"

#include <archive.h>
#include <archive_entry.h>

#include <fstream>
#include <memory>

#include "base/files.h"

namespace fs = std::filesystem;

namespace {

using Archive = std::unique_ptr<archive, decltype(&archive_read_free)>;

/// Writes one entry's content; false when the archive is broken, the disk full, or the room used up.
bool write_entry(archive* from, const fs::path& path, uint64_t& room) {
    std::ofstream file(path, std::ios::binary);
    const void* bytes = nullptr;
    size_t size = 0;
    la_int64_t offset = 0;
    int result = ARCHIVE_OK;
    while ((result = archive_read_data_block(from, &bytes, &size, &offset)) == ARCHIVE_OK) {
        // Compared before subtracting, since room is unsigned and would wrap around. What counts
        // is the unpacked data itself, whatever size the entry claims.
        if (size > room) return false;
        room -= size;
        file.seekp(offset);
        file.write(static_cast<const char*>(bytes), static_cast<std::streamsize>(size));
    }
    // Only the end of the entry's data is a good end. The flush makes a full disk show here, as
    // the stream's destructor would swallow it.
    return result == ARCHIVE_EOF && file.flush();
}

/// Makes the folder with all above it, one by one: a single name can hold two thousand.
bool make_folders(const fs::path& inside, const fs::path& name, int& room) {
    fs::path folder = inside;
    for (const fs::path& piece : name) {
        folder /= piece;
        std::error_code error;
        // Only a newly made folder counts: "a/b" and then "a/c" use up three. With none left, the
        // next new one brings room to -1.
        if (fs::create_directory(folder, error) && --room < 0) return false;
    }
    return true;
}

}  // namespace

std::string unpack_archive(const fs::path& zip, const fs::path& folder, const std::function<bool(double)>& go_on,
                           const ArchiveLimits& limits) {
    const Archive from(archive_read_new(), archive_read_free);
    archive_read_support_format_zip_seekable(from.get());  // asks for the list at the end: nothing is cut off
    if (archive_read_open_filename(from.get(), zip.c_str(), 1 << 16) != ARCHIVE_OK) return "no zip";

    std::error_code error;
    // The added byte keeps the divisor above zero.
    const auto whole = static_cast<double>(fs::file_size(zip, error)) + 1;
    fs::create_directories(folder, error);
    uint64_t room = limits.bytes;
    int files = 0, folders = limits.folders;
    archive_entry* entry = nullptr;
    int result = ARCHIVE_OK;
    while ((result = archive_read_next_header(from.get(), &entry)) == ARCHIVE_OK) {
        const char* text = archive_entry_pathname_utf8(entry);
        const std::string name = text ? text : "";
        const auto kind = archive_entry_filetype(entry);
        if (!is_safe_name(name) || (kind != AE_IFREG && kind != AE_IFDIR)) return "unsafe entry " + name;
        // Entries for folders count here as well.
        if (++files > limits.files) return "too many files";
        const fs::path path = folder / name;
        const fs::path within = name;
        if (!make_folders(folder, kind == AE_IFDIR ? within : within.parent_path(), folders)) return "too many folders";
        if (kind == AE_IFDIR) continue;
        if (!write_entry(from.get(), path, room)) return "broken or too large at " + name;
        // Filter -1 counts bytes of the zip itself, not unpacked ones, to match whole.
        if (!go_on(100 * static_cast<double>(archive_filter_bytes(from.get(), -1)) / whole)) return "stopped";
    }
    if (result != ARCHIVE_EOF) return "broken";
    return files > 0 ? "" : "empty";
}
