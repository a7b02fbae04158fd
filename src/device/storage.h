#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// The one folder that the client writes to. Everybody names files in it barely: "MyPackInf.jsn".
const std::filesystem::path& storage_folder();

/// Chosen once at start, before anything is read. Without a choice it is the system's place for a player's data.
void set_storage_folder(const std::filesystem::path& folder);

/// At start: from now on the folder is this client's alone, and no other user of the device looks into it. False where
/// another client has it, whose settings and account would get lost between the two.
bool take_storage();

std::string read_stored(std::string_view name);  // "" where there is none
bool write_stored(std::string_view name, std::string_view text);

/// Small texts that belong to the installed resources, such as their version.
inline std::string LCReadFromBuild(std::string_view name) { return read_stored(name); }
inline bool LCWriteToBuild(std::string_view text, std::string_view name) { return write_stored(name, text); }
