// What the player does with his heroes: he raises, dresses, promotes, wakes and resets them, or takes them apart.

#include <algorithm>

#include "protocol/artifact.h"
#include "protocol/hero_change.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/heroes.h"
#include "tables/constant.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/item_kinds.h"
#include "tables/unit.h"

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

namespace {

/// One request about one hero. Each kind of it answers whether it could be done.
struct HeroChange {
    StandIn& servers;
    const JexMsgHeroSendOPT& ask;
    Account& account = servers.account;
    HeroBagRecord* hero = find_hero(account, ask.mLogicId);

    void tell(HERO_UPDATE_TYPE type, JexMsgHeroUpdate::Body body, int64_t whom = 0) const {
        servers.push(JexMsgHeroUpdate{account.role_id, whom != 0 ? whom : ask.mLogicId, type, std::move(body)});
    }

    /// Puts an item in a place and what was there into the bag; 0 only empties it.
    void wear(HeroBagRecord& who, EquipType type, int32_t place, int32_t item) const {
        const int32_t before = std::exchange(worn_by(who, type, place).mCfgID, item);
        if (before != 0) change_item(servers, before, 1);
    }

    void undress(HeroBagRecord& who) const {
        for (int32_t place = 0; place < 4; ++place) wear(who, ETYPE_COMMON, place, 0);
        wear(who, ETYPE_SPEACIL, 0, 0);
        const int64_t artifact = std::exchange(worn_by(who, ETYPE_ARTIFACT, 0), {ETYPE_ARTIFACT}).mDbID;
        for (NetArtifact& held : account.artifacts) {
            if (held.mArtiId != artifact) continue;
            held.mHeroId = 0;
            servers.push(JexArtifactUpdate{{held}});
        }
    }

    void use_up(const std::vector<int64_t>& heroes) const {
        for (const int64_t id : heroes) {
            if (HeroBagRecord* used = find_hero(account, id)) undress(*used);
            std::erase_if(account.heroes, [id](const HeroBagRecord& one) { return one.mLogicId == id; });
        }
    }

    bool operator()(const std::monostate&) const { return false; }

    bool operator()(const HeroLvUpOpt& to) const {
        if (!hero || to.mPurLv <= hero->mHeroLv || !pay(servers, get_LvUp_cost(hero->mHeroLv, to.mPurLv))) return false;
        const int32_t before = std::exchange(hero->mHeroLv, to.mPurLv);
        tell(HERO_PRO_LVUP, HeroLevelled{to.mPurLv, before});
        return true;
    }

    bool operator()(const HeroResetOpt&) const {
        if (!hero) return false;
        undress(*hero);
        const std::vector<ItemCount> returned = get_LvUp_cost(1, std::exchange(hero->mHeroLv, 1));
        tell(HERO_OPT_RESET, HeroReset{1});
        give(servers, returned, GETWAY_HERO_RESET);
        return true;
    }

    bool operator()(const HeroListOpt& list) const {
        if (ask.mOptType == HERO_PRO_WAKEUP) {
            if (!hero) return false;
            use_up(list.mLogicIds);
            tell(HERO_PRO_WAKEUP, HeroAwakened{++find_hero(account, ask.mLogicId)->mWakeLv, list.mLogicIds});
            return true;
        }
        std::map<int32_t, int64_t> sum;
        for (const int64_t id : list.mLogicIds) {
            const HeroBagRecord* gone = find_hero(account, id);
            const JXUnitDT* unit = gone ? get_unit_data(gone->mHeroId) : nullptr;
            const HeroGrade* grade = unit ? get_grade_of(gone->mColor, unit->mCompType) : nullptr;
            if (!grade || grade->mDecompNum.size() < 2) continue;
            sum[static_cast<int32_t>(get_const_value(CHERO_DCOMGOT))] += grade->mDecompNum[0];
            sum[static_cast<int32_t>(get_const_value2(CHERO_DCOMGOT))] += grade->mDecompNum[1];
        }
        use_up(list.mLogicIds);
        tell(HERO_OPT_DECOM, list);
        std::vector<ItemCount> got;
        for (const auto& [item, count] : sum) got.push_back({item, count});
        give(servers, got, GETWAY_HERO_DECOMPOS);
        return true;
    }

    bool operator()(const QAUpData& material) const {
        if (!hero) return false;
        for (const auto* used : {&material.mSame, &material.mRace, &material.mAny}) use_up(*used);
        tell(HERO_PRO_QAUP, HeroPromoted{++find_hero(account, ask.mLogicId)->mColor, material});
        return true;
    }

    bool operator()(const HeroEquipOpt& pieces) const {
        if (!hero) return false;
        const bool on = ask.mOptType == HERO_PRO_EQUIP;
        HeroEquipOpt now = pieces;
        for (EquipChange& piece : now.mEquipData) {
            if (on && !pay(servers, {{piece.eItemId, 1}})) return false;
            if (!on) piece.eItemId = 0;
            wear(*hero, piece.eType, piece.ePos, piece.eItemId);
        }
        tell(ask.mOptType, now);
        return true;
    }

