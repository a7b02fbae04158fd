#include "common/cells/tip_parts.h"

#include <algorithm>

#include "base/game_text.h"
#include "base/numbers.h"
#include "common/kit/markup.h"
#include "common/kit/names.h"
#include "engine/theme.h"
#include "tables/attribute.h"
#include "tables/attribute_show.h"
#include "tables/item_face.h"
#include "tables/property.h"

namespace {

struct TipItemsLayout {
    static constexpr auto kLayout = "common/TipItems";
    void bind(Binder& b) {
        b.row<TipBaseTitle>().row<TipBaseProp>().row<TipBaseDesc>().row<TipAddProp>().row<TipItemNum>();
        b.row<TipItemSlider>().row<TipItemChoice>().row<TipArtifactDesc>().row<TipEmpty>().row<TipSkipLevel>();
    }
};

struct TipItems {
    Bound<TipItemsLayout> layout = load_bound<TipItemsLayout>();
};

void show_wrapped(RichText& node, std::string_view text, float width, const TextStyle& style) {
    node.set_wrap(width);
    node.set(read_descriptors(text, style));
}

}  // namespace

const Node& tip_items() { return *session().get<TipItems>().layout.node; }

void show_item_name(Label& label, std::string_view name, int32_t quality) {
    const ItemNameColor colors = get_item_name_color_info(quality);
    TextStyle style = label.style();
    style.color = colors.text;
    style.outline_color = colors.outline;
    label.set_style(style);
    label.set_text(name);
}

void TipBaseTitle::updateView(std::string_view text) { title->set_text(text); }

// Attributes and words -----------------------------------------------------------------------------------------------

void TipBaseProp::updateView(const TipAttribute& line) {
    const AtrCsvConst* attribute = get_attr_of(line.mPropID);
    if (!attribute) return;
    const bool percent = attribute->isShowPer == 1 || line.mMethod == MTHD_MUL_ADD;
    const bool formatted = !line.mformat.empty();
    const std::string shown = setPropValueShow(percent, line.mAttVal, NUM_SHOW_TYPE5, line.mPropID);
    updateView(attribute->mAttrName + "：", formatted ? "+" + shown : shown);
    add->set_visible(line.addValue != 0);
    const std::string more = setPropValueShow(attribute->isShowPer == 1, line.addValue,
                                              formatted ? NUM_SHOW_TYPE9 : NUM_SHOW_TYPE1, line.mPropID);
    add->set_text(format_text(formatted ? line.mformat : "+%s", {more}));
    for (Label* label : {name, value, add}) label->set_opacity(line.mbEnabled ? 1 : 0.6f);
}

void TipBaseProp::updateView(std::string_view name_text, std::string_view value_text) {
    name->set_text(name_text);
    value->set_text(value_text);
    add->set_visible(false);
}

void TipBaseDesc::updateView(std::string_view words, float width, std::string_view style) {
    show_wrapped(*text, words, width, theme_text(style));
}

void TipAddProp::updateView(const TipBonus::Line& line, float width) {
    working->set_opacity(line.state ? 1 : 0);  // the texts stay below each other
    const float beside = working->size().w + 12;
    show_wrapped(*text, line.descText, width - beside, theme_text(line.state ? "body" : "note"));
}

void TipArtifactDesc::updateView(std::string_view name_text, std::string_view words, const QvPanelSkl& skill,
                                 float width) {
    icon->updateView(SKI_SHOW6, skill);
    name->set_text(name_text);
    show_wrapped(*text, words, width - icon->size().w - 20, theme_text("note"));
}

void TipEmpty::updateView(std::string_view words) { text->set_text(words); }

void TipSkipLevel::updateView(int32_t from_level, int32_t to_level) {
    from->set_text("LV:" + std::to_string(from_level));
    to->set_text("LV:" + std::to_string(to_level));
}

// Counts -------------------------------------------------------------------------------------------------------------

void TipItemNum::updateView(const ItemDT& thing, std::string_view caption_text) {
    if (const auto face = get_item_face(thing.mCfgID)) icon->set_picture(face->icon);
    caption->set_visible(!caption_text.empty());
    caption->set_text(caption_text);
    setNumTxt(thing.mCount.value_or(0));
}

void TipItemNum::setNumTxt(int64_t value) {
    count->set_text(get_num_show_by_type(static_cast<double>(value), NUM_SHOW_TYPE1));
}

void TipItemSlider::updateView(int64_t most, int64_t least, std::function<void(int64_t)> on_change) {
    most_ = std::max(most, least), least_ = least, chosen_ = most_;
    on_change_ = std::move(on_change);
    slider->set_touch_enabled(most_ > least_);
    for (const int step : {1, -1}) {
        (step > 0 ? add : sub)->on_click([this, step] {
            choose(chosen_ + step);
            place_knob();
        });
    }
    slider->on_change([this](float percent) {
        const double part = static_cast<double>(percent) / 100 * static_cast<double>(most_ - least_);
        choose(least_ + static_cast<int64_t>(part + 0.001));  // the next one only when the knob is there
    });
    slider->on_let_go([this](float) { place_knob(); });
    show();
    slider->set_percent(most_ > 0 ? 100 : 0);
}

void TipItemSlider::choose(int64_t wanted) {
    wanted = std::clamp(wanted, least_, most_);
    if (wanted == chosen_) return;
    chosen_ = wanted;
    show();
    if (on_change_) on_change_(chosen_);
}

void TipItemSlider::show() {
    count->set_text(std::to_string(chosen_) + "/" + std::to_string(most_));
    add->set_dimmed(chosen_ >= most_);
    sub->set_dimmed(chosen_ <= least_);
}

void TipItemSlider::place_knob() {
    const auto range = static_cast<float>(most_ - least_);
    if (range > 0) slider->set_percent(100 * static_cast<float>(chosen_ - least_) / range);
}

void TipItemChoice::updateView(const Thing& thing, std::function<bool(int)> accepts, int64_t chosen) {
    place->remove_children();
    node = &place->add(create_thing_cell(thing));
    node->fit_into(place->size());
    accepts_ = std::move(accepts);
    chosen_ = chosen;
    count->set_text(std::to_string(chosen_));
    add->on_click([this] { step(1); });
    sub->on_click([this] { step(-1); });
}

void TipItemChoice::step(int by) {
    if (chosen_ + by < 0 || (accepts_ && !accepts_(by))) return;
    chosen_ += by;
    count->set_text(std::to_string(chosen_));
}
