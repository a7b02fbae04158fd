#include "base/times.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/change_bag.h"
#include "player/hand_downs.h"
#include "protocol/idle_reward.h"

void PlayerProgress::set_main_cur_wave(int32_t stage, int32_t failed_tries) {
    if (stage <= 0) return;
    mStageMain = stage;
    mBatCount = failed_tries;
    events().raise(MAIN_STATE_UPDATE);
}

void pass_main_wave(bool won) {
    BatOBJBag& bag = change_battle_bag();
    if (won) {
        bag.set_main_cur_wave(bag.get_main_next_wave(), 0);
    } else {
        ++bag.mBatCount;
    }
    events().raise(MAIN_STAGE_SHOWN);
}

void goto_main_wave(int32_t stage) {
    BatOBJBag& bag = change_battle_bag();
    if (stage < 0 || stage == bag.get_main_cur_wave()) return;
    bag.set_main_cur_wave(stage, 0);
    events().raise(MAIN_STAGE_SHOWN);
    events().raise(EVN_SHOW_JUMP);
    if (!bag.module_facts().debug) return;  // developers take the server along
    JexSendMsgToS(JexGMMsg{get_role_id(), GM_OPTYPE_MAIN, {bag.mStageMain, bag.mBatCount, BAT_KND_MAIN}});
}

void take_idle_rewards(const GJMsgSCGet& idle) {
    BatOBJBag& bag = change_battle_bag();
    bag.mZanTM = get_local_time() - idle.mGjTime;
    bag.mItmGJ.emplace();
    for (const CfgCountPair& item : idle.mItems) {
        bag.mItmGJ->push_back({.what = ItemDT{.mCfgID = item.mCfgID, .mCount = item.mCount}});
    }
    bag.mCoinDay = idle.mCoinDay, bag.mHeroExDay = idle.mHeroExDay, bag.mExDay = idle.mExDay;
    bag.mMaxGJTM = idle.mMaxTime;
}

void take_idle_rewards(const GJMsgSCPick& taken) {
    change_battle_bag().mZanTM = get_local_time() - taken.mGjTime;
    change_battle_bag().mItmGJ.emplace();
}
