#include "app/on_message.h"
#include "base/game_text.h"
#include "common/cells/hero_grid.h"
#include "common/kit/request_button.h"
#include "common/kit/table_nodes.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "player/battle_team.h"
#include "tables/can_afford.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"
#include "tavern/exchange.h"
#include "tavern/pages/pieces.h"
#include "tavern/pages/window.h"

namespace {

/// One side of the exchange: a hero on a pedestal, and a plate that says who he is.
struct Pedestal {
    Widget *place, *plate;
    Label *title, *level, *grade;
    Image *tag, *race;
    void bind(Binder& b) {
        b("Image_node", place)("pzBg", plate)("title", title)("name", level)("txtQua", grade)("pzIcn", tag)("icnRace",
                                                                                                            race);
    }

    /// Whoever stands there has the level, the grade and the race of the hero who is offered.
    void show(const QvBagHERO* offered, int32_t unit) {
        show_figure(offered ? unit : 0);
        plate->set_visible(offered);
        if (!offered) return;
        const JXUnitDT* row = get_unit_data(unit);
        title->set_text(row ? row->get_unit_name() : "???");
        level->set_text(format_text("LV.%d", {offered->mHeroLv}));
        race->set_picture(race_icon(offered->get_unit_race()));
        if (const HeroGrade* its = get_grade_of(offered->mColor)) {
            tag->set_picture(its->get_opacity_tag());
            grade->set_text(its->mNameGrade);
            grade->set_color(theme_color(get_grade_name_color(its->mGradeColor)));
        }
    }

    void show_figure(int32_t unit) {
        if (place->extra_tag() == unit) return;
        place->set_extra_tag(unit);
        place->remove_children();
        const JXUnitDT* row = get_unit_data(unit);
        if (!row || !row->get_unit_res()) return;
        if (Owned<Skeleton> figure = create_view_anima(*row->get_unit_res())) place->add(std::move(figure), 1);
        play_once_on(*place, "ZH_shengji", "animation", "next", [place = place] {
            place->add(make_skeleton("atlres/uiskle/ZH_beijing")).setAnimation(0, "animation", true);
        });
    }
};

struct ExchangeLayout {
    static constexpr auto kLayout = "tavern/PubExchange";
    Pedestal offered, coming;
    Widget *question, *prompt, *empty;
    HeroGrid* heroes;
    RaceBar* races;
    DrawButton exchange;
    Button *decline, *accept;
    void bind(Binder& b) {
        b("side_1", offered)("side_2", coming)("Image_89", question)("Label_tip2", prompt)("empty", empty);
        b("ListView_2", heroes)("bgRace", races)("Button_zh", exchange)("Button_no", decline)("Button_ok", accept);
    }
};

class ExchangePage : public PubPage {
public:
    ExchangePage();
    void setShow(bool show) override;

private:
    bool has_chosen() const { return !is_unit_lost(exchange_.hero()); }
    void begin_anew() { exchange_.begin_anew(has_chosen()); }
    void updateView();
    void fill_list();
    void touch_hero(int64_t hero);
    void pay();
    void ask(HeroSwapOp op);
    static void mark_priest(Cell& cell, int64_t hero);

    ExchangeLayout ui_;
    HeroExchange& exchange_ = hero_exchange();
    DrawPrice price_;
    RequestButton asking_{{ui_.exchange.button, ui_.decline, ui_.accept}};
};

ExchangePage::ExchangePage() : ui_(load<ExchangeLayout>()) {
    ui_.races->offer(getRaceTblByPubID(PUB_RACE_1));
    ui_.heroes->follow(*ui_.races, [this](int32_t) { updateView(); });
    ui_.heroes->on_hero([this](int64_t hero) { touch_hero(hero); });
    ui_.heroes->mark_by([this](int64_t hero) { return hero == exchange_.hero() ? NS_SELELCT : NS_NORMAL; });
    ui_.heroes->dress_by(mark_priest);
    ui_.question->run(repeat_forever(sequence({move_by(1.5, {0, 50}), move_by(1.5, {0, -50})})));

    ui_.exchange.button->on_click([this] { pay(); });
    ui_.decline->on_click([this] { ask(HERO_SWAP_GIVE_UP); });
    ui_.accept->on_click([this] { ask(HERO_SWAP_ACCEPT); });
    on_message(*this, [this](const JexHeroZHMsgAck&) { fill_list(); });
    listen(HERO_NUM_UPDATE, [this] {
        if (exchange_.hero() != 0 && !has_chosen()) begin_anew();
        fill_list();
    });
    on_purse_change(*this, [this] { updateView(); });
}

void ExchangePage::setShow(bool show) {
    set_visible(show);
    if (!show) return;
    begin_anew();
    ui_.races->choose(0);
    fill_list();
}

void ExchangePage::fill_list() {
    ui_.heroes->show(exchange_candidates());
    updateView();
}

void ExchangePage::updateView() {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(exchange_.hero());
    const bool offer = hero && exchange_.offer() != 0;
    ui_.offered.show(hero, hero ? hero->mCfgID : 0);
    ui_.coming.show(hero, exchange_.offer());
    ui_.question->set_visible(!offer);
    ui_.prompt->set_visible(!hero);
    ui_.exchange.button->set_visible(hero && !offer);
    ui_.decline->set_visible(offer);
    ui_.accept->set_visible(offer);
    ui_.empty->set_visible(ui_.heroes->seen().empty());
    ui_.heroes->refresh();

    price_.cost = getHeroZHCost(hero ? hero->mColor : 0);
    price_.can_pay = can_afford(price_.cost);
    ui_.exchange.button->set_grey(!price_.can_pay);
    ui_.exchange.show_price(price_);
}

void ExchangePage::mark_priest(Cell& cell, int64_t hero) {
    Node* word = cell.child("temple");
    if (!word && is_in_temple(hero)) {
        word = &cell.add(make_node<Label>("神殿", theme_text("name")), 1000);
        word->set_name("temple");
        word->set_anchor({0.5, 0.5});
        word->set_position({cell.size().w / 2, cell.size().h / 2});
    }
    if (word) word->set_visible(is_in_temple(hero));
    if (!cell.getIsSelect()) cell.showMengBan(is_in_temple(hero));
}

void ExchangePage::touch_hero(int64_t hero) {
    if (exchange_.is_frozen()) return;
    if (is_in_temple(hero)) {
        show_tips_pop(33000015, "");
        return;
    }
    exchange_.toggle(hero);
    updateView();
}

void ExchangePage::pay() {
    if (exchange_.hero() == 0) {
        show_tips_pop(33000022, "请先选择英雄");
    } else if (!price_.can_pay) {
        show_tips_pop(33000023, "置换令不足");
    } else {
        ask(HERO_SWAP_DRAW);
    }
}

void ExchangePage::ask(HeroSwapOp op) {
    if (asking_.begin(JexHeroZHMsg::kId)) exchange_.ask(op);
}

}  // namespace

Owned<PubPage> make_exchange_page() { return make_node<ExchangePage>(); }
