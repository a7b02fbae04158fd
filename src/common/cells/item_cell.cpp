#include "common/cells/item_cell.h"

#include "base/level_text.h"
#include "base/log.h"
#include "base/numbers.h"
#include "common/cells/item_tip.h"
#include "common/kit/fit.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "engine/skeleton.h"
#include "engine/theme.h"

struct ItemCellLayout {
    static constexpr auto kLayout = "common/ItemNode";
    Image *frame, *icon, *badge, *behind, *race_frame, *race, *fragment;
    std::array<Image*, 5> stars;
    Node *count_row, *bar_box, *chosen;
    Label *count, *owned, *bar_text, *level;
    Progress* bar;
    CellMarks marks;

    void bind(Binder& b) {
        marks.bind(b);
        b("opacity", frame)("icon", icon)("opacityEx", badge)("behind", behind)("raceFrame", race_frame)("race", race);
        b("spTag", fragment)("star_{n}", stars)("count", count_row)("itemNum", count);
        b("extraNum", owned)("barBg", bar_box)("bar", bar)("Label_38", bar_text)("selectTag", chosen)("level", level);
    }
};

namespace {

constexpr float kCountWidth = 128, kCountSize = 28, kSmallSize = 24;

/// Pictures that a thing doesn't have hide their widget.
void show(Image& image, const std::string& path) {
    image.set_visible(!path.empty());
    if (!path.empty()) image.set_picture(path);
}

std::string of(int64_t part, int64_t whole) { return std::to_string(part) + "/" + std::to_string(whole); }

std::string short_number(int64_t count) { return get_num_show(static_cast<double>(count), {.digits = 5}); }

}  // namespace

ItemNode::ItemNode() : ui_(std::make_unique<ItemCellLayout>(load_cell<ItemCellLayout>())), count_(ui_->count) {}
ItemNode::~ItemNode() = default;

void ItemNode::clear() {
    thing_ = {};
    set_visible(false);
}

void ItemNode::updateView(const ItemDT& thing, FragmentCount fragments) {
    thing_ = thing;
    auto look = thing.mCfgID ? get_item_look(thing) : std::nullopt;
    set_visible(look.has_value());
    if (!look) {
        if (thing.mCfgID) log_line("ItemNode", {{"thing", thing.mCfgID}}, "lostCfg");
        return;
    }
    look_ = std::move(*look);
    owned_ = chosen_ = 0;
    show_look();
    if (look_.fragment && fragments == TFRAG_NUM_BAR && thing.mCount) {
        show_fragments();
    } else {
        ui_->bar_box->set_visible(false);
        show_count(look_.count);
    }
}

void ItemNode::show_look() {
    show(*ui_->icon, look_.icon);
    show(*ui_->frame, look_.frame);
    show(*ui_->badge, look_.badge);
    show(*ui_->behind, look_.behind);
    show(*ui_->race_frame, look_.whose_frame);
    show(*ui_->race, look_.whose);
    for (size_t i = 0; i < look_.stars.size(); ++i) show(*ui_->stars[i], look_.stars[i]);
    ui_->fragment->set_visible(look_.fragment);
    ui_->chosen->set_visible(false);
    ui_->level->set_visible(look_.gem_level > 0);
    if (look_.gem_level > 0) ui_->level->set_text(level_text(look_.gem_level));

    play(glow_, "atlres/uiskle/T2_tubiaoshanshuo", look_.rainbow ? "" : look_.glow);
    play(ring_, "atlres/uiskle/T1_huanrao", look_.ring ? "animation" : "");
    play(rainbow_, "atlres/uiskle/cai_fangkuang", look_.rainbow ? "animation" : "");
    setRaceAnimShow(0);
}

// Numbers ------------------------------------------------------------------------------------------------------------

void ItemNode::show_count(std::string_view text) {
    setItemNum(text);
    ui_->owned->set_visible(false);
    setItemNumVisible(!text.empty());
}

