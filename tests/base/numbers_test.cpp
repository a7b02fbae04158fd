#include <gtest/gtest.h>

#include "base/numbers.h"
#include "base/sums.h"

TEST(Numbers, ShortenAsPlayersRead) {
    const struct {
        double value;
        int kind;  // 0: the plain style
        LanguageType language;
        std::string_view text;
    } cases[] = {
        {999999, 0, LNG_TYPE_ZH, "999999"},   {1000000, 0, LNG_TYPE_ZH, "100万"},
        {1999999, 0, LNG_TYPE_ZH, "199万"},   {123456789, 0, LNG_TYPE_ZH, "12345万"},
        {1234567890, 0, LNG_TYPE_ZH, "12亿"}, {5e14, 0, LNG_TYPE_ZH, "5000000亿"},
        {12345, 9, LNG_TYPE_ZH, "1.23万"},    {99999, 9, LNG_TYPE_ZH, "10万"},
        {9999999, 9, LNG_TYPE_ZH, "1000万"},  {10000000, 9, LNG_TYPE_ZH, "0.1亿"},
        {12345, 1, LNG_TYPE_EN, "12,345"},    {1234567, 1, LNG_TYPE_EN, "1,234K"},
        {10000000, 1, LNG_TYPE_EN, "10M"},    {1234567, 6, LNG_TYPE_EN, "1234.6K"},
        {100000, 9, LNG_TYPE_EN, "0.1M"},     {-1.5, 0, LNG_TYPE_ZH, "-2"},
        {2.7, 0, LNG_TYPE_ZH, "2"},           {0, 4, LNG_TYPE_ZH, "0"},
    };
    for (const auto& one : cases) {
        const NumberStyle style = one.kind == 0 ? NumberStyle{} : number_style(one.kind, one.language);
        EXPECT_EQ(get_num_show(one.value, style, one.language), one.text) << one.value << " as " << one.kind;
    }
    EXPECT_EQ(get_num_show_str(3, 1234567), "3/123万");
}

TEST(Numbers, DropTheZerosBehindThePoint) {
    EXPECT_EQ(format_number_4f(-0.5), "-0.5");
    EXPECT_EQ(format_number_4f(10), "10");
    EXPECT_EQ(format_number_2f(1.256), "1.26");
    EXPECT_EQ(format_number_2f(-0.001), "0");
    EXPECT_EQ(from_num_to_str(-123456.7), "-123,456");
    EXPECT_EQ(ToSecond(6), 110);
}

TEST(Numbers, AddUpToTheLastOne) {
    constexpr int32_t most = std::numeric_limits<int32_t>::max(), least = std::numeric_limits<int32_t>::min();
    const struct {
        int32_t a, b, sum;
    } cases[] = {{2, 3, 5}, {most, 1, most}, {most, most, most}, {least, -1, least}, {most, least, -1}};
    for (const auto& [a, b, sum] : cases) EXPECT_EQ(add_up_to_limit(a, b), sum) << a << " + " << b;
}
