#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "base/files.h"
#include "base/owner.h"

/// A session whose tables are a few lines of text: `write("tables/Config_Item.csv", "ItemID,…\n1,…\n")`, then load.
struct TableFiles : testing::Test {
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tables" + std::to_string(getpid()));

    TableFiles() {
        renew_session();
        resource_files().add_folder(folder, true);
    }
    ~TableFiles() override {
        resource_files().remove_folder(folder);
        std::filesystem::remove_all(folder);
        renew_session();
    }

    void write(std::string_view file, std::string_view text) { write_file(folder / file, text); }
};
