#include "net/message_node.h"
#include "player/battle_bag.h"
#include "player/gem_update.h"
#include "player/messages.h"

void hear_bag_messages(QvMsgNode& world) {
    world.on([](const JxGetBagMsgAck& page) { get_battle_bag().loadServiceData(page); });
    world.on([](const JxUpdateBagInfoMsgAck& change) { get_battle_bag().updateBagInfo(change); });

    world.on([](const JexArtifactGet& page) { get_battle_bag().initArtifactBag(page); });
    world.on([](const JexArtifactUpdate& change) {
        get_battle_bag().updateArtifactBag(change);
        events().raise(EVN_REF_ARTIF);
    });
    world.on([](const JexRelicGet& page) { get_battle_bag().initRelicBag(page); });
    world.on([](const JexRelicUpdate& change) { get_battle_bag().updateRelicBag(change); });

    world.on([](const SCDmdREQ& page) {
        get_battle_bag().initDmdBag(page);
        if (page.isLast()) get_battle_bag().update_dmd_used();
    });
    world.on([](const SCRefDmd& change) { get_battle_bag().updateDmdBag(change); });
    world.on([](const SCDmdOpt& result) { apply_1210_opt(result); });
}
