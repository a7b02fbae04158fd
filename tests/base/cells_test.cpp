#include <gtest/gtest.h>

#include "base/cells.h"
#include "base/csv.h"
#include "base/game_text.h"
#include "base/owner.h"
#include "base/text.h"

TEST(Cells, LeaveOutWhatIsNoNumber) {
    EXPECT_EQ(split_strs_to_number("1,,x, 0x10 ,3", ','), (std::vector<double>{1, 16, 3}));
    EXPECT_EQ(get_id_count_arry("1001,5|1002|1003,2,9|x,5,6|"), (std::vector<ItemCount>{{1001, 5}, {1003, 2}, {5, 6}}));
    EXPECT_EQ(get_id_count_arry("7||8,1|", ShortEntry::Keep), (std::vector<ItemCount>{{7, 0}, {}, {8, 1}}));
}

TEST(Cells, NameAnimations) {
    JexCsvUtil csv;
    csv.LoadCsvBuffer("anim\nboss\nboss|idle\nboss|\n\"\"\n");
    const auto animation = [&](int row) { return get_csv_skeleton(csv.row(row), "anim").mAnim; };
    EXPECT_EQ(animation(0), "boss");
    EXPECT_EQ(animation(1), "idle");
    EXPECT_EQ(animation(2), "");
    EXPECT_EQ(animation(3), "");
}

TEST(GameText, FallsBackToTheCodesOwnWords) {
    set_text_records([](int32_t id) { return std::string_view(id == 7 ? "第%d关" : ""); });
    EXPECT_EQ(format_game_text(7, "stage %d", {12}), "第12关");
    EXPECT_EQ(format_game_text(1047, "%02d月%02d日", {3, 7}), "03月07日");
    EXPECT_EQ(get_game_text("Oth1", "default"), "default");
    EXPECT_EQ(get_game_text(1), "");
    renew_session();
}

TEST(Text, ReadsMarksOfRichTexts) {
    const auto picture = StrToTable("{tp = 'img' , img = \"common/gem.png|50|50\", n=4 ,}");
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->at("img"), "common/gem.png|50|50");
    EXPECT_EQ(picture->at("n"), "4");
    EXPECT_TRUE(StrToTable("{}")->empty());
    for (const char* broken : {"", "{", "tp", "{tp}", "{tp='x}", "{tp='x' y}", "{='x'}", "{tp=}", "{0xff0000攻击=1}"}) {
        EXPECT_FALSE(StrToTable(broken)) << broken;
    }
    EXPECT_EQ(UrlDecode("%7b%7D%20b+c%2B%zz%4"), "{} b+c+%zz%4");
    EXPECT_EQ(get_str_real_len("ab\xff中"), 2);
}
