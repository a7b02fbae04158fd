#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Where the client finds its resources: by names such as "tables/Config_Unit.csv", in folders that are searched in
/// order. Downloaded packages come first, the content that was built with the client last.
class ResourceFiles {
public:
    void add_folder(const std::filesystem::path& folder, bool first = false);
    void remove_folder(const std::filesystem::path& folder);

    /// The file behind a name, or none. Names never lead out of the folders.
    std::optional<std::filesystem::path> find(std::string_view name) const;
    std::string read(std::string_view name) const;  // whole; "" where there is none
    std::vector<std::string> list(std::string_view folder, std::string_view ending) const;  // names, sorted

private:
    std::vector<std::filesystem::path> folders_;
};

ResourceFiles& resource_files();

/// Adds what was built with this program: the content that was made out of the sources, then what people wrote.
void open_built_content();

std::string read_file(const std::filesystem::path& path);
/// Writes beside the file first and then swaps, so that a crash or an empty battery leaves the old or the new one, never
/// half of it.
bool write_file(const std::filesystem::path& path, std::string_view content);

/// Whether a name from outside stays below the folder that it is put in: no root, no "..", no drive, no backslash.
bool is_safe_name(std::string_view name);
