#include "hero/gear/requests.h"

#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"

namespace {

EquipChange getSEquipPos(SlotPiece piece) {
    if (piece.mPosType > EPOS_COMNUM) return {ETYPE_SPEACIL, 0, piece.mCfgID};
    return {ETYPE_COMMON, piece.mPosType - 1, piece.mCfgID};
}

int32_t worn_id(int64_t hero, int32_t slot) { return get_battle_bag().get_equiped_id(hero, slot); }

/// Sends, and remembers the id.
auto sender(int& last) {
    return [&last]<class M>(const M& request) {
        JexSendMsgToS(request);
        last = M::kId;
    };
}

}  // namespace

std::vector<CfgCountPair> as_pairs(const std::vector<ItemCount>& things) {
    std::vector<CfgCountPair> pairs;
    for (const auto& [id, count] : things) pairs.push_back({id, static_cast<int32_t>(count)});
    return pairs;
}

JexMsgHeroSendOPT equip_message(int64_t hero, HERO_UPDATE_TYPE type, const std::vector<SlotPiece>& pieces) {
    HeroEquipOpt changes;
    for (const SlotPiece& piece : pieces) changes.mEquipData.push_back(getSEquipPos(piece));
    return {get_role_id(), hero, type, std::move(changes)};
}

JexMsgHeroSendOPT replace_message(int64_t hero, SlotPiece piece, int64_t wearer) {
    const EquipChange place = getSEquipPos(piece);
    return {get_role_id(), hero, HERO_PRO_REPLACE,
            HeroReplaceOpt{place.eType, place.ePos, worn_id(hero, piece.mPosType), piece.mCfgID, wearer}};
}

JexMsgHeroSendOPT equip_up_message(int64_t hero, SlotPiece target, const std::vector<ItemCount>& material) {
    const EquipChange place = getSEquipPos(target);
    return {get_role_id(), hero, HERO_PRO_EQUIPUP,
            HeroEquipUpOpt{place.eType, place.ePos, worn_id(hero, target.mPosType), target.mCfgID, as_pairs(material)}};
}

JexHeroArtifactOPTSend wear_artifact_message(int64_t hero, const QvBagArtifact& artifact) {
    JexHeroArtifactOPTSend ask{get_role_id(), hero, HERO_ARTIFACT_OPT::EQUIP, {{0, artifact.mCfgID, artifact.mDbID}}};
    if (artifact.mHeroId > 0 || worn_id(hero, EP_ARTIFACT) != 0) {
        ask.mOptType = HERO_ARTIFACT_OPT::EQUIPREPLACE;
        ask.mAnHeroId = artifact.mHeroId > 0 ? artifact.mHeroId : hero;
    }
    return ask;
}

JexHeroArtifactOPTSend take_artifact_off_message(int64_t hero) {
    const QvBagHERO* wearer = get_battle_bag().get_bag_hero(hero);
    const UnitEquipSlot worn = wearer ? wearer->mEquip[EP_ARTIFACT - 1] : UnitEquipSlot{};
    return {get_role_id(), hero, HERO_ARTIFACT_OPT::UNEQUIP, {{0, worn.mCfgID, worn.mDbID}}};
}

CSDmdEqip wear_gem_message(int64_t hero, const QvBagDmD& gem) {
    const std::vector<DmdHOptInf> gems{{0, gem.mCfgID, gem.mDbID}};
    if (!gem.is_dmd_equiped() && worn_id(hero, EP_DMDEQUIP) == 0) {
        return {hero, MSG_HERO_DMDOPT_EQUIP, DmdHOptEquip{gems}};
    }
    return {hero, MSG_HERO_DMDOPT_EQUIPREPLACE, DmdHOptReplace{gems, gem.mHeroID}};
}

CSDmdEqip take_gem_off_message(int64_t hero) { return {hero, MSG_HERO_DMDOPT_UNEQUIP, DmdHOptUnEqp{{0}}}; }

int send_take_off(int64_t hero, const std::vector<int32_t>& slots) {
    int last = 0;
    const auto send = sender(last);
    std::vector<SlotPiece> pieces;
    for (const int32_t slot : slots) {
        const int32_t worn = worn_id(hero, slot);
        if (worn <= 0) continue;
        if (slot == EP_DMDEQUIP) {
            send(take_gem_off_message(hero));
        } else if (slot == EP_ARTIFACT) {
            send(take_artifact_off_message(hero));
        } else {
            pieces.push_back({slot, worn});
        }
    }
    if (!pieces.empty()) send(equip_message(hero, HERO_PRO_UNEQUIP, pieces));
    return last;
}

int send_put_on(int64_t hero, const AutoEquip& choice) {
    int last = 0;
    const auto send = sender(last);
    const BatOBJBag& bag = get_battle_bag();
    if (const QvBagDmD* gem = bag.find_dmd(choice.gem)) send(wear_gem_message(hero, *gem));
    if (const QvBagArtifact* artifact = bag.get_equip_artifact(choice.artifact))
        send(wear_artifact_message(hero, *artifact));
    for (const SlotPiece& piece : choice.replace) send(replace_message(hero, piece));
    if (!choice.put_on.empty()) send(equip_message(hero, HERO_PRO_EQUIP, choice.put_on));
    return last;
}
