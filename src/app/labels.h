#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/button.h"
#include "engine/edit_box.h"

// Texts that code makes or dresses. Those of a layout have a style of the theme, and so can any other:
// `make_node<Label>(text, "price")`.

inline std::string get_def_font() { return "fonts/main-W04.ttf"; }
inline std::string get_my_font() { return {}; }  // the system's

Owned<Label> create_title_text(std::string_view text);
/// White with a dark edge and a shadow, so that it can be read on anything.
Owned<Label> create_text(std::string_view text, float size);

/// Any other look: `create_text1("…", {.fontSz = 50, .txtCol = C4B_Vau6})`.
struct TextParams {
    std::string fontNa = get_def_font();
    float fontSz = 32;
    Color txtCol;
    std::optional<Color> outCol;  // an outline needs both
    std::optional<float> outFs;
    std::optional<Color> shadCol;  // a shadow all three
    std::optional<Vec2> shadSz;    // its way from the text
    std::optional<float> shadVal;  // its blur
};
Owned<Label> create_text1(std::string_view text, const TextParams& params = {});

/// How large a label has to be to show this text at the width that it has now.
Size count_text_size(const Label& label, std::string_view text);

/// Without a colour, outlines have the theme's "ink".
void label_outline_effect(Label& label, float width = 2, std::optional<Color> colour = {});
struct TitleOutline {
    std::optional<Color> color;
    float lineS = 2;
};
void btn_outline_effect(Button& button, const TitleOutline& line = {}, float title_size = 35);
void title_shadow_effect(Label& label, Color colour = {23, 37, 52}, Vec2 way = {0, -5}, float blur = 3);
void set_btn_title_effect(Button& button);  // bold and slanted, with a thin golden edge

/// A line to write in, without a ground of its own. Layouts have "edit", and the kit's "input" with a ground.
Owned<EditBox> create_edit_box(Size size, std::string_view placeholder = {});
/// Lets the player write where a label was: the box has its name, place, size and font, and the label goes. None, and
/// a line in the log, where there is no such label in a view.
EditBox* ReplaceTextFieldWithEditBox(Label* field, std::string_view placeholder = {});
