#include "relic_run/cards/bags.h"

#include "app/effects.h"
#include "common/cells/hero_cell.h"
#include "common/kit/row_table.h"
#include "engine/progress.h"
#include "relic_run/cards/card_face.h"
#include "relic_run/cards/card_view.h"
#include "relic_run/model/run.h"

namespace {

constexpr size_t kCardsInARow = 4;

struct HeroBagCard {
    static constexpr auto kBag = "relic_run/YJiHeroBag";
    Widget* whole;
    HeroNode* hero;
    Progress* life;
    Node *dead, *out_of_play, *lent;
    void bind(Binder& b) { b.self(whole)("icn", hero)("hpbar", life)("die", dead)("lock", out_of_play)("frm", lent); }

    void show(const QvYJCardCFG& card) {
        hero->updateView(card.shown(relic_run().levels().mAddLvH));
        if (card.can_join_battle()) {
            hero->setNormal();
        } else {
            hero->setGray();
        }
        life->set_percent(static_cast<float>(std::max(card.mPerHP, 0.0) * 100));
        dead->set_visible(card.is_unit_die());
        out_of_play->set_visible(card.is_card_lock());
        lent->set_visible(card.is_zhy_card());
    }
};

struct PropertyBagCard : CardFace {
    static constexpr auto kBag = "relic_run/YJiCardBag";
    void show(const QvYJCardCFG& card) { CardFace::show(&card, FaceStyle::Bag); }
};

template <class Card>
struct BagRow {
    static constexpr auto kTemplate = "card_row";
    std::array<Card, kCardsInARow> cards;
    std::optional<float> scale;  // of a card at rest
    void bind(Binder& b) { b("card_{n}", cards); }
};

template <class Card>
struct CardBagLayout {
    static constexpr auto kLayout = Card::kBag;
    Widget* list;
    Node* empty;
    void bind(Binder& b) { b("cards", list)("empty", empty).template row<BagRow<Card>>(); }
};

template <class Card>
class CardBag : public BaseTip {
public:
    CardBag(RunScreen& screen, const CardPool::Cards& cards) : screen_(screen) {
        const auto ui = load<CardBagLayout<Card>>();
        for (const QvYJCardCFG* card : cards) cards_.push_back(*card);
        ui.empty->set_visible(cards_.empty());
        add_row_table<BagRow<Card>>(*ui.list, [this](BagRow<Card>& row, int index) {
            fill(row, index);
        }).updateView(static_cast<int>((cards_.size() + kCardsInARow - 1) / kCardsInARow));
    }

private:
    void fill(BagRow<Card>& row, int index) {
        if (!row.scale) row.scale = row.cards[0].whole->scale().x;
        size_t place = static_cast<size_t>(index) * kCardsInARow;
        for (Card& slot : row.cards) {
            Widget& whole = *slot.whole;
            whole.set_visible(place < cards_.size());
            if (!whole.visible()) continue;
            const QvYJCardCFG& card = cards_[place++];
            whole.stop_actions();
            whole.set_scale(*row.scale);
            slot.show(card);
            whole.set_swallow(false);
            whole.on_touch([&whole, scale = *row.scale](const Touch& touch) { RunBTNClickAnima(whole, touch, scale); });
            whole.on_click([&screen = screen_, id = card.mCardID] { create_yij_card_view(screen, id); });
        }
    }

    RunScreen& screen_;
    std::vector<QvYJCardCFG> cards_;
};

}  // namespace

void create_yij_hero_bag(RunScreen& screen) {
    screen.open(make_node<CardBag<HeroBagCard>>(screen, relic_run().pool().get_yj_hero_cards()), RunScreen::kBag,
                [&screen] { create_yij_hero_bag(screen); });
}

void create_yij_card_bag(RunScreen& screen) {
    screen.open(make_node<CardBag<PropertyBagCard>>(screen, relic_run().pool().get_all_yj_prop_cards()),
                RunScreen::kBag, [&screen] { create_yij_card_bag(screen); });
}
