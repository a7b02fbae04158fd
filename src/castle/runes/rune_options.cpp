#include "app/layers.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "castle/runes/rune_decompose.h"
#include "castle/runes/rune_parts.h"
#include "castle/runes/rune_views.h"
#include "castle/sounds.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "tables/can_afford.h"
#include "tables/rune_rules.h"

namespace {

struct RuneOptLayout {
    static constexpr auto kLayout = "castle/RuneOpt";
    RuneHead head;
    Label *title, *description, *picked;
    Widget* picker;
    RuneAmount yield, cost;
    Button *sub_one, *sub_ten, *add_one, *add_ten, *add_all, *cancel, *decompose, *appraise;
    void bind(Binder& b) {
        b("base", head)("txt_title", title)("Label_descRune", description)("Image_getBg", yield)("Image_costBg", cost);
        b("Image_selectBg", picker)("Label_select", picked)("Button_subOne", sub_one)("Button_subTen", sub_ten);
        b("Button_addOne", add_one)("Button_addTen", add_ten)("Button_addMax", add_all);
        b("Button_cancel", cancel)("Button_resolve", decompose)("Button_appraise", appraise);
    }
};

/// What the player might miss if he decomposed it; "" where it is of no use to its slot.
std::string decompose_warning(const QvBagRune& rune, std::optional<TIPS_ST> details) {
    const std::string better = get_game_text(44002039, "装备");
    if (details) {
        if (details == TIPS_ST::CLEAR) return get_game_text(44002038, "洗练");
        return details == TIPS_ST::EQUIP ? better : "";
    }
    const QvBagRune* socketed = socketed_rune(rune.mType);
    if (!socketed) return "";
    if (checkEquip(rune)) return better;
    return grade_of(rune) == grade_of(*socketed) ? get_game_text(44002040, "装备") : "";
}

/// Appraises or decomposes as many of a stack as the player picks.
class RuneOpt : public BaseTip {
public:
    RuneOpt(const QvBagRune& rune, std::optional<TIPS_ST> details);
    void onClose() override;

private:
    enum OptState { MAIN = 1, RESOLVE = 2, APPRAISE = 3 };

    void bind_picker();
    void show_state(OptState state);
    void pick(int32_t count);
    int32_t most() const { return state_ == APPRAISE ? std::min(count_, getMaxAppraiseNum()) : count_; }
    ItemCount appraisal_cost() const;
    bool asks_how_many() const { return state_ == MAIN && count_ > 1; }
    void appraise();
    void decompose();

