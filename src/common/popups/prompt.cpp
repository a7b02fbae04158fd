#include "common/popups/prompt.h"

#include <string>

#include "base/numbers.h"
#include "common/cells/arrange.h"
#include "common/cells/tip_parts.h"

struct PromptLayout {
    static constexpr auto kLayout = "common/BattleTips";
    Label* text;
    Node *price, *skills, *costs;
    Button *cancel, *sure, *cross;
    void bind(Binder& b) {
        b("Label_tips", text)("price", price)("skills", skills)("Panel_13", costs);
        b("Button_cancel", cancel)("Button_sure", sure)("btn_close", cross);
    }
};

namespace {

std::string name_of(PopType type) { return "PopMsgView" + std::to_string(type); }

void put(Node& place, Owned<Node> content) {
    place.remove_children();
    place.set_size(content->size());
    content->set_anchor({});
    content->set_position({});
    place.add(std::move(content));
    place.set_visible(true);
}

Owned<Node> make_icon(SkillIconStyle style, QvPanelSkl skill, int32_t level) {
    skill.mLv = level;
    auto icon = make_node<SkillIcon>();
    icon->updateView(style, skill);
    return icon;
}

}  // namespace

PopMsgView::PopMsgView(PopType type) : ui_(std::make_unique<PromptLayout>(load<PromptLayout>())) {
    set_name(name_of(type));
    for (Button* button : {ui_->cancel, ui_->sure, ui_->cross}) button->on_click([this] { closeFunc(); });
    ui_->text->set_visible(type == POP_BUY_HERO_NUMBER || type == POP_COMMON_TIPS);
    ui_->price->set_visible(type == POP_BUY_HERO_NUMBER);
}
PopMsgView::~PopMsgView() = default;

PopMsgView* PopMsgView::checkLayerIsExist(PopType type) {
    DORoruSCN* root = get_dororu_scene();
    return root ? static_cast<PopMsgView*>(root->find_view(Layer::Message, name_of(type))) : nullptr;
}

PopMsgView* PopMsgView::open(PopType type) {
    PopMsgView* open = checkLayerIsExist(type);
    return open ? open : show_view(Layer::Message, make_node<PopMsgView>(type));
}

void PopMsgView::setInfo(std::string_view text) { ui_->text->set_text(text); }

void PopMsgView::addNeedItems(const std::vector<NeedItem>& items) {
    std::vector<Owned<Node>> costs;
    for (const NeedItem& item : items) {
        auto cost = cloneShowItem<TipItemNum>();
        cost->row.updateView({.mCfgID = item.mCfgID});
        cost->row.count->set_text(
            get_num_show_str(static_cast<double>(item.mCount), static_cast<double>(item.mNeedCnt)));
        costs.push_back(std::move(cost));
    }
    if (!costs.empty()) put(*ui_->costs, line_up(Way::Across, std::move(costs), 20));
}

void PopMsgView::setOpenNewSkillInfo(const QvPanelSkl& skill, const std::vector<NeedItem>& items) {
    put(*ui_->skills, make_icon(SKI_SHOW3, skill, skill.mLv));
    addNeedItems(items);
}

void PopMsgView::setUpSkillInfo(const QvPanelSkl& skill, const std::vector<NeedItem>& items) {
    put(*ui_->skills, line_up(Way::Across, 50, make_icon(SKI_SHOW1, skill, skill.mLv - 1),
                              make_node<Image>("common/jiantou02.png"), make_icon(SKI_SHOW3, skill, skill.mLv)));
    addNeedItems(items);
}
