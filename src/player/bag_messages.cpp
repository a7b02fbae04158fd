#include "net/message_node.h"
#include "player/bag_update.h"
#include "player/change_bag.h"
#include "player/gem_update.h"
#include "player/messages.h"
#include "player/power_news.h"

namespace {

/// Artifacts and gems make their wearer stronger.
void refresh_wearer(int64_t hero) {
    if (QvBagHERO* wearer = change_battle_bag().get_bag_hero(hero)) wearer->update_hero_power();
}

/// Artifacts are worn, and relics make them stronger: heroes have dots for both.
void tell_of_gear(const EventKey<>& change) {
    events().raise(change);
    events().raise(RED_EQUIP_UPDATE);
}

void hear_gems(QvMsgNode& world) {
    world.on([](const SCDmdREQ& page) {
        change_battle_bag().initDmdBag(page);
        if (!page.isLast()) return;
        change_battle_bag().update_dmd_used();
        change_battle_bag().update_heros_power();
        events().raise(MDM_BAG_UPDATE);
    });
    world.on([](const SCRefDmd& change) {
        const PowerNews news;
        change_battle_bag().updateDmdBag(change);
        for (const NetGem& gem : change.mDmds) refresh_wearer(gem.mHeroDb);
        events().raise(MDM_BAG_UPDATE);
        events().raise(MDM_HERO_UPDATE);  // a new grade may come after the reply to who asked for it
    });
    world.on([](const SCDmdOpt& result) {
        const PowerNews news;
        apply_1210_opt(result);
        if (const QvBagDmD* gem = change_battle_bag().get_bag_dmd(result.mDbID)) refresh_wearer(gem->mHeroID);
    });
    world.on([](const SCDmdEqip&) {});  // the hero itself is told as changed
}

}  // namespace

void hear_bag_messages(QvMsgNode& world) {
    world.on([](const JxGetBagMsgAck& page) { change_battle_bag().loadServiceData(page); });
    world.on([](const JxUpdateBagInfoMsgAck& change) { change_battle_bag().updateBagInfo(change); });

    world.on([](const JexArtifactGet& page) {
        change_battle_bag().initArtifactBag(page);
        if (!page.isLast()) return;
        change_battle_bag().update_heros_power();
        tell_of_gear(EVN_REF_ARTIF);
    });
    world.on([](const JexArtifactUpdate& change) {
        const PowerNews news;
        change_battle_bag().updateArtifactBag(change);
        for (const NetArtifact& artifact : change.mArtifacts) refresh_wearer(artifact.mHeroId);
        tell_of_gear(EVN_REF_ARTIF);
    });
    world.on([](const JexRelicGet& page) {
        change_battle_bag().initRelicBag(page);
        if (page.isLast()) tell_of_gear(BAG_UPDATE);
    });
    world.on([](const JexRelicUpdate& change) {
        change_battle_bag().updateRelicBag(change);
        tell_of_gear(BAG_UPDATE);
    });

    hear_gems(world);
}
