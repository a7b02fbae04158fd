#include <gtest/gtest.h>

#include "base/files.h"
#include "score.h"

TEST(Scores, TellWhereSomethingIsWrong) {
    const auto folder = std::filesystem::path(testing::TempDir()) / "scores";
    const std::string file = (folder / "a.txt").string();
    const std::pair<std::string, std::string> cases[] = {
        {"saw 440 to A4 at 0 for 0.1 loud 0.2", ""},
        {"sow 440 at 0", "there is no instrument 'sow'. Is it 'saw'?"},
        {"saw H3 at 0", "'H3' is no note. Notes are such as A4, F#3 or Bb2"},
        {"saw 440 lout 0.2", "'lout' sets nothing. Is it 'loud'?"},
        {"saw 440 loud much", "'much' is no number"},
        {"saw 440 loud", "behind 'loud' a number is missing"},
        {"sound horn levl -20", "'levl' sets nothing. Is it 'level'?"},
        {"sound click", "'click' is taken by " + file + ":2"},
    };
    for (const auto& [written, told] : cases) {
        write_file(folder / "a.txt", "# a note\nsound click level -27\n" + written);
        std::set<std::string> faults;
        read_scores(folder, faults);
        EXPECT_EQ(faults, told.empty() ? std::set<std::string>() : std::set{file + ":3: " + told});
    }
    std::filesystem::remove_all(folder);
}
