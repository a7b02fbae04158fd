#include "player/guild_chests.h"

#include <algorithm>

#include "base/times.h"
#include "net/message_node.h"
#include "player/events.h"
#include "player/messages.h"

namespace {

template <class Message>
void take(const Message& message) {
    GuildChests& held = guild_chests();
    held.mSuperPNT = message.mSuperPNT;
    held.mSuperBox = message.mSuperBox;
    for (const KaoBxInf& chest : message.mDatas) {
        const auto known = std::ranges::find(held.chests, chest.mLogicId, &KaoBxInf::mLogicId);
        if (known == held.chests.end()) {
            held.chests.push_back(chest);
        } else {
            *known = chest;
        }
    }
    if (held.complete) events().raise(EVN_GUILD_KAO);  // by half a list, who reads on would lose his place
}

}  // namespace

bool has_kaosh_red_dot() {
    const int64_t now = get_local_time();
    return std::ranges::any_of(guild_chests().chests,
                               [now](const KaoBxInf& chest) { return !is_out_expired(chest, now); });
}

void hear_guild_messages(QvMsgNode& world) {
    world.on([](const MsgSCKaoSHInit& page) {
        if (page.mCodes != 0) return;
        GuildChests& held = guild_chests();
        if (std::exchange(held.complete, page.isLast())) held.chests.clear();
        take(page);
    });
    world.on([](const MsgSCKaoSHRef& news) { take(news); });
    world.on([](const MsgSCKaoSHGet& taken) {
        if (taken.mCodes != 0) return;
        for (KaoBxInf& chest : guild_chests().chests) {
            if (chest.mLogicId == taken.mLgicId) chest.mBxState = CHEST_TAKEN;
        }
        events().raise(EVN_GUILD_KAO);
    });
}
