// What the player does with his heroes: he raises, dresses, promotes, wakes and resets them, or takes them apart.

#include <algorithm>

#include "protocol/hero_change.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/hero/growth.h"
#include "standin/heroes.h"
#include "tables/constant.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/wear_limit.h"

HeroBagRecord* find_hero(Account& account, int64_t hero) {
    const auto found = std::ranges::find(account.heroes, hero, &HeroBagRecord::mLogicId);
    return found == account.heroes.end() ? nullptr : &*found;
}

void add_hero(StandIn& servers, int32_t unit, int32_t grade) {
    Account& account = servers.account;
    account.heroes.push_back({.mLogicId = ++account.next_id, .mHeroLv = 1, .mColor = grade, .mHeroId = unit});
    servers.push(JexMsgHeroUpdate{account.role_id, account.next_id, HERO_PRO_ADD, HeroAdded{unit, grade, 1}});
    did(servers, Deed::HeroGained, 1, unit);
}

HeroEquip& worn_by(HeroBagRecord& hero, EquipType type, int32_t place) {
    constexpr EquipType kSlots[] = {ETYPE_COMMON,  ETYPE_COMMON,   ETYPE_COMMON,  ETYPE_COMMON,
                                    ETYPE_SPEACIL, ETYPE_ARTIFACT, ETYPE_EQUIPDMD};
    for (size_t i = hero.mEquip.size(); i < std::size(kSlots); ++i) hero.mEquip.push_back({.mEqType = kSlots[i]});
    const int32_t slot = type == ETYPE_COMMON ? std::clamp(place, 0, 3) : static_cast<int32_t>(type) + 2;
    return hero.mEquip[static_cast<size_t>(slot)];
}

bool may_wear(const Account& account, const HeroBagRecord& hero, const WearLimit& limit) {
    int32_t level = hero.mHeroLv;
    const bool lent = std::ranges::any_of(account.temple_cells,
                                          [&](const auto& cell) { return cell.second.mHeroID == hero.mLogicId; });
    if (const std::vector<int64_t> priests = priests_of(account); lent && !priests.empty()) {
        level = std::ranges::find(account.heroes, priests.back(), &HeroBagRecord::mLogicId)->mHeroLv;
    }
    return limit.allows(hero.mColor, std::max(level, account.temple_level));
}

void tell_hero_change(StandIn& servers, int64_t hero, HERO_UPDATE_TYPE type, JexMsgHeroUpdate::Body body) {
    servers.push(JexMsgHeroUpdate{servers.account.role_id, hero, type, std::move(body)});
}

namespace {

/// One request about one hero, by the kind of its body.
struct HeroChange {
    StandIn& servers;
    HeroBagRecord& hero;
    HERO_UPDATE_TYPE type;

    Refusal operator()(const std::monostate&) const { return REFUSED; }
    Refusal operator()(const HeroLvUpOpt& step) const { return raise_level(servers, hero.mLogicId, step); }
    Refusal operator()(const HeroListOpt& copies) const { return awaken(servers, hero.mLogicId, copies.mLogicIds); }
    Refusal operator()(const HeroResetOpt&) const { return reset_hero(servers, hero); }
    Refusal operator()(const QAUpData& material) const { return promote(servers, hero.mLogicId, material); }
    Refusal operator()(const HeroReplaceOpt& piece) const { return replace_piece(servers, hero, piece); }
    Refusal operator()(const HeroEquipUpOpt& piece) const { return strengthen_piece(servers, hero, piece); }
    Refusal operator()(const HeroSoulOpt& soul) const { return link_souls(servers, hero, soul); }
    Refusal operator()(const HeroSoulKeyOpt& key) const { return turn_soul_key(servers, hero, key.mOptSoul); }

    Refusal operator()(const HeroEquipOpt& pieces) const {
        return type == HERO_PRO_EQUIP ? put_on(servers, hero, pieces) : take_off(servers, hero, pieces);
    }

    Refusal operator()(const HeroBusy& busy) const {
        const bool task = type == HERO_PRO_TERRTASK || type == HERO_PRO_CLEAR_TERRTASKID;
        (task ? hero.mTerrtask : hero.mTerrAppoint) = busy.mBusy;
        tell_hero_change(servers, hero.mLogicId, type, busy);
        return GRANTED;
    }
};

Refusal change_hero(StandIn& servers, const JexMsgHeroSendOPT& ask) {
    if (ask.mOptType == HERO_OPT_DECOM) return decompose(servers, std::get<HeroListOpt>(ask.mBody).mLogicIds);
    HeroBagRecord* hero = find_hero(servers.account, ask.mLogicId);
    return hero ? std::visit(HeroChange{servers, *hero, ask.mOptType}, ask.mBody) : REFUSED;
}

}  // namespace

void answer_hero_changes(StandIn& servers) {
    servers.on([&](const JexMsgHeroSendOPT& ask) {
        const Refusal why = change_hero(servers, ask);
        if (why == GRANTED) {
            follow_partners(servers);
            tell_priests(servers);
        }
        return JexMsgHeroOPTBack{ask.mUid, ask.mLogicId, ask.mOptType, why, ask.isEnd};
    });
}
