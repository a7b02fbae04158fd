#include "tavern/result/result.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "app/sounds.h"
#include "base/clock.h"
#include "base/game_text.h"
#include "common/guide/guide.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/node_tree.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "hero/details.h"
#include "hero/events.h"
#include "player/handbook.h"
#include "tables/hero_grade.h"
#include "tavern/draw.h"
#include "tavern/pages/pieces.h"
#include "tavern/result/card.h"
#include "tavern/result/turning.h"
#include "tavern/rules.h"

namespace {

constexpr double FATEIN_TIEM = 1;
constexpr int32_t kIntroSound = 2031003;

struct ResultLayout {
    static constexpr auto kLayout = "tavern/PubResult";
    Widget *bg, *rays, *aniNode, *title;
    DrawButton again;
    Button *ok, *get, *close;
    std::array<HeldItem, 2> held;
    void bind(Binder& b) {
        b("bg", bg)("rays", rays)("aniNode", aniNode)("Image_12", title)("btn_continue", again)("btn_ok", ok);
        b("btn_get", get)("Button_close", close)("item1", held[0])("item2", held[1]);
    }
};

/// Ten cards lie in rows of two, three, three and two; fewer fill them from the top. From the middle of the table.
Vec2 card_place(size_t card, size_t cards) {
    static constexpr Vec2 kPlaces[] = {{-0.5, 1.5}, {0.5, 1.5}, {-1, 0.5}, {0, 0.5},     {1, 0.5},
                                       {-1, -0.5},  {0, -0.5},  {1, -0.5}, {-0.5, -1.5}, {0.5, -1.5}};
    return cards == 1 ? Vec2{} : Vec2{kPlaces[card].x * 290, kPlaces[card].y * 346};
}

class CardTable : public PubResult {
public:
    CardTable(std::function<void()> confirm, std::optional<CardShow> show);

    void updateView(int32_t recType, int32_t recNum, std::vector<HeroDT> heroes) override;
    void setGetBtnState(bool isGot) override;

private:
    void play_intro();
    void deal(double delay);
    bool needs_greeting(const HeroDT& hero) const;
    void turn_next();
    void touched_table();
    void resume();
    void hear_touch();
    void show_buttons(bool over);
    void light_up();
    void update_prices();

