#pragma once

#include <filesystem>

#include "base/files.h"

/// Lets a test use the game's own content: what was made beside the test's program, then what people wrote.
inline void use_game_content() {
    namespace fs = std::filesystem;
    for (fs::path folder = fs::read_symlink("/proc/self/exe").parent_path(); folder.has_relative_path();
         folder = folder.parent_path()) {
        if (!fs::exists(folder / "made/tables")) continue;
        resource_files().add_folder(folder / "made");
        resource_files().add_folder(folder.parent_path() / "content");
        return;
    }
}
