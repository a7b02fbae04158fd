#include "common/kit/rich_labels.h"

#include "common/kit/markup.h"

namespace {

TextStyle style_of(const RichParams& params) {
    return {.font = params.fontName, .size = params.fontSz, .color = params.fontColor};
}

Owned<RichText> make_text(std::vector<RichElement> elements, const RichParams& params) {
    auto text = make_node<RichText>();
    text->set_anchor(params.anchor);
    text->set_wrap(params.csz.w);
    text->set(std::move(elements));
    return text;
}

}  // namespace

Owned<RichText> create_rich_txt_node1(std::string_view text, const RichParams& params) {
    return make_text(read_color_runs(text, style_of(params)), params);
}

RichText& create_rich_txt_node2(std::string_view text, Label& label) {
    RichText& rich = create_rich_txt_node("", label);
    rich.set(read_descriptors(text, label.style()));
    return rich;
}

Owned<RichText> create_rich_txt_node3(std::string_view text, const RichParams& params) {
    TextStyle style = style_of(params);
    style.outline = params.outline.size;
    style.outline_color = params.outline.color;
    return make_text(read_tags(text, style), params);
}
