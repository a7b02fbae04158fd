#include "base/game_text.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/kit/game_words.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "tables/game_text.h"
#include "tables/unit.h"
#include "tavern/pages/pieces.h"
#include "tavern/pages/window.h"
#include "tavern/state.h"

namespace {

struct RatesLayout {
    static constexpr auto kLayout = "tavern/RuleTip";
    Label* title;
    RichText* rule;
    void bind(Binder& b) { b("txt_title", title)("rule", rule); }
};

/// The odds of a draw.
class RuleTip : public BaseTip {
public:
    explicit RuleTip(int32_t draw) {
        const auto ui = load<RatesLayout>();
        if (draw == PUB_CHERI) draw = PUB_HIGH;
        const bool call = checkIsRacePub(draw);
        ui.title->set_text(get_text_info(call ? 81001002 + draw - PUB_RACE_1 : 81001001));

        std::string rule = get_text_info(call ? 50000020 : 50000017 + draw - PUB_NORMAL);
        for (size_t gap; (gap = rule.find("%s")) != std::string::npos;) rule.replace(gap, 2, 36, ' ');
        ui.rule->set(read_game_words(rule, theme_text("body")));
    }
};

struct CandidateCell {
    static constexpr auto kTemplate = "candidate";
    HeroNode* hero;
    Label* name;
    void bind(Binder& b) { b("hero", hero)("name", name); }
};

struct ChoiceLayout {
    static constexpr auto kLayout = "tavern/PubSelHeroUI";
    WishSlot chosen;
    Label *text, *note;
    List* list;
    RaceBar* races;
    Button *cancel, *ok;
    void bind(Binder& b) {
        b("Image_icon", chosen)("Label_text", text)("Label_tip", note)("bgRace_0", races)("Button_no", cancel)(
            "Button_ok", ok);
        b("ListView_2", list).row<CandidateCell>();
    }
};

/// Where the player names the legend that he hopes for in a draw.
class PubSelectView : public BaseTip {
public:
    explicit PubSelectView(int32_t draw);

private:
    void say_what_for();
    void fill_list(int32_t race);
    void choose(int32_t unit);
    void onClickOkBtn();

    ChoiceLayout ui_;
    int32_t draw_, sel_id;
    std::vector<HeroNode*> cells_;
};

PubSelectView::PubSelectView(int32_t draw)
    : ui_(load<ChoiceLayout>()), draw_(draw), sel_id(pub_model().getPubSelHero(draw)) {
    ui_.races->offer(getRaceTblByPubID(draw));
    ui_.races->on_choice([this](int32_t race) { fill_list(race); });
    ui_.cancel->set_visible(draw != PUB_HIGH);
    ui_.cancel->on_click([this] { onClose(); });
    ui_.ok->on_click([this] { onClickOkBtn(); });
    say_what_for();
    fill_list(0);
}

void PubSelectView::say_what_for() {
    if (draw_ == PUB_CHERI) {
        ui_.text->set_text(format_text("可获得剩余次数: %d/%d", {pub_model().hope().num, pub_model().hope().max}));
        ui_.note->set_text(get_game_text(33000120));
    } else if (draw_ == PUB_WISH) {
        ui_.text->set_text(get_game_text(33000020, "设置的英雄替换英雄池中的英雄"));
        ui_.note->set_text(get_game_text(33000021, "该卡池抽到精英英雄时将被替换为自选英雄"));
    }
}

void PubSelectView::fill_list(int32_t race) {
    ui_.list->clear();
    cells_.clear();
    for (const int32_t unit : wish_candidates(draw_)) {
        const JXUnitDT& row = *get_unit_data(unit);
        if (race != 0 && row.mUnitRace != race) continue;
        const CandidateCell cell = ui_.list->add_row<CandidateCell>();
        cell.hero->updateView({.mCfgID = unit, .mColor = kWishedGrade, .mHideLv = true});
        cell.hero->getTouchNode().on_click([this, unit] { choose(unit); });
        cell.name->set_text(row.get_unit_name());
        cells_.push_back(cell.hero);
    }
    choose(sel_id);
}

void PubSelectView::choose(int32_t unit) {
    sel_id = unit;
    ui_.chosen.show(unit);
    ui_.ok->set_grey(unit <= 0);
    for (HeroNode* cell : cells_) cell->showGou(cell->getData().mCfgID == unit);
}

void PubSelectView::onClickOkBtn() {
    if (sel_id <= 0) return show_pop_tips(draw_ == PUB_HIGH ? "请先选择心愿英雄" : "请先选择指定英雄");
    if (sel_id != pub_model().getPubSelHero(draw_)) pub_model().sendPubSelHeroMsg(draw_, sel_id);
    onClose();
}

}  // namespace

void openRuleTip(int32_t draw) { open_one<RuleTip>(draw); }

void createPubSelView(int32_t draw) { open_one<PubSelectView>(draw); }
