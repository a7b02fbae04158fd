#include "hero/replies.h"

#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/hub/points.h"
#include "common/kit/toast.h"
#include "hero/details.h"
#include "hero/events.h"
#include "hero/guide_steps.h"
#include "player/battle_bag.h"
#include "protocol/point.h"
#include "tables/hero/ids.h"

namespace {

void on_sc_msg_434(const JexMsgHeroOPTBack& reply) {
    const bool done = reply.mRet == 0;
    switch (reply.mOptType) {
        case HERO_PRO_LVUP:
            if (!done) return;
            events().raise(HERO_DETAIL_UPDATE);
            if (reply.mLogicId == getCurrentHeroId() && !get_guide_instance().is_guide_step(GUIDE_STEP042))
                events().raise(HERO_LVUP_CONTINUE);
            return;
        case HERO_PRO_WAKEUP:
            if (!done) show_pop_tips("觉醒失败");
            [[fallthrough]];
        case HERO_PRO_DEL:
            if (done) events().raise(HERO_WAKE_UPDATE);
            return;
        default: return;  // gear and altar hear their own
    }
}

void on_sc_msg_444(const JexMsgGotReward& reply) {
    if (reply.mRet == 0 && reply.mRewardType == HERO_UNLOCK) events().raise(STORY_UI_UPDATE);
}

void on_sc_msg_448(const JexHeroLockRst& reply) {
    if (reply.mRet == 0 && get_battle_bag().get_bag_hero(reply.mHeroId)) events().raise(HERO_LOCK_EVENT);
}

void on_sc_msg_504(const JexAwardGet& reply) {
    if (reply.mRet != 0 || reply.mPointKind != PKIND_T) return;
    claimed_point_rewards(PKIND_T).insert(reply.mPointList.begin(), reply.mPointList.end());
    update_red_dot(RID_HERO_50105);
}

}  // namespace

void hear_hero_replies() {
    on_game_world([](BaseNode& heroes) {
        on_message(heroes, on_sc_msg_434);
        on_message(heroes, on_sc_msg_444);
        on_message(heroes, on_sc_msg_448);
        on_message(heroes, on_sc_msg_504);
        heroes.listen(HERO_DRAW_SHOW, [] { sendPointGet(PKIND_T); });  // the milestones that were claimed
    });
}
