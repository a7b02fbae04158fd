#pragma once

#include "base/files.h"
#include "base/owner.h"
#include "device/digest.h"
#include "device/storage.h"

/// A storage folder of the test's own, with everything that reads from it made anew.
struct TestStorage {
    TestStorage() {
        restart();
        set_storage_folder(folder);
    }
    ~TestStorage() {
        restart();
        std::error_code error;
        std::filesystem::remove_all(folder, error);
    }

    /// As if the client had ended and started.
    void restart() const {
        renew_session();
        app().end();
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("castle-test-" + random_digits(8));
};
