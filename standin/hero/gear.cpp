// What heroes wear: equipment, trinkets and gems.

#include <algorithm>

#include "protocol/gem.h"
#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "tables/gem.h"
#include "tables/item.h"
#include "tables/trinket.h"
#include "tables/unit.h"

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

NetGem* find_gem(Account& account, int64_t gem) {
    const auto found = std::ranges::find(account.gems, gem, &NetGem::mDbID);
    return found == account.gems.end() ? nullptr : &*found;
}

/// It is of his job or of any, and no finer than he is.
bool suits(const Account& account, const HeroBagRecord& hero, const NetGem& gem) {
    const GemCsv* row = get_dmd_cfg(gem.mCfgID);
    const GemGradeCsv* grade = get_dmd_grade(gem.mGrade);
    const JXUnitDT* unit = get_unit_data(hero.mHeroId);
    if (!row || !grade || !unit || !row->is_real_dmd()) return false;
    return (row->is_any_job() || row->mJobLm == unit->mUnitJob) &&
           may_wear(account, hero, WearLimit({gem.mGrade, grade->mUseLmLv}));
}

/// Without a gem the slot is emptied.
void wear_gem(StandIn& servers, HeroBagRecord& hero, NetGem* gem) {
    HeroEquip& worn = worn_by(hero, ETYPE_EQUIPDMD, 0);
    if (!gem && worn.mDbID == 0) return;
    if (NetGem* before = find_gem(servers.account, worn.mDbID)) before->mHeroDb = 0;
    if (gem) gem->mHeroDb = hero.mLogicId;
    worn = {ETYPE_EQUIPDMD, gem ? gem->mCfgID : 0, gem ? gem->mDbID : 0};
    tell_hero_change(servers, hero.mLogicId, gem ? HERO_PRO_DMDEQUIP : HERO_PRO_DMDUNEQUIP,
                     WornArtifact{0, worn.mCfgID, worn.mDbID});
}

Refusal move_gem(StandIn& servers, const CSDmdEqip& ask) {
    HeroBagRecord* hero = find_hero(servers.account, ask.mHeroDb);
    if (!hero) return REFUSED;
    NetGem* gem = nullptr;
    if (ask.mOptfor != MSG_HERO_DMDOPT_UNEQUIP) {
        const auto* on = std::get_if<DmdHOptEquip>(&ask.mOptArg);
        const auto* swap = std::get_if<DmdHOptReplace>(&ask.mOptArg);
        const auto named = on ? on->mOptInf : swap ? swap->mOptInf : std::vector<DmdHOptInf>{};
        gem = named.empty() ? nullptr : find_gem(servers.account, named[0].mDbId);
        if (!gem) return REFUSED;
        if (!suits(servers.account, *hero, *gem)) return NOT_REACHED;
        if (HeroBagRecord* other = find_hero(servers.account, gem->mHeroDb)) wear_gem(servers, *other, nullptr);
    }
    wear_gem(servers, *hero, gem);
    return GRANTED;
}

SCDmdOpt work_gem(StandIn& servers, const CSDmdOpt& ask) {
    Account& account = servers.account;
    // Requests and results number the same operations alike, but for the last one.
    const auto type = ask.mOptType == MSG_DMDOPT_QAAUTO ? UPDATE_DMD_QAAUTO : static_cast<DmdUpdate>(ask.mOptType);
    SCDmdOpt done{0, type, ask.mDmdID, ask.mDbID, ask.mParam};
    NetGem* gem = find_gem(account, ask.mDbID);
    if (!gem) return done.mCodes = REFUSED, done;
    if (const auto* up = std::get_if<DmdOptLvUp>(&ask.mParam)) gem->mDmDLv = up->mNewLv;
    if (const auto* down = std::get_if<DmdOptLvDwn>(&ask.mParam)) gem->mDmDLv = std::max(down->mDwnLv, 1);
    if (const auto* down = std::get_if<DmdOptQaDwn>(&ask.mParam)) gem->mGrade = std::max(down->mDwnQa, 1);
    const auto* up = std::get_if<DmdOptQaUp>(&ask.mParam);
    if (up) ++gem->mGrade;
    servers.push(SCRefDmd{{*gem}});
    if (!up) return done;
    for (const auto* used : {&up->mSame, &up->mJobs, &up->mAnys}) {
        for (const DmdQaUpArg& one : *used)
            std::erase_if(account.gems, [&](auto& held) { return held.mDbID == one.mDbId; });
    }
    return done;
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
    Account& account = servers.account;

    servers.for_veteran([&] { sort_out_gear(account); });
    servers.on([&](const CSDmdREQ&) {
        in_pages(account.gems, 200, [&](auto some, bool last) { servers.push(SCDmdREQ{std::move(some), last}); });
    });
    servers.on([&](const CSDmdOpt& ask) { return work_gem(servers, ask); });
    servers.on([&](const CSDmdEqip& ask) { return SCDmdEqip{move_gem(servers, ask), ask.mHeroDb, ask.mOptfor}; });
    answer_artifacts(servers);
}
