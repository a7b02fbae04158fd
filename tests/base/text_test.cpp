#include <gtest/gtest.h>

#include <ctime>

#include "base/csv.h"
#include "base/format.h"
#include "base/json.h"
#include "base/json_text.h"
#include "base/lists.h"
#include "base/text.h"

TEST(Text, SplitsAsTablesExpect) {
    const std::vector<std::string_view> kept = {"5", "", "7"};
    EXPECT_EQ(string_split("5||7", '|'), kept);
    EXPECT_EQ(string_split("5|", '|').size(), 1u);
    EXPECT_TRUE(string_split("", '|').empty());

    using Pieces = std::vector<std::string_view>;
    EXPECT_EQ(string_split("%s加入了%s!%s", "%s"), (Pieces{"", "加入了", "!"}));
    EXPECT_EQ(string_split("攻击：5", "："), (Pieces{"攻击", "5"}));
    EXPECT_EQ(string_split("ab", ""), Pieces{"ab"});
    EXPECT_EQ(string_split_ex("1,2|3", '|', ','), (std::vector<Pieces>{{"1", "2"}, {"3"}}));
}

TEST(Text, JsonFromOutsideCanAlwaysBeAsked) {
    EXPECT_EQ(jsonDecode("%7b%22n%22:%2212%22%7d", UrlCoded::Yes)["n"].number(), 12);
    for (const char* text : {"", "7", "{broken"}) EXPECT_EQ(jsonEncode(jsonDecode(text)), "{}") << text;
    EXPECT_TRUE(decodeJson("%7b%7d", UrlCoded::Yes));
    for (const char* text : {"", "[1,2]", " {}", "{a}"}) EXPECT_FALSE(decodeJson(text)) << text;
}

TEST(Lists, ComeOutOfMapsAndJoin) {
    const std::map<int, char> letters{{1, 'a'}, {2, 'b'}};
    EXPECT_EQ(get_Nkey_table<true>(letters), (std::vector{1, 2}));
    std::vector<char> list{'x'};
    merge_to_arry(get_Nkey_table(letters), list, true);
    merge_to_arry(list, list);
    EXPECT_EQ(std::string(list.begin(), list.end()), "baxbax");
}

TEST(Text, BrokenUtf8AlwaysMovesOn) {
    for (const std::string_view text : {"\xe4\xb8", "\xff\xff", "\xf8\x88\x80\x80\x80", "a\xc0\xafz", "\xed\xa0\x80"}) {
        Utf8Reader reader(text);
        size_t steps = 0;
        while (!reader.at_end() && steps < 10) reader.next(), ++steps;
        EXPECT_LE(steps, text.size());
    }
    EXPECT_EQ(count_utf8("城墙!"), 3u);
}

TEST(Format, ToleratesEveryMismatch) {
    EXPECT_EQ(format_text("%s Lv.%02d %.1f%%", {"英雄", 7, 12.34}), "英雄 Lv.07 12.3%");
    EXPECT_EQ(format_text("%d|%s|%d", {"x", 5}), "x|5|");
    EXPECT_EQ(format_text("100% %n %", {1}), "100% %n %");
    EXPECT_LT(format_text("%999999999d%.999999f", {1, 1.5}).size(), 300u);
}

TEST(Text, FromOutsideCostsTimeAndMemoryInProportionToItsLength) {
    std::string text = "{";
    for (int i = 0; i < 100'000; ++i)
        text += (i > 0 ? ",\"f" : "\"f") + std::to_string(i % 90'000) + "\":" + std::to_string(i);
    const std::clock_t begin = std::clock();
    const auto read = Json::parse(text + "}");
    const std::string written = read.value().dump();
    EXPECT_LT(std::clock() - begin, 5 * CLOCKS_PER_SEC) << "each field looks at all others";
    EXPECT_EQ(read->fields().size(), 90'000u);
    EXPECT_TRUE(written.starts_with(R"({"f0":90000,"f1":90001)")) << "the last value counts, at the first one's place";

    JexCsvUtil csv;
    EXPECT_EQ(csv.LoadCsvBuffer("AppVer" + std::string(30'000, ',') + std::string(30'000, 'x').replace(0, 0, "\n")), 1);
    std::string rows = "AppVer" + std::string(30'000, ',');
    for (int i = 0; i < 15'000; ++i) rows += "\n1";
    EXPECT_EQ(csv.LoadCsvBuffer(rows), 0) << "7 GB of empty cells";
    EXPECT_FALSE(csv.HasColumn("AppVer"));
}

TEST(Csv, ReadsQuotesNotesAndDefaults) {
    JexCsvUtil csv;
    EXPECT_EQ(csv.LoadCsvBuffer("\xef\xbb\xbf# heroes\nid,name,text\r\n1,\"a,\"\"b\"\"\nc\",\r\n\n2,x\n"), 2);
    EXPECT_EQ(csv.GetString(0, "name"), "a,\"b\"\nc");
    EXPECT_EQ(csv.GetString(0, "text", "none"), "none");
    EXPECT_EQ(csv.GetInt32(1, "id"), 2);
    EXPECT_EQ(csv.GetInt32(1, "name", 5), 0);
    EXPECT_EQ(csv.GetDouble(9, "id", 1.5), 1.5);
    EXPECT_EQ(csv.GetInt32(0, "missing", 3), 3);
    EXPECT_EQ(csv.LoadCsvBuffer(""), 0);
    EXPECT_EQ(csv.LoadCsvBuffer("a,\"b"), 0);
}
