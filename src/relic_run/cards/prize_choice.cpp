#include "relic_run/cards/prize_choice.h"

#include "common/kit/request_button.h"
#include "engine/button.h"
#include "relic_run/cards/card_face.h"
#include "relic_run/model/run.h"

namespace {

struct PrizeLayout {
    static constexpr auto kLayout = "relic_run/YJiChoiceCard";
    Widget *holder, *skills;
    Button* take;
    CardStory story;
    void bind(Binder& b) { b("choiceNd", holder)("sklNd", skills)("btn", take)("DescNd", story).row<CardFace>(); }
};

class QvYJChoiceCard : public BaseTip {
public:
    QvYJChoiceCard(RunScreen& screen, std::function<void()> chosen);
    void onClose() override;

private:
    struct Offer {
        int64_t mCrdID = 0;
        std::optional<QvYJCardCFG> mCrdCfg;
        RowNode<CardFace>* face = nullptr;
        const QvYJCardCFG* card() const { return mCrdCfg ? &*mCrdCfg : nullptr; }
    };
    void lay_out_cards();
    void select(const Offer& offer);
    void show_selected(const Offer& offer, bool selected) const;
    void close_after_choice(int64_t card);

    PrizeLayout ui_;
    RunScreen& screen_;
    std::function<void()> chosen_;
    std::vector<Offer> offers_;
    const Offer* mCurSel = nullptr;
    float scale_ = 1;  // less where the cards would leave the screen
    RequestButton take_{{ui_.take}};
};

QvYJChoiceCard::QvYJChoiceCard(RunScreen& screen, std::function<void()> chosen)
    : ui_(load<PrizeLayout>()), screen_(screen), chosen_(std::move(chosen)) {
    for (const int64_t card : relic_run().prizes()) offers_.push_back({card, relic_run().prize_card(card)});
    lay_out_cards();
    ui_.story.show(nullptr);
    ui_.take->on_click([this] {
        if (mCurSel && mCurSel->mCrdID > 0) take_.send(QvYJCSSelCard{mCurSel->mCrdID});
    });
    listen(EVN_CNY_CLOSE_SEL, [this](int64_t card) { close_after_choice(card); });
    const auto looked_at = std::ranges::find(offers_, screen_.prize_looked_at, &Offer::mCrdID);
    if (looked_at != offers_.end()) select(*looked_at);
    take_.resume(QvYJCSSelCard::kId);
}

void QvYJChoiceCard::onClose() {
    screen_.prize_looked_at = 0;
    BaseTip::onClose();
}

void QvYJChoiceCard::lay_out_cards() {
    const auto known = std::ranges::find_if(offers_, &Offer::card);
    const bool units = known == offers_.end() || !known->mCrdCfg->is_card_of(YJ_CRD_PROP);
    const Size room = ui_.holder->size();
    const auto count = static_cast<float>(offers_.size());
    const float step = std::min(CardFace::kSize.w + 36, room.w / count);
    scale_ = step / (CardFace::kSize.w + 36);

    float x = (room.w - step * (count - 1)) / 2;
    for (Offer& offer : offers_) {
        offer.face = &ui_.holder->add(make_row<CardFace>(*ui_.holder));
        offer.face->set_name("prize_" + std::to_string(&offer - offers_.data() + 1));
        offer.face->set_anchor({0.5f, 0.5f});
        offer.face->set_position({std::exchange(x, x + step), room.h / 2});
        offer.face->set_swallow(true);
        offer.face->on_touch([this, &offer](const Touch& touch) {
            if (touch.phase == TouchPhase::Began) select(offer);
        });
        offer.face->row.show(offer.card(), FaceStyle::Prize, units);
        show_selected(offer, false);
    }
}

void QvYJChoiceCard::show_selected(const Offer& offer, bool selected) const {
    if (const QvYJCardCFG* card = offer.card()) {
        offer.face->row.show_selected(selected);
        offer.face->row.show_rank(*card, selected);
    }
    offer.face->set_scale(scale_ * (selected ? 1.1f : 1));
    offer.face->set_z(selected ? 260 : 200);
}

void QvYJChoiceCard::select(const Offer& offer) {
    if (mCurSel == &offer || take_.waits()) return;
    if (mCurSel) show_selected(*mCurSel, false);
    mCurSel = &offer;
    screen_.prize_looked_at = offer.mCrdID;
    show_selected(offer, true);
    show_card_selection(*ui_.holder, *offer.face);
    ui_.story.show(offer.card());
    show_card_skills(*ui_.skills, offer.card());
    ui_.take->set_visible(true);
    for (Widget* below : std::initializer_list<Widget*>{ui_.skills, ui_.take})
        below->set_position({offer.face->position().x, below->position().y});
}

void QvYJChoiceCard::close_after_choice(int64_t card) {
    screen_.prize_looked_at = 0;
    const auto taken = std::ranges::find(offers_, card, &Offer::mCrdID);
    if (taken != offers_.end()) {
        taken->face->row.name->set_visible(false);
        screen_.fly_to_bag(*taken->face, taken->face->row.is_unit());
    }
    remove();
    if (taken != offers_.end() && chosen_) chosen_();
}

}  // namespace

bool create_yj_choice_card(RunScreen& screen, std::function<void()> chosen) {
    if (!relic_run().has_yj_prize()) return false;
    std::function<void()> again = chosen ? chosen : [&screen] { create_yj_choice_card(screen); };
    screen.open(make_node<QvYJChoiceCard>(screen, std::move(chosen)), RunScreen::kRoomDialog, std::move(again));
    return true;
}