    const RuneRef rune_;
    const int32_t cfg_id_, count_;
    const std::optional<TIPS_ST> details_;
    RuneOptLayout ui_;
    RequestButton request_{{ui_.appraise, ui_.decompose}};
    OptState state_ = MAIN;
    int32_t picked_ = 1;
};

RuneOpt::RuneOpt(const QvBagRune& rune, std::optional<TIPS_ST> details)
    : rune_{rune.mType, rune.mDbID},
      cfg_id_(rune.mCfgID),
      count_(spare_runes(rune)),
      details_(details),
      ui_(load<RuneOptLayout>()) {
    ui_.head.show(rune);
    if (!details) ui_.head.name->set_text("未鉴定" + ui_.head.name->text());
    if (const RuneCsvCompose* row = rune.get_item_cfg()) ui_.description->set_text(getRuneDesc(row->mAttrColor));
    bind_picker();
    ui_.cancel->on_click([this] { onClose(); });
    ui_.appraise->on_click([this] { appraise(); });
    ui_.decompose->on_click([this] { decompose(); });
    on_message(*this, [this](const JexAppraiseMsgAck& part) {
        if (rune_request_failed(part.kId, part.mRet)) return;
        if (!part.isLast()) return static_cast<void>(request_.begin(JexAppraiseMsg::kId));
        play_sfx_audio(kSoundRune);
        show_tips_pop(get_game_text(44002044, "鉴定成功"));
        remove();
    });
    on_message(*this, [this](const JexRuneResolveMsgAck& done) {
        if (rune_request_failed(done.kId, done.mRet)) return;
        if (RuneRef{done.mType, done.mLogicId} != rune_) return;  // a late answer, to what he did before
        tell_rune_decomposed();
        remove();
    });
    close_when_taken(*this, rune_, count_);
    show_state(details ? RESOLVE : MAIN);
}

void RuneOpt::bind_picker() {
    ui_.sub_one->on_click([this] { pick(picked_ - 1); });
    ui_.sub_ten->on_click([this] { pick(picked_ - 10); });
    ui_.add_one->on_click([this] { pick(picked_ + 1); });
    ui_.add_ten->on_click([this] { pick(picked_ + 10); });
    ui_.add_all->on_click([this] { pick(most()); });
}

void RuneOpt::onClose() {
    if (details_ || state_ == MAIN) {
        remove();
    } else {
        show_state(MAIN);
    }
}

void RuneOpt::show_state(OptState state) {
    state_ = state;
    ui_.title->set_text(state == MAIN ? "符文鉴定" : state == APPRAISE ? "批量鉴定" : "批量分解");
    ui_.picker->set_visible(state != MAIN);
    ui_.cancel->set_visible(state != MAIN);
    ui_.cost.box->set_visible(state != RESOLVE);
    ui_.appraise->set_visible(state != RESOLVE);
    ui_.yield.box->set_visible(state != APPRAISE);
    ui_.decompose->set_visible(state != APPRAISE);
    pick(most());
}

ItemCount RuneOpt::appraisal_cost() const {
    const ItemCount each = getAppraiseCost();
    return {each.mCfgID, each.mCount * std::min(picked_, getMaxAppraiseNum())};
}

void RuneOpt::pick(int32_t count) {
    picked_ = std::clamp(count, 1, most());
    ui_.picked->set_text(std::to_string(picked_));
    const int32_t room = most() - picked_;
    for (const auto& [button, on] : {std::pair(ui_.sub_one, picked_ > 1),
                                     {ui_.sub_ten, picked_ >= 10},
                                     {ui_.add_one, room >= 1},
                                     {ui_.add_ten, room >= 10},
                                     {ui_.add_all, room >= 1}}) {
        button->set_dimmed(!on);
        button->set_touch_enabled(on);
    }
    const bool too_dear = !can_afford(appraisal_cost());
    ui_.cost.show(appraisal_cost(), too_dear);
    ui_.cost.caption->set_text(format_text("鉴定%d枚花费", {std::min(picked_, getMaxAppraiseNum())}));
    ui_.appraise->set_grey(too_dear && !asks_how_many());
    ui_.yield.caption->set_text(format_text("分解%d枚可得", {picked_}));
    if (const RuneCsvCompose* row = get_rune_compose_data(cfg_id_)) ui_.yield.show(salvage_yield(*row, picked_));
}

void RuneOpt::appraise() {
    if (request_.waits()) return;
    if (asks_how_many()) return show_state(APPRAISE);
    if (!can_afford(appraisal_cost())) return show_tips_pop(get_game_text(46000001, "道具不足"));
    request_.send(JexAppraiseMsg{rune_.kind, rune_.id, picked_});
}

void RuneOpt::decompose() {
    const QvBagRune* rune = rune_.find();
    if (request_.waits() || !rune) return;
    if (asks_how_many()) return show_state(RESOLVE);
    after_question(decompose_warning(*rune, details_),
                   [self = Weak<RuneOpt>(this), ask = JexRuneResolveMsg{rune_.kind, rune_.id, picked_}] {
                       if (self) self->request_.send(ask);
                   });
}

}  // namespace

void open_rune_options(RuneRef ref, std::optional<TIPS_ST> state) {
    const QvBagRune* rune = ref.find();
    if (!rune) return;
    if (state && spare_runes(*rune) <= 1) return decompose_one_rune(ref, decompose_warning(*rune, state));
    add_to_main_center(make_node<RuneOpt>(*rune, state));
}
