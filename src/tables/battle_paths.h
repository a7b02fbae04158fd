#pragma once

#include <string>
#include <string_view>

/// Where the tables lie that a battle reads when it starts. Cells name them without folder and ending; an empty cell
/// means that there is none.
inline std::string battle_table(std::string_view folder, std::string_view name) {
    return name.empty() ? "" : "tables/" + std::string(folder) + std::string(name) + ".csv";
}

/// Waves of monsters; a folder among them ends with a slash.
inline std::string wave_table(std::string_view folder, std::string_view name) {
    return battle_table("cfgPVE/waves/" + std::string(folder), name);
}
