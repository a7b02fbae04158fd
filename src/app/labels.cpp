#include "app/labels.h"

#include "app/colours.h"
#include "base/log.h"
#include "engine/theme.h"

Owned<Label> create_title_text(std::string_view text) {
    return create_text1(text, {.fontNa = "fonts/700w.ttf", .fontSz = 45, .outCol = C4B_Vau7, .outFs = 2});
}

Owned<Label> create_text(std::string_view text, float size) {
    constexpr Color kBlack{0, 0, 0};
    return create_text1(
        text, {.fontSz = size, .outCol = kBlack, .outFs = 1, .shadCol = kBlack, .shadSz = Vec2{0, -4}, .shadVal = 0});
}

Owned<Label> create_text1(std::string_view text, const TextParams& params) {
    auto label =
        make_node<Label>(text, TextStyle{.font = params.fontNa, .size = params.fontSz, .color = params.txtCol});
    if (params.outCol && params.outFs) label->set_outline(*params.outFs, *params.outCol);
    if (params.shadCol && params.shadSz && params.shadVal) {
        title_shadow_effect(*label, *params.shadCol, *params.shadSz, *params.shadVal);
    }
    return label;
}

Size count_text_size(const Label& label, std::string_view text) {
    const float width = label.size().w;
    return {width, text.empty() ? 0 : TextBlock(text, label.style(), {.width = width}).size().h};
}

void label_outline_effect(Label& label, float width, std::optional<Color> colour) {
    label.set_outline(width, colour ? *colour : theme_color("ink"));
}

void btn_outline_effect(Button& button, const TitleOutline& line, float title_size) {
    label_outline_effect(button.title(), line.lineS, line.color);
    button.title().set_font_size(title_size);
}

void title_shadow_effect(Label& label, Color colour, Vec2 way, float blur) {
    TextStyle style = label.style();
    style.shadow = way;
    style.shadow_color = colour;
    style.shadow_blur = blur;
    label.set_style(style);
}

void set_btn_title_effect(Button& button) {
    TextStyle style = button.title().style();
    style.bold = style.italic = true;
    style.outline = 1;
    style.outline_color = {203, 123, 10};
    button.title().set_style(style);
}

Owned<EditBox> create_edit_box(Size size, std::string_view placeholder) {
    auto box = make_node<EditBox>(size);
    box->set_style({.font = "fonts/W07.ttf", .size = 18});
    box->set_placeholder(placeholder);
    return box;
}

EditBox* ReplaceTextFieldWithEditBox(Label* field, std::string_view placeholder) {
    Node* parent = field ? field->parent() : nullptr;
    if (!parent) {
        log_line("ReplaceTextFielEr", {{"lostChild", "nil"}});
        return nullptr;
    }
    auto box = create_edit_box(field->size(), placeholder);
    const TextStyle& style = field->style();
    box->set_style({.font = style.font, .size = style.size, .color = style.color});
    box->set_name(field->name());
    box->set_anchor(field->anchor());
    box->set_position(field->position());
    box->set_z(field->z());
    field->remove();
    return &parent->add(std::move(box));
}
