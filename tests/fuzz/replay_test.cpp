#include <gtest/gtest.h>

#include "base/files.h"
#include "fuzz/targets.h"

TEST(Fuzz, InputsThatOnceFailed) {
    for (const FuzzTarget& target : fuzz_targets()) {
        int tried = 0;
        for (const auto& entry : std::filesystem::directory_iterator("tests/fuzz/inputs/" + std::string(target.name))) {
            SCOPED_TRACE(entry.path().string());
            target.read(read_file(entry.path()));
            ++tried;
        }
        EXPECT_GT(tried, 0) << target.name;
    }
}
