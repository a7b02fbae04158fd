#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "base/owner.h"
#include "base/random.h"
#include "tests/unseen.h"

namespace {

/// A test throws the same dice at every run; SEED=7 gives it others.
class SameDice : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        const char* seed = std::getenv("SEED");
        seed_random(seed ? std::strtoull(seed, nullptr, 10) : 1);
    }
};

}  // namespace

/// Every run of tests has a home of its own: it finds nothing of an earlier run, and leaves alone what the developer
/// has saved as a player.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    work_unseen();
    const auto home = std::filesystem::temp_directory_path() / ("castle-home-" + std::to_string(getpid()));
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    setenv("TZ", std::getenv("ZONE") ? std::getenv("ZONE") : "UTC0", 1);
    testing::UnitTest::GetInstance()->listeners().Append(new SameDice);

    const int result = RUN_ALL_TESTS();

    renew_session();
    app().end();  // writes its settings
    std::error_code ignored;
    std::filesystem::remove_all(home, ignored);
    return result;
}