    bool operator()(const HeroReplaceOpt& piece) const {
        if (!hero) return false;
        if (HeroBagRecord* other = find_hero(account, piece.mEquipHeroID)) {
            worn_by(*other, piece.mEquipType, piece.mEquipPos).mCfgID = 0;
            tell(HERO_PRO_UNEQUIP, HeroEquipOpt{{{piece.mEquipType, piece.mEquipPos, 0}}}, other->mLogicId);
        } else if (!pay(servers, {{piece.mReplaceId, 1}})) {
            return false;
        }
        wear(*hero, piece.mEquipType, piece.mEquipPos, piece.mReplaceId);
        tell(HERO_PRO_REPLACE, HeroReplaced{piece.mEquipType, piece.mEquipPos, piece.mEquipId, piece.mReplaceId});
        return true;
    }

    bool operator()(const HeroEquipUpOpt& piece) const {
        std::vector<ItemCount> material;
        for (const CfgCountPair& one : piece.mEquipData) material.push_back({one.mCfgID, one.mCount});
        if (!hero || !pay(servers, material)) return false;
        worn_by(*hero, piece.mEquipType, piece.mEquipPos).mCfgID = piece.mPurEquipId;
        tell(HERO_PRO_EQUIPUP, HeroEquipUpgraded{piece.mEquipType, piece.mEquipPos, piece.mPurEquipId});
        return true;
    }

    bool operator()(const HeroBusy& busy) const {
        if (!hero) return false;
        const bool task = ask.mOptType == HERO_PRO_TERRTASK || ask.mOptType == HERO_PRO_CLEAR_TERRTASKID;
        (task ? hero->mTerrtask : hero->mTerrAppoint) = busy.mBusy;
        tell(ask.mOptType, busy);
        return true;
    }

    bool operator()(const HeroSoulOpt& soul) const {
        HeroBagRecord* partner = find_hero(account, soul.mSoulConnID);
        if (!hero || !partner) return false;
        const bool on = soul.mOptSoul == SOUL_ON;
        hero->mSoulConnID = on ? partner->mLogicId : 0;
        partner->mSoulConnID = on ? hero->mLogicId : 0;
        hero->mHeroLv = on ? partner->mHeroLv : 1;
        hero->mColor = on ? partner->mColor : HGID_1 + 3;
        tell(HERO_PRO_SOULCONN, HeroSoulLinked{hero->mHeroLv, hero->mColor, soul.mSoulConnID, soul.mOptSoul});
        return true;
    }

    bool operator()(const HeroSoulKeyOpt& key) const {
        if (!hero) return false;
        hero->mSoulConnKey = key.mOptSoul == SOUL_ON;
        tell(HERO_PRO_SOULKEY, key);
        return true;
    }
};

void wear_artifact(StandIn& servers, HeroBagRecord& hero, HERO_UPDATE_TYPE type, const WornArtifact& piece) {
    HeroEquip& worn = worn_by(hero, ETYPE_ARTIFACT, 0);
    const int64_t before = worn.mDbID;
    worn.mCfgID = piece.mCfgID;
    worn.mDbID = piece.mDbID;
    JexArtifactUpdate changed;
    for (NetArtifact& held : servers.account.artifacts) {
        if (held.mArtiId != before && held.mArtiId != piece.mDbID) continue;
        held.mHeroId = held.mArtiId == piece.mDbID ? hero.mLogicId : 0;
        changed.mArtifacts.push_back(held);
    }
    servers.push(changed);
    servers.push(JexMsgHeroUpdate{servers.account.role_id, hero.mLogicId, type, piece});
}

}  // namespace

void answer_hero_changes(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgHeroSendOPT& ask) {
        const bool done = std::visit(HeroChange{servers, ask}, ask.mBody);
        if (done) tell_priests(servers);
        return JexMsgHeroOPTBack{ask.mUid, ask.mLogicId, ask.mOptType, done ? 0 : 1, ask.isEnd};
    });
    servers.on([&](const JexHeroArtifactOPTSend& ask) {
        JexHeroArtifactOPTBack done{ask.mUid, ask.mHeroId, ask.mOptType, 1};
        HeroBagRecord* hero = find_hero(account, ask.mHeroId);
        if (!hero || ask.mArtifacts.empty()) return done;
        if (ask.mOptType == HERO_ARTIFACT_OPT::UNEQUIP) {
            wear_artifact(servers, *hero, HERO_PRO_ARTIUNEQUIP, {});
        } else {
            HeroBagRecord* other = find_hero(account, ask.mAnHeroId.value_or(0));
            if (other) wear_artifact(servers, *other, HERO_PRO_ARTIUNEQUIP, {});
            wear_artifact(servers, *hero, other ? HERO_PRO_ARTIREPLACE : HERO_PRO_ARTIEQUIP, ask.mArtifacts[0]);
        }
        done.mRet = 0;
        return done;
    });
    servers.on([&](const JexMsgBagAdd& ask) {
        const auto price = static_cast<int32_t>(get_const_value(CHERO_BAGADD));
        const auto room = static_cast<int32_t>(get_const_value2(CHERO_BAGADD));
        const bool paid = pay(servers, {{ITM_MY_GEMS, price}});
        if (paid) account.hero_room += room;
        return JexMsgBagAddBack{ask.mUid, paid ? 0 : 1, price, room, account.hero_room};
    });
}
