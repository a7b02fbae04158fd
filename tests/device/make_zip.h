#pragma once

#include <archive.h>
#include <archive_entry.h>

#include <string>
#include <vector>

struct ZipEntry {
    std::string name, content;
    bool link = false;
};

inline std::string make_zip(const std::vector<ZipEntry>& entries) {
    std::string zip(1 << 20, '\0');
    size_t used = 0;
    archive* out = archive_write_new();
    archive_write_set_format_zip(out);
    archive_write_open_memory(out, zip.data(), zip.size(), &used);
    for (const ZipEntry& one : entries) {
        archive_entry* entry = archive_entry_new();
        archive_entry_set_pathname(entry, one.name.c_str());
        archive_entry_set_filetype(entry, one.link ? AE_IFLNK : AE_IFREG);
        archive_entry_set_perm(entry, 0644);
        if (one.link) {
            archive_entry_set_symlink(entry, one.content.c_str());
        } else {
            archive_entry_set_size(entry, static_cast<la_int64_t>(one.content.size()));
        }
        archive_write_header(out, entry);
        if (!one.link) archive_write_data(out, one.content.data(), one.content.size());
        archive_entry_free(entry);
    }
    archive_write_close(out);
    archive_write_free(out);
    return zip.substr(0, used);
}