    ResultLayout ui_;
    std::optional<CardShow> show_;
    PubDraw draw_;
    DrawPrice price_;
    std::vector<HeroDT> heroes_;
    std::vector<PubCard*> cards_;
    CardTurning turning_;
    Weak<Skeleton> intro_;  // while it plays
    double touched_ = -1;
    bool taps_on_ = false;
    RequestButton again_{{ui_.again.button, ui_.ok}};
};

CardTable::CardTable(std::function<void()> confirm, std::optional<CardShow> show)
    : ui_(load<ResultLayout>()), show_(std::move(show)) {
    ui_.bg->on_click([this] { touched_table(); });
    ui_.ok->on_click(std::move(confirm));
    ui_.again.button->on_click([this] {
        if (taps_on_ && price_.can_pay && !price_.free) return show_pop_tips("请看清价格，再点一次");
        onPubRecurit(draw_, price_.can_pay, again_);
    });
    listen(TOUCH_BEGAN, [this](Vec2) { hear_touch(); });
    ui_.close->on_click([this] { remove(); });
    if (show_) ui_.get->on_click(show_->get);
    listen(HERO_PUB_EVENT, [this] { resume(); });
    on_purse_change(*this, [this] { update_prices(); });
    ui_.rays->run(repeat_forever(rotate_by(60, 360)));
    show_buttons(false);
}

void CardTable::updateView(int32_t recType, int32_t recNum, std::vector<HeroDT> heroes) {
    draw_ = {recType, recNum > RECRUIT_ONE ? RECRUIT_TEN : RECRUIT_ONE};
    heroes_ = std::move(heroes);
    heroes_.resize(std::min<size_t>(heroes_.size(), RECRUIT_TEN));
    turning_ = CardTurning(heroes_.size(), !(show_ && show_->isNoAnim));
    stop_timer("fanpai");
    cards_.clear();
    ui_.aniNode->remove_children();
    show_buttons(false);
    update_prices();
    if (heroes_.size() > 1 && turning_.is_animated()) {
        play_intro();
    } else {
        deal(0);
    }
}

void CardTable::play_intro() {
    play_sfx_audio(kIntroSound);
    intro_ = &ui_.aniNode->add(make_skeleton("atlres/uiskle/lucky_chushi"), 2);
    intro_->setAnimation(0, draw_.pubId == PUB_NORMAL ? "play1" : draw_.pubId == PUB_FRIEND ? "play3" : "play2", false);
    intro_->on_complete([this](const std::string&) {
        std::exchange(intro_, {})->run(sequence({fade_to(FATEIN_TIEM, 0), remove_self()}));
        deal(FATEIN_TIEM);
    });
}

void CardTable::deal(double delay) {
    for (const HeroDT& hero : heroes_) {
        PubCard& card = ui_.aniNode->add(make_node<PubCard>(hero), 1);
        const Vec2 place = card_place(cards_.size(), heroes_.size());
        card.set_name("card_" + std::to_string(cards_.size() + 1));
        cards_.push_back(&card);
        if (heroes_.size() == 1) {
            card.set_scale(1.5f);
            continue;
        }
        card.set_opacity(0);
        card.run(parallel({fade_to(FATEIN_TIEM, 1), ease_sine_out(move_to(FATEIN_TIEM / 2, place))}));
    }
    after(
        delay + turning_.delayTime(), [this] { turn_next(); }, "fanpai");
}

/// Those of a card show aren't the player's yet: nothing is remembered of them.
bool CardTable::needs_greeting(const HeroDT& hero) const {
    return show_ ? !show_->isNoAnim && is_new_or_rare(hero) : getNeedShowDetailSt(hero);
}

void CardTable::turn_next() {
    const std::optional<size_t> next = turning_.next();
    if (!next) return;
    PubCard& card = *cards_[*next];
    const bool last = turning_.is_through();
    const bool steps_forward = needs_greeting(card.hero());
    if (steps_forward) turning_.rest();
    after(
        turning_.delayTime(), [this] { turn_next(); }, "fanpai");

    const auto face = [this, steps_forward, hero = card.hero()] {
        if (steps_forward && !(show_ ? show_hero_offer(hero) : showDetail(hero))) resume();
    };
    const auto end = [this, last] {
        if (last) show_buttons(true);
    };
    card.addOpenAni(turning_.is_animated(), face, end);
}

void CardTable::touched_table() {
    if (get_guide_instance().is_guide_step(GUIDE_STEP085)) return;
    if (Skeleton* intro = std::exchange(intro_, {}).get()) {
        intro->remove();
        return deal(0);
    }
    if (!turning_.hurry()) return;
    for (size_t i = 0; i < turning_.turned(); ++i) {
        if (!cards_[i]->isFinished()) cards_[i]->onDirectShow();
    }
    after(
        0, [this] { turn_next(); }, "fanpai");
}

void CardTable::resume() {
    if (!turning_.rests()) return;
    turning_.resume();
    after(
        0.1, [this] { turn_next(); }, "fanpai");
}

/// Who taps on and on to hurry the cards hasn't read the price that comes below his finger.
void CardTable::hear_touch() {
    constexpr double kInARow = 0.5;  // seconds
    const double now = game_clock().steady();
    taps_on_ = now < std::exchange(touched_, now) + kInARow;
}

void CardTable::show_buttons(bool over) {
    for (Widget* own : std::initializer_list<Widget*>{ui_.title, ui_.again.button, ui_.ok})
        own->set_visible(over && !show_);
    for (Widget* theirs : {ui_.get, ui_.close}) theirs->set_visible(over && show_ && show_->get);
    ui_.rays->set_visible(over);
    if (over) light_up();
    if (!over || !show_) return;
    for (PubCard* card : cards_) card->on_click([hero = card->hero()] { showHeroDetail(hero); });
}

/// The night takes the colour of the best hero.
void CardTable::light_up() {
    const HeroGrade* best = get_grade_of(std::ranges::max(heroes_, {}, &HeroDT::mColor).mColor);
    ui_.rays->set_color(theme_color(best ? get_grade_name_color(best->mGradeColor) : "white"));
    ui_.rays->set_opacity(0);
    ui_.rays->run(fade_to(FATEIN_TIEM, heroes_.size() == 1 ? 0.7f : 0.4f));
}

void CardTable::setGetBtnState(bool isGot) {
    ui_.get->set_touch_enabled(!isGot);
    ui_.get->set_grey(isGot);
    if (isGot) ui_.get->set_title(get_game_text(1901, "已领取"));
}

void CardTable::update_prices() {
    const PubCommonProp* prop = show_ ? nullptr : getPubCommonProp(draw_.pubId);
    std::vector<int32_t> items;
    if (prop) {
        price_ = common_price(*prop, draw_.num);
        ui_.again.button->set_grey(why_no_draw(draw_, price_.can_pay).has_value());
        ui_.again.show(price_);
        const DrawCost cost = draw_cost(prop->sysID);
        if (cost.takes_diamonds()) items.push_back(cost.gems.mCfgID);
        items.push_back(cost.ticket.mCfgID);
    }
    for (size_t i = 0; i < ui_.held.size(); ++i) ui_.held[i].show(i < items.size() ? items[i] : 0);
}

}  // namespace

Owned<PubResult> make_tavern_result(std::function<void()> confirm) {
    return make_node<CardTable>(std::move(confirm), std::nullopt);
}

Owned<PubResult> make_card_show(CardShow show) { return make_node<CardTable>(nullptr, std::move(show)); }
