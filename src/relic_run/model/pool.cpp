#include "relic_run/model/pool.h"

#include <algorithm>

#include "base/log.h"
#include "player/battle_bag.h"
#include "tables/property.h"

const QvYJCardCFG* CardPool::get_yij_card(int64_t card) const {
    const auto found = mAllCard.find(card);
    return found == mAllCard.end() ? nullptr : &found->second;
}

CardPool::Cards CardPool::get_by_crdknd(int32_t kind) const {
    Cards cards;
    for (const int64_t id : in_play_) {
        if (const QvYJCardCFG& card = mAllCard.at(id); card.is_card_of(kind)) cards.push_back(&card);
    }
    return cards;
}

CardPool::Cards CardPool::fit_for_battle(int32_t unit_kind) const {
    Cards cards = get_by_crdknd(unit_to_jy_kind(unit_kind));
    for (const QvBagHERO* unit : get_battle_bag().get_units_by_kind(unit_kind)) {
        const QvYJCardCFG* card = get_yij_card(unit->get_db_id());
        if (card && std::ranges::find(cards, card) == cards.end()) cards.push_back(card);
    }
    std::erase_if(cards, [](const QvYJCardCFG* card) { return !card->can_join_battle() || !card->is_real_logic(); });
    return cards;
}

CardPool::Cards CardPool::best_first(int32_t kind) const {
    Cards cards;
    for (const auto& [id, card] : mAllCard) {
        if (card.is_card_of(kind)) cards.push_back(&card);
    }
    std::ranges::stable_sort(cards, std::greater(),
                             [](const QvYJCardCFG* card) { return std::pair(card->is_jinwu_card(), card->mCrdGrade); });
    return cards;
}

CardPool::Cards CardPool::get_yj_hero_cards() const { return best_first(YJ_CRD_HERO); }

CardPool::Cards CardPool::get_all_yj_prop_cards() const {
    Cards cards = best_first(YJ_CRD_PROP);
    std::erase_if(cards, [](const auto* card) { return card->mPropKND != kPropertyGround && !card->is_jinwu_card(); });
    return cards;
}

void CardPool::add_to_card_pool(QvYJCardCFG card) {
    const int64_t id = card.mCardID;
    const auto [place, joins] = mAllCard.try_emplace(id, std::move(card));
    if (joins && !place->second.mbLocked) in_play_.push_back(id);
}

void CardPool::load_bag_heros() {
    for (const int32_t kind : {OBJT_HERO, OBJT_LEAD, OBJT_YJUN, OBJT_BUILD}) {
        for (const QvBagHERO* unit : get_battle_bag().get_units_by_kind(kind)) {
            if (QvYJCardCFG card; card.init_by_bag_hero(unit)) add_to_card_pool(std::move(card));
        }
    }
}

void CardPool::reomve_card_from_all(int64_t card) {
    if (const auto found = mAllCard.find(card); found != mAllCard.end()) found->second.mbLocked = true;
}

void CardPool::rebuild_card_pol() {
    in_play_.clear();
    for (const auto& [id, card] : mAllCard) {
        if (!card.mbLocked) in_play_.push_back(id);
    }
}

void CardPool::ref_hero_perhp(double more, bool living_only) {
    for (auto& [id, card] : mAllCard) {
        if (card.is_card_of(YJ_CRD_HERO)) card.update_hp_per(more, living_only);
    }
}

bool CardPool::set_life(int64_t card, double share) {
    const auto found = mAllCard.find(card);
    if (found != mAllCard.end()) found->second.relife_yj_card(share);
    return found != mAllCard.end();
}

void CardPool::relife_hero_card(const QvYJPolCrd& record) {
    if (!set_life(record.mIdCard, record.mPerHP)) log_line("relife_hero", {{"CrdID", record.mIdCard}}, "[lostLocal]");
}

void CardPool::relife_all_units() {
    for (auto& [id, card] : mAllCard) {
        card.mbLocked = false;
        card.relife_yj_card(1);
    }
}
