#include "player/hero_update.h"

#include "base/log.h"
#include "player/battle_bag.h"
#include "player/bonds.h"
#include "tables/hero/ids.h"

// Heroes that are used up are gone before anybody hears of it, so listeners ask for heroes by their id.

namespace {

/// One change of one hero. The body that its type has is always there, since the message was read by that type.
struct Update {
    BatOBJBag& bag;
    const JexMsgHeroUpdate& message;
    QvBagHERO* hero = bag.get_bag_hero(message.mLogicId);

    template <class Body>
    const Body& body() const {
        return std::get<Body>(message.mBody);
    }
    void apply(const HeroPatch& patch) const {
        if (!hero) return;
        hero->init_from_net(patch);
        if (patch.mHeroLv && bag.isValhaFateHeroId(message.mLogicId)) bag.settle_levels();
    }
    void busy(const HeroPatch& patch) const {
        apply(patch);
        events().raise(HERO_DATA_EVENT);
    }
    void remove(const std::vector<int64_t>& heroes) const {
        for (const int64_t id : heroes) bag.remove_bag_hero(id);
        bag.update_dmd_used();  // the gems that they wore are free again
    }
    void altar() const { events().raise(HERO_ALTAR_EVENT, message); }
    /// For changes of what a hero wears: its attributes, and the views of the team.
    void worn() const {
        hero->update_hero_power();
        hero->rebuild_props();
        events().raise(HERO_EQUIP_UPDATE);
        send_ref_battle_team_event(TEAM_TYPE_HERO);
    }
};

void added(const Update& update) {
    const auto& body = update.body<HeroAdded>();
    QvBagHERO hero(update.message.mLogicId, body.mHeroId);
    hero.init_from_net({.mHeroLv = body.mHeroLv,
                        .mColor = body.mColor,
                        .mGotTime = body.mGotTime,
                        .mTerrtask = body.mTerrtask,
                        .mTerrAppoint = body.mTerrAppoint});
    update.bag.add_bag_hero(std::move(hero));
    events().raise(HERO_DATA_EVENT);
    events().raise(HERO_NUM_UPDATE);
    update.altar();
    update_red_dot(RID_HERO_50103);
    if (checkIsNeedHero(body.mHeroId, body.mColor)) update_red_dot(RID_QYST_308003);
}

void levelled(const Update& update) {
    update.apply({.mHeroLv = update.body<HeroLevelled>().mHeroLv});
    if (update.hero) events().raise(HERO_DATA_EVENT);
    events().raise(HERO_ATTR_EVENT, update.message);
    update.altar();
    send_ref_battle_team_event(TEAM_TYPE_HERO);
}

void promoted(const Update& update) {
    const auto& body = update.body<HeroPromoted>();
    update.apply({.mColor = body.mColor});
    for (const auto* used : {&body.mUsed.mSame, &body.mUsed.mRace, &body.mUsed.mAny}) update.remove(*used);
    events().raise(HERO_DATA_EVENT);
    update.altar();
    events().raise(HERO_NUM_UPDATE);
    send_ref_battle_team_event(TEAM_TYPE_HERO);
}

void reset(const Update& update) {
    if (update.hero) {
        for (int32_t slot = EP_WEAPON; slot <= EP_ARTIFACT; ++slot)
            update.hero->mEquip[static_cast<size_t>(slot) - 1] = {};
        update.apply({.mHeroLv = update.body<HeroReset>().mHeroLv});
        events().raise(HERO_DATA_EVENT);
    }
    update.altar();
    send_ref_battle_team_event(TEAM_TYPE_HERO);
}

void decomposed(const Update& update) {
    update.remove(update.body<HeroListOpt>().mLogicIds);
    events().raise(HERO_DATA_EVENT);
    update.altar();
    events().raise(HERO_NUM_UPDATE);
    update_red_dot(RID_HERO_50103);
    send_ref_battle_team_event(TEAM_TYPE_HERO);
}

void awakened(const Update& update) {
    const auto& body = update.body<HeroAwakened>();
    update.apply({.mWakeLv = body.mWakeLv});
    if (update.hero) events().raise(HERO_DATA_EVENT);
    update.remove(body.mLogicIds);
    events().raise(HERO_DATA_EVENT);
    events().raise(HERO_NUM_UPDATE);
    update.altar();
    events().raise(REF_HERO_PROP);
    send_ref_battle_team_event(TEAM_TYPE_HERO);
}

void equipped(const Update& update) {
    if (!update.hero) return;
    for (const EquipChange& change : update.body<HeroEquipOpt>().mEquipData) {
        update.hero->set_hero_equip(change.eType, change.ePos + 1, change.eItemId);
    }
    update.worn();
}

void exchanged(const Update& update, EquipType type, int32_t position, int32_t item) {
    if (!update.hero) return;
    update.hero->set_hero_equip(type, position + 1, item);
    update.worn();
}

void artifact(const Update& update) {
    const auto& body = update.body<WornArtifact>();
    if (!update.hero) return;
    update.hero->set_hero_equip(ETYPE_ARTIFACT, EP_ARTIFACT, body.mCfgID, body.mDbID);
    update.worn();
}

void gem(const Update& update, bool on) {
    if (!update.hero) return;
    const auto& body = update.body<WornArtifact>();
    update.hero->set_hero_equip(ETYPE_EQUIPDMD, EP_DMDEQUIP, on ? body.mCfgID : 0, on ? body.mDbID : 0);
    update.hero->update_hero_power();
    update.hero->rebuild_props();
    if (on) update.altar();  // it still sees whom the gem was taken from
    update.bag.update_dmd_used();
    if (!on) update.altar();
    events().raise(HERO_EQUIP_UPDATE);
    send_ref_battle_team_event(TEAM_TYPE_HERO);
}

void soul_linked(const Update& update) {
    const auto& body = update.body<HeroSoulLinked>();
    const bool on = body.mOptSoul == SOUL_ON;
    const bool again = on && update.hero && update.hero->mSoulConnID == body.mSoulConnID;
    QvBagHERO* partner = update.bag.get_bag_hero(body.mSoulConnID);
    update.apply({.mHeroLv = body.mHeroLv, .mColor = body.mColor, .mSoulConnID = on ? body.mSoulConnID : 0});
    if (partner) partner->init_from_net({.mSoulConnID = on ? update.message.mLogicId : 0});
    if (on && !again) update_pvp_def_team();
    events().raise(HERO_DATA_EVENT);

    JexMsgHeroUpdate now = update.message;  // after a parting the altar reads no partner
    if (!on) std::get<HeroSoulLinked>(now.mBody).mSoulConnID = 0;
    events().raise(HERO_ALTAR_EVENT, now);
}

}  // namespace

