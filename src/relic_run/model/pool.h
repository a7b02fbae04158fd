#pragma once

#include <map>

#include "relic_run/model/card.h"

/// All cards of a run. A card joins once and stays; it may be wounded, fall, or be put out of play.
class CardPool {
public:
    using Cards = std::vector<const QvYJCardCFG*>;

    const QvYJCardCFG* get_yij_card(int64_t card) const;
    const std::map<int64_t, QvYJCardCFG>& get_all_cards() const { return mAllCard; }
    /// Those in play, in the order in which they came. The properties among them act in every battle.
    Cards get_by_crdknd(int32_t kind) const;
    Cards get_props_used() const { return get_by_crdknd(YJ_CRD_PROP); }
    /// Who can be placed in a battle: the cards in play that stand, then the player's own that a revive has freed.
    Cards fit_for_battle(int32_t unit_kind) const;

    // For the bags, with those out of play: the best first, and harmful properties before all others
    Cards get_yj_hero_cards() const;
    Cards get_all_yj_prop_cards() const;

    void add_to_card_pool(QvYJCardCFG card);  // of two with one id the first stays
    void load_bag_heros();                    // the player's units that the server hasn't named are unhurt
    void reomve_card_from_all(int64_t card);  // out of play, from the next rebuild on
    void rebuild_card_pol();

    void ref_hero_perhp(double more, bool living_only);
    bool set_life(int64_t card, double share);  // false where there is no such card
    void relife_hero_card(const QvYJPolCrd& record);
    /// All are whole and free again; the run's own that were out of play come back only with the next rebuild.
    void relife_all_units();

private:
    Cards best_first(int32_t kind) const;

    std::map<int64_t, QvYJCardCFG> mAllCard;
    std::vector<int64_t> in_play_;
};
