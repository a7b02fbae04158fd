#include "common/cells/hero_line.h"

#include <gtest/gtest.h>

TEST(HeroLine, OnlyACardIsRead) {
    const struct {
        const char *line, *name;  // none: no card
    } lines[] = {
        {R"(hello <<{"TypeI":1,"Names":"Rog"}>> bye)", "Rog"},
        {R"(<<{"Names":"first"}>><<{"Names":"second"}>>)", "first"},
        {"<<>>", ""},
        {"<<[1]>>", nullptr},
        {"<<no card>>", nullptr},
        {R"(>>{"Names":"Rog"}<<)", nullptr},
        {"<<<", nullptr},
        {"", nullptr},
    };
    EXPECT_FALSE(make_detail_from_chat("<<{\"Names\":\"" + std::string(1020, 'x') + "\"}>>"));
    for (const auto& [line, name] : lines) {
        const auto card = make_detail_from_chat(line);
        EXPECT_EQ(card.has_value(), name != nullptr) << line;
        EXPECT_EQ(card && name ? (*card)["Names"].text() : "", name ? name : "");
    }
}
