#include "common/kit/markup.h"

#include <gtest/gtest.h>

#include "tests/tables/table_files.h"

namespace {

const TextStyle kStyle{.size = 30};

/// Elements as "words", each with what is special about it: "#ff0000 40:词".
std::string told(const std::vector<RichElement>& elements) {
    std::string text;
    for (const RichElement& element : elements) {
        if (!text.empty()) text += '|';
        if (const auto* words = std::get_if<RichWords>(&element)) {
            const Color c = words->style.color;
            char color[8];
            std::snprintf(color, sizeof color, "#%02x%02x%02x", c.r, c.g, c.b);
            if (c != Color()) text += std::string(color) + " ";
            if (words->style.size != kStyle.size) text += std::to_string(std::lround(words->style.size)) + " ";
            if (words->style.outline > 0) text += "outline ";
            if (!words->style.font.empty()) text += words->style.font + " ";
            if (words->style.bold) text += "bold ";
            if (words->struck) text += "struck ";
            text += ":" + words->text;
        } else if (const auto* picture = std::get_if<RichPicture>(&element)) {
            text += "picture " + std::to_string(std::lround(picture->size.w)) + "x" +
                    std::to_string(std::lround(picture->size.h));
        } else {
            text += std::holds_alternative<RichBreak>(element) ? "break" : "node";
        }
    }
    return text;
}

std::optional<RichElement> go_to(std::string_view tag, const TextStyle& style) {
    if (!tag.starts_with("goto_")) return {};
    return RichWords{"前往", style, std::string(tag)};
}

/// Two pictures, painted or not.
struct Markup : TableFiles {
    Markup() {
        write("pictures/pictures.csv",
              "name,page,x,y,w,h,width,height\ncommon/zuanshi.png,a.png,0,0,1,1,60,60\n"
              "chat/emoji/images/EmojiOne_01.png,a.png,0,0,1,1,60,60\n"
              "chat/emoji/images/EmojiOne_03.png,a.png,0,0,1,1,60,60\n");
        write("pictures/a.png", "");
        reload_pictures();
    }
};

struct Case {
    const char *text, *elements;
};

}  // namespace

TEST_F(Markup, TagsOfTables) {
    const Case kCases[] = {
        {"任命<#F00>史诗<#00ff00>英雄<!>吗", ":任命|#ff0000 :史诗|#00ff00 :英雄|:吗"},
        {"<40>a<+2.5>b<*0.5>c</0>d<!>e<-2>f", "40 :a|43 :b|21 :c|21 :d|:e|28 :f"},
        {"<#F0>x<abc>y<>z", ":x|:y|:z"},
        {"&lt;a&gt;<font W04.ttf>b", ":<a>|W04.ttf :b"},
        {"买<img common/zuanshi.png>和<img_50*40 common/zuanshi.png><img_50*50common/zuanshi.png>",
         ":买|picture 0x0|:和|picture 50x40"},
        {"新<blink 活动>", ":新|node"},
        {"a<#F00", ":a"},
        // What nobody should write
        {"<1e9>a<-1e300>b<*nan>c<0>d<*inf>e", "120 :a|10 :b|10 :c|10 :d|10 :e"},
        {"<img_1e9*-5 common/zuanshi.png><img ../../etc/passwd><img /etc/passwd>", "picture 0x0"},
    };
    for (const auto& [text, elements] : kCases) EXPECT_EQ(told(read_tags(text, kStyle, go_to)), elements) << text;
}

TEST_F(Markup, TagsOfShortLines) {
    const Case kCases[] = {
        {"a <#F00>b", ":a|#ff0000 :b"},
        {"a</k><#F00>b", ":a|: |#ff0000 :b"},
        {"1 < 2 <abc> &lt;", ":1 < 2 <abc> &lt;"},
        {"好</emoji_3></emoji_x></emoji_99999>", ":好|picture 32x32|:</emoji_x></emoji_99999>"},
        {"去<goto_7>", ":去|:前往"},
        {"a\tb", ":a\nb"},
        {"a \n b <#f00>c\n<!>d", ":a \nb|#ff0000 :c\n|:d"},
    };
    for (const auto& [text, elements] : kCases) EXPECT_EQ(told(read_line_tags(text, kStyle, go_to)), elements) << text;

    auto two_lines = read_line_tags("<#f00>a\nb<!>c", kStyle);
    end_at_first_line(two_lines);
    EXPECT_EQ(told(two_lines), "#ff0000 :a···");
}

TEST_F(Markup, PlayersCantCommand) {
    const std::string big = "<999><#f00><img common/zuanshi.png><font x.ttf><!><blink 看><br>";
    EXPECT_EQ(told(read_player_text(big + "hi</emoji_1>", kStyle, go_to)), ":" + big + "hi|picture 32x32");
    EXPECT_EQ(told(read_player_text("<goto_1></k><other>", kStyle, go_to)), ":前往|: |:<other>");
    // Brackets without end are read in one go.
    EXPECT_EQ(read_player_text(std::string(200'000, '<').append(">"), kStyle, go_to).size(), 1);
}

TEST_F(Markup, Descriptors) {
    const Case kCases[] = {
        {"还差{tp = 'font' , fi = '|#0f0'}7{tp = 'font' }层", ":还差|#00ff00 :7|:层"},
        {"{tp = 'font' , fi = 'W04.ttf|#33fb4b|40' }a", "#33fb4b 40 W04.ttf :a"},
        {"{oi='|2', ei=\"b|del\"}a{x}b", "outline bold struck :a|:b"},
        {"a{tp='img', img='common/zuanshi.png|50|40'}b{tp='br'}c{tp='img'}d", ":a|picture 50x40|:b|break|:c|:d"},
        {"a{tp='node'}b{}c", ":a|:c"},
        {"a}b{c", ":a}b|:{c"},
        {"{fi='|#f00|1e99'}a{fi='|#f00|-5'}b{fi='|nonsense'}c", "#ff0000 120 :a|#ff0000 10 :b|#000000 :c"},
    };
    for (const auto& [text, elements] : kCases) EXPECT_EQ(told(read_descriptors(text, kStyle)), elements) << text;
}

TEST_F(Markup, TagsForTheNextWords) {
    const Case kCases[] = {
        {"<#F00>ab</bold_TRUE>c</bold_no>d", "#ff0000 :ab|bold :c|:d"},
        {"</fonts_40>a<br></font_W04>b</emoji_3><#F00>c",
         "40 :a|break|fonts/W04.ttf :b|picture 26x26|#ff0000 fonts/W04.ttf :c"},
        {"a<b>c<", ":a|:<b>|:c<"},
    };
    for (const auto& [text, elements] : kCases) EXPECT_EQ(told(read_word_tags(text, kStyle)), elements) << text;
}