void ItemNode::setItemNum(std::string_view text, bool red) {
    count_->set_text(text);
    count_->set_color(red ? theme_text("bad").color : Color{});
    fit_width(*ui_->count_row, kCountWidth);
}

void ItemNode::set_least_text(float size) {
    for (Label* label : {count_, ui_->owned}) label->set_font_size(std::max(kCountSize, size));
    for (Label* label : {ui_->level, ui_->bar_text}) label->set_font_size(std::max(kSmallSize, size));
    fit_width(*ui_->count_row, kCountWidth);
}

void ItemNode::setItemNumVisible(bool show) { ui_->count_row->set_visible(show && !is_gray()); }

void ItemNode::setExtreNum(int64_t owned) {
    owned_ = owned;
    setItemNum("/" + short_number(thing_.mCount.value_or(0)));
    ui_->owned->set_text(short_number(owned));
    ui_->owned->set_color(is_enough() ? Color{} : theme_text("bad").color);
    ui_->owned->set_visible(true);
    fit_width(*ui_->count_row, kCountWidth);
    setItemNumVisible(true);
}

void ItemNode::showExtraNum(bool show) { ui_->owned->set_visible(show); }

void ItemNode::show_fragments() {
    const int64_t have = *thing_.mCount, needed = std::max<int64_t>(look_.fragments_needed, 1);
    show_count("");
    ui_->bar_box->set_visible(true);
    ui_->bar->set_picture(find_picture(have < needed ? "common/node/bar2.png" : "common/node/bar1.png"));
    ui_->bar->set_percent(std::min(100.f, 100.f * static_cast<float>(have) / static_cast<float>(needed)));
    ui_->bar_text->set_text(of(have, needed));
}

void ItemNode::isMaxNum() {
    if (look_.stack_limit < 0 || thing_.mCount != look_.stack_limit) return;
    ui_->bar_box->set_visible(false);
    show_count("已满");
}

// Choosing some of a stack -------------------------------------------------------------------------------------------

void ItemNode::setSelectNum(int64_t count) {
    chosen_ = count;
    ui_->chosen->set_visible(true);
    show_count(of(count, thing_.mCount.value_or(0)));
}

bool ItemNode::decreaseSelectNum() {
    if (chosen_ > 1) {
        setSelectNum(chosen_ - 1);
        return false;
    }
    chosen_ = 0;
    ui_->chosen->set_visible(false);
    show_count(std::to_string(thing_.mCount.value_or(0)));
    return true;
}

// Looks --------------------------------------------------------------------------------------------------------------

void ItemNode::showOpacity(bool show) { ui_->frame->set_visible(show); }
void ItemNode::showSPTag(bool show) { ui_->fragment->set_visible(show); }

void ItemNode::setOpacityAnimShow(bool show) {
    if (glow_) glow_->set_visible(show && !look_.glow.empty());
}

void ItemNode::setRaceAnimShow(int32_t race) {
    const bool fits = look_.race > 0 && look_.race == race;
    play(race_glow_, "atlres/uiskle/T0_tbzhongzu", fits ? "animation" : "", 1, ui_->race);
}

void ItemNode::set_looks_grey(bool grey) {
    if (grey == is_gray()) return;
    Cell::set_looks_grey(grey);
    setItemNumVisible(!count_->text().empty());
}

void ItemNode::open_card() {
    if (look_.kind != POL_RUNE && visible()) openItemBaseTip(thing_, *this, card_swallows_);
}

// Making them --------------------------------------------------------------------------------------------------------

Owned<ItemNode> create_empty_node_item() { return make_node<ItemNode>(); }

Owned<ItemNode> create_com_node_item(const ItemDT& thing, FragmentCount fragments) {
    auto cell = create_empty_node_item();
    cell->updateView(thing, fragments);
    return cell;
}

Owned<ItemNode> create_click_node_item(const ItemDT& thing, FragmentCount fragments) {
    auto cell = create_com_node_item(thing, fragments);
    cell->isCanClick(true);
    return cell;
}

Size get_item_node_size() {
    static const Size size = make_node<ItemNode>()->size();
    return size;
}
