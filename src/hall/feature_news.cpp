#include "hall/feature_news.h"

#include "common/kit/toast.h"
#include "net/message_node.h"
#include "protocol/battle.h"
#include "protocol/celebration.h"
#include "protocol/hero.h"
#include "protocol/mini_game.h"
#include "protocol/welfare.h"

namespace {

/// Nobody shows what these say. A refusal among them is told all the same.
template <Message... Reply>
void take_note(QvMsgNode& world) {
    (world.on([](const Reply&) {}), ...);
}

void hear_battles(QvMsgNode& world) { take_note<TdMsgSCOverArg>(world); }

}  // namespace

void hear_feature_news(QvMsgNode& world) {
    hear_battles(world);
    // The pictures of the little games
}