bool run_hero_update_func(BatOBJBag& bag, const JexMsgHeroUpdate& message) {
    const Update update{bag, message};
    switch (message.mOptType) {
        case HERO_PRO_ADD: added(update); return true;
        case HERO_PRO_DEL:  // the hero itself goes with what has used it up
            events().raise(HERO_NUM_UPDATE);
            events().raise(HERO_WAKE_UPDATE);
            return true;
        case HERO_PRO_LVUP: levelled(update); return true;
        case HERO_PRO_QAUP: promoted(update); return true;
        case HERO_OPT_RESET: reset(update); return true;
        case HERO_OPT_DECOM: decomposed(update); return true;
        case HERO_PRO_WAKEUP: awakened(update); return true;
        case HERO_PRO_EQUIP:
        case HERO_PRO_UNEQUIP: equipped(update); return true;
        case HERO_PRO_REPLACE: {
            const auto& body = update.body<HeroReplaced>();
            exchanged(update, body.mEquipType, body.mEquipPos, body.mReplaceId);
            return true;
        }
        case HERO_PRO_EQUIPUP: {
            const auto& body = update.body<HeroEquipUpgraded>();
            exchanged(update, body.mEquipType, body.mEquipPos, body.mEquipId);
            return true;
        }
        case HERO_PRO_ARTIEQUIP:
        case HERO_PRO_ARTIUNEQUIP:
        case HERO_PRO_ARTIREPLACE: artifact(update); return true;
        case HERO_PRO_DMDEQUIP: gem(update, true); return true;
        case HERO_PRO_DMDUNEQUIP: gem(update, false); return true;
        case HERO_PRO_DMDREPLACE: return true;  // comes as a gem put on
        case HERO_PRO_TERRAPPOINT:
        case HERO_PRO_CLEAR_TERRTASK: update.busy({.mTerrAppoint = update.body<HeroBusy>().mBusy}); return true;
        case HERO_PRO_TERRTASK:
        case HERO_PRO_CLEAR_TERRTASKID: update.busy({.mTerrtask = update.body<HeroBusy>().mBusy}); return true;
        case HERO_PRO_POWER: update.apply({.mPowerRank = update.body<HeroPower>().mPowerRank}); return true;
        case HERO_PRO_SOULCONN: soul_linked(update); return true;
        case HERO_PRO_SOULKEY:
            update.apply({.mSoulConnKey = update.body<HeroSoulKeyOpt>().mOptSoul == SOUL_ON});
            update_pvp_def_team();
            update.altar();
            return true;
        case HERO_PRO_UNEQUIPALL: break;
    }
    log_line("hero_update_run", {{"lostType", message.mOptType}});
    return false;
}
