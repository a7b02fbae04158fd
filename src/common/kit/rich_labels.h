#pragma once

#include <string>
#include <string_view>

#include "engine/rich_text.h"

// A rich text in one call, for the markups of markup.h. `create_rich_txt_node` is the one for the tables' own
// {0xRRGGBBcoloured} words in a label's place.

struct RichParams {
    float fontSz = 36;
    std::string fontName = "fonts/main-W04.ttf";
    Color fontColor{255, 0, 0};
    Vec2 anchor;
    Size csz{800, 1000};  // it wraps at this width, and is as high as its text

    struct Outline {
        float size = 2;
        Color color{0, 0, 0};
    };
    Outline outline;  // only of texts with tags
};

/// With {0xRRGGBBcoloured} words, for whoever places it.
Owned<RichText> create_rich_txt_node1(std::string_view text, const RichParams& params = {});
/// With descriptors, "{tp = 'font' , fi = '|#0f0'}", in a label's place and style. An earlier replacement goes.
RichText& create_rich_txt_node2(std::string_view text, Label& label);
/// With tags, "<#54d79b>3<!>", for whoever places it.
Owned<RichText> create_rich_txt_node3(std::string_view text, const RichParams& params = {});
