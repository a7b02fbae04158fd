#pragma once

#include <functional>
#include <string_view>

#include "common/cells/skill_icon.h"
#include "common/cells/thing_cell.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/rich_text.h"
#include "engine/slider.h"
#include "player/tip_section.h"

/// The small pieces that tips, cards, message boxes and many lists are stacked from. All come from one layout, so they
/// look alike everywhere:
///
///     auto title = cloneShowItem<TipBaseTitle>();
///     title->row.updateView("基本属性");
///     list.push(std::move(title));

/// A headline between two lines.
struct TipBaseTitle {
    static constexpr auto kTemplate = "item_0";
    Label* title;
    void bind(Binder& b) { b("txt_title", title); }
    void updateView(std::string_view text);
};

/// An attribute: "攻击: 120 +15".
struct TipBaseProp {
    static constexpr auto kTemplate = "item_1";
    Label *name, *value, *add;
    void bind(Binder& b) { b("txt_name", name)("txt_value", value)("txt_add", add); }
    void updateView(const TipAttribute& line);
    void updateView(std::string_view name, std::string_view value);
};

/// A text in the markup of descriptors that wraps at a width.
struct TipBaseDesc {
    static constexpr auto kTemplate = "item_4";
    RichText* text;
    void bind(Binder& b) { b("txt_content", text); }
    void updateView(std::string_view text, float width, std::string_view style = "body");
};

/// A bonus in words, with a mark that is lit while it works.
struct TipAddProp {
    static constexpr auto kTemplate = "item_3";
    Image* working;
    RichText* text;
    void bind(Binder& b) { b("img_tag", working)("txt_content", text); }
    void updateView(const TipBonus::Line& line, float width);
};

/// What something costs or gives: its icon and a number, under a caption where there is one.
struct TipItemNum {
    static constexpr auto kTemplate = "item_6";
    Image* icon;
    Label *count, *caption;
    void bind(Binder& b) { b("icon", icon)("num", count)("tip", caption); }
    void updateView(const ItemDT& thing, std::string_view caption = {});
    void setNumTxt(int64_t value);
};

/// How many: a slider with buttons for single steps, from `least` to `most`.
struct TipItemSlider {
    static constexpr auto kTemplate = "item_7";
    Button *add, *sub;
    Slider* slider;
    Label* count;
    void bind(Binder& b) { b("Button_add", add)("Button_sub", sub)("Slider_58", slider)("Label_useNum", count); }
    /// Begins with `most`. The callback hears of every other choice, also while the knob moves.
    void updateView(int64_t most, int64_t least, std::function<void(int64_t chosen)> on_change);

private:
    void choose(int64_t count);
    void show();
    void place_knob();  // where the chosen count is

    int64_t most_ = 0, least_ = 0, chosen_ = 0;
    std::function<void(int64_t)> on_change_;
};

/// One of several things to choose from, with how many of it.
struct TipItemChoice {
    static constexpr auto kTemplate = "item_8";
    Button *add, *sub;
    Label* count;
    Node* place;
    Cell* node = nullptr;  // what it shows
    void bind(Binder& b) { b("add", add)("sub", sub)("num", count)("node", place); }
    /// `accepts` is asked before each step of +1 or -1.
    void updateView(const Thing& thing, std::function<bool(int step)> accepts, int64_t chosen = 0);
    int64_t getSelectNum() const { return chosen_; }

private:
    void step(int by);

    int64_t chosen_ = 0;
    std::function<bool(int)> accepts_;
};

/// A skill with its name and what it does.
struct TipArtifactDesc {
    static constexpr auto kTemplate = "item_9";
    SkillIcon* icon;
    Label* name;
    RichText* text;
    void bind(Binder& b) { b("skill", icon)("skillName", name)("skillDesc", text); }
    void updateView(std::string_view name, std::string_view text, const QvPanelSkl& skill, float width);
};

/// What a list says when nothing is in it.
struct TipEmpty {
    static constexpr auto kTemplate = "nullTip";
    Label* text;
    void bind(Binder& b) { b("txt_empty", text); }
    void updateView(std::string_view text);
};

/// "10级 → 11级".
struct TipSkipLevel {
    static constexpr auto kTemplate = "skipLvNode";
    Label *from, *to;
    void bind(Binder& b) { b("lv1", from)("lv2", to); }
    void updateView(int32_t from, int32_t to);
};

/// A thing's name in the colours of its quality.
void show_item_name(Label& label, std::string_view name, int32_t quality);

/// The layout that holds the pieces.
const Node& tip_items();

template <class Part>
Owned<RowNode<Part>> cloneShowItem() {
    return make_row<Part>(tip_items());
}
