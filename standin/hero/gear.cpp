// What heroes wear: equipment and trinkets.

#include <algorithm>

#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "tables/item.h"
#include "tables/trinket.h"

namespace {

bool is_piece_place(EquipType type, int32_t place) {
    return type == ETYPE_COMMON ? place >= 0 && place < 4 : type == ETYPE_SPEACIL && place == 0;
}

Refusal check_piece(const Account& account, const HeroBagRecord& hero, const EquipChange& piece) {
    const JXItemCsv* row = get_item_of(piece.eItemId);
    const int32_t slot = piece.eType == ETYPE_COMMON ? piece.ePos + 1 : EP_JEWELTY;
    if (!row || !is_piece_place(piece.eType, piece.ePos) || row->mItemEquip != slot) return REFUSED;
    return row->getEquipType(hero.mHeroId) > 0 && may_wear(account, hero, row->mLmts) ? GRANTED : NOT_REACHED;
}

/// Puts an item in a place and what was there into the bag; 0 only empties it.
void wear(StandIn& servers, HeroBagRecord& hero, const EquipChange& piece) {
    const int32_t before = std::exchange(worn_by(hero, piece.eType, piece.ePos).mCfgID, piece.eItemId);
    if (before != 0) change_item(servers, before, 1, GETWAY_HERO_UNEQUIP);
}

/// What the way from one star of a piece to a higher one costs; none where the material doesn't reach.
std::optional<std::vector<ItemCount>> price_of_stars(const JXItemCsv& from, const JXItemCsv& to,
                                                     const std::vector<CfgCountPair>& given) {
    if (from.is_item_kind(IKND_SUB)) {
        const TrinketCsv* step = get_trinket_data(from.mItemLv);
        return step && to.mItemID == from.mItemID + 1 ? std::optional(step->getComposeItems()) : std::nullopt;
    }
    std::vector<ItemCount> price{{ITM_MY_GOLD, 0}};
    int64_t points = 0;
    for (const auto& [item, count] : given) {
        if (const JXItemCsv* row = get_item_of(item)) points += int64_t{row->mItemHeight[0]} * count;
        price.push_back({item, count});
    }
    for (const JXItemCsv* star = &from; star && star != &to; star = get_item_of(star->mItemID + 1)) {
        points -= star->mItemHeight[1];
        price[0].mCount += star->mUpCost;
    }
    return points >= 0 ? std::optional(price) : std::nullopt;
}

/// Spare pieces have no stars yet, and one of the team shows what a set looks like.
void sort_out_gear(Account& account) {
    constexpr size_t kDressed = 4;
    constexpr int32_t kBlueSet = 500030, kSlotStep = 1000, kTrinket = 580021;
    std::erase_if(account.items, [](const auto& held) {
        const JXItemCsv* row = get_item_of(held.first);
        return row && row->is_equip_item() && row->mItemStar > (row->is_item_kind(IKND_SUB) ? 1 : 0);
    });
    if (account.heroes.size() <= kDressed || !get_item_of(kTrinket)) return;
    HeroBagRecord& hero = account.heroes[kDressed];
    for (int32_t place = 0; place < 4; ++place)
        worn_by(hero, ETYPE_COMMON, place).mCfgID = kBlueSet + (place + 1) * kSlotStep + 3 - place;
    worn_by(hero, ETYPE_SPEACIL, 0).mCfgID = kTrinket;
}

}  // namespace

Refusal put_on(StandIn& servers, HeroBagRecord& hero, const HeroEquipOpt& pieces) {
    std::vector<ItemCount> taken;
    for (const EquipChange& piece : pieces.mEquipData) {
        if (const Refusal why = check_piece(servers.account, hero, piece)) return why;
        taken.push_back({piece.eItemId, 1});
    }
    if (const Refusal why = take_price(servers, taken, GETWAY_HERO_EQUIP)) return why;
    for (const EquipChange& piece : pieces.mEquipData) wear(servers, hero, piece);
    tell_hero_change(servers, hero.mLogicId, HERO_PRO_EQUIP, pieces);
    did(servers, Deed::EquipWorn, std::ssize(taken));
    return GRANTED;
}

