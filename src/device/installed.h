#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

/// The resource packages that were downloaded. Each lies in a folder of its own and comes before what was built with
/// the client; of the client's newer versions the highest comes first.

/// Puts all installed packages in the search path. Those that another build of the client has fetched are removed: they
/// would hide the newer files that this one brought along.
void open_installed_packages();

/// A file that they may add to: the build's, then theirs, the newest last. One that lies before all packages is alone.
struct FileLayer {
    std::filesystem::path file;
    bool downloaded = false;
};
std::vector<FileLayer> layers_of(std::string_view name);

/// Back to what was built with the client: the next start fetches everything anew.
void forget_packages();

/// At start, before they are opened: a device that ran out of power, or a disk that fails, leaves packages with empty
/// files. They hide what the client brought along, so no start would get as far as to fetch them anew.
void forget_broken_packages();
/// Where the version of the installed resources stands, below `storage_folder()`.
inline constexpr std::string_view kInstalledVersion = "CurVerRes.txt";

/// Where packages are fetched and unpacked before they count.
std::filesystem::path downloads_folder();
/// At start: an app that was killed has left there what it was fetching.
void drop_unfinished_downloads();

/// Takes a folder that was unpacked aside as this package, in place of an earlier one of its name. `version` is 0 for
/// a part of the client that comes later, above 0 for a newer version of its resources.
bool install_package(const std::filesystem::path& unpacked, const std::string& key, int version);
bool is_part_installed(const std::string& key);

/// What a package is known by: the file name of its address without folder and last extension.
std::string getfilename(std::string_view address);