Refusal take_off(StandIn& servers, HeroBagRecord& hero, const HeroEquipOpt& pieces) {
    HeroEquipOpt emptied = pieces;
    for (EquipChange& piece : emptied.mEquipData) {
        if (!is_piece_place(piece.eType, piece.ePos) || worn_by(hero, piece.eType, piece.ePos).mCfgID != piece.eItemId)
            return REFUSED;
        piece.eItemId = 0;
    }
    for (const EquipChange& piece : emptied.mEquipData) wear(servers, hero, piece);
    tell_hero_change(servers, hero.mLogicId, HERO_PRO_UNEQUIP, emptied);
    return GRANTED;
}

Refusal replace_piece(StandIn& servers, HeroBagRecord& hero, const HeroReplaceOpt& piece) {
    const EquipChange wanted{piece.mEquipType, piece.mEquipPos, piece.mReplaceId};
    if (const Refusal why = check_piece(servers.account, hero, wanted)) return why;
    if (HeroBagRecord* other = find_hero(servers.account, piece.mEquipHeroID)) {
        if (const Refusal why = take_off(servers, *other, {{wanted}})) return why;
    }
    if (const Refusal why = take_price(servers, {{piece.mReplaceId, 1}}, GETWAY_HERO_EQUIP)) return why;
    wear(servers, hero, wanted);
    tell_hero_change(servers, hero.mLogicId, HERO_PRO_REPLACE,
                     HeroReplaced{piece.mEquipType, piece.mEquipPos, piece.mEquipId, piece.mReplaceId});
    did(servers, Deed::EquipWorn);
    return GRANTED;
}

Refusal strengthen_piece(StandIn& servers, HeroBagRecord& hero, const HeroEquipUpOpt& piece) {
    if (!is_piece_place(piece.mEquipType, piece.mEquipPos)) return REFUSED;
    HeroEquip& worn = worn_by(hero, piece.mEquipType, piece.mEquipPos);
    const JXItemCsv *from = get_item_of(piece.mEquipId), *to = get_item_of(piece.mPurEquipId);
    const int32_t stars = piece.mPurEquipId - piece.mEquipId;  // the stars of one piece stand side by side
    if (worn.mCfgID != piece.mEquipId || !from || !to || stars < 1 || to->mItemStar - from->mItemStar != stars)
        return REFUSED;
    const auto price = price_of_stars(*from, *to, piece.mEquipData);
    if (const Refusal why = price ? take_price(servers, *price, GETWAY_HERO_EQUIPUP) : TOO_FEW_ITEMS) return why;
    worn.mCfgID = piece.mPurEquipId;
    tell_hero_change(servers, hero.mLogicId, HERO_PRO_EQUIPUP,
                     HeroEquipUpgraded{piece.mEquipType, piece.mEquipPos, piece.mPurEquipId});
    did(servers, Deed::EquipStrengthened, stars);
    return GRANTED;
}

void undress(StandIn& servers, HeroBagRecord& hero, std::initializer_list<EquipType> types) {
    HeroEquipOpt pieces;
    for (const EquipType type : types) {
        if (type == ETYPE_ARTIFACT) take_artifact_off(servers, hero);
        if (type == ETYPE_EQUIPDMD) wear_gem(servers, hero, nullptr);
        for (int32_t place = 0; is_piece_place(type, place); ++place) {
            if (const int32_t worn = worn_by(hero, type, place).mCfgID)
                pieces.mEquipData.push_back({type, place, worn});
        }
    }
    if (!pieces.mEquipData.empty()) take_off(servers, hero, pieces);
}

void answer_gear(StandIn& servers) {
    servers.for_veteran([&] { sort_out_gear(servers.account); });
    answer_artifacts(servers);
    answer_gems(servers);
}
