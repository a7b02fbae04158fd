#include "territory/mines/mine_ctrl.h"

#include "app/layers.h"
#include "app/on_message.h"
#include "base/log.h"
#include "base/times.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "protocol/territory.h"
#include "protocol/territory_site.h"
#include "tables/can_afford.h"
#include "tables/player_tables.h"
#include "tables/territory/ids.h"
#include "territory/territory_news.h"

bool MineCtrl::is_at_top() const { return !table_of<CastleCsvMine>().find(model_.getMineLv() + 1); }

bool MineCtrl::can_upgrade() const {
    const CastleCsvMine* level = get_castle_mine(model_.getMineLv());
    return level && !is_at_top() && can_afford(level->getCostItems());
}

void MineCtrl::createMineUI() {
    removeMineUI();
    ask_for_sites(LAND_TYPE_MINE);
    opening_.send(JexMineInitSend{}, [this](const JexMineInitResult& all) {
        if (all.mRet == 0) mUiMine = add_to_main_center(make_mine_window(), true);
    });
}

void MineCtrl::removeMineUI() {
    if (mUiMine) mUiMine->remove();
}

void MineCtrl::sendMineInitMsg() const { JexSendMsgToS(JexMineInitSend{}); }

void MineCtrl::count_coins() { model_.updateMainMineCnt(get_local_time()); }

void MineCtrl::init_mine_proxy(Node& world) {
    on_message(world, [this](const JexMineInitResult& reply) { take(reply); });
    on_message(world, [this](const JexMineCoinResult& reply) { take(reply); });
    on_message(world, [this](const JexMinerBackResult& reply) { take(reply); });
    on_message(world, [this](const JexMineUpResult& reply) { take(reply); });
    on_message(world, [this](const JxDispatchMinerMsgAck& reply) { take(reply); });
    on_message(world, [this](const JxGetLandAbstractMsgAck& page) {
        if (page.isLast()) sendMineInitMsg();
    });
}

void MineCtrl::take(const JexMineInitResult& all) {
    if (all.mRet != 0) return log_line("LandMineEr632", {{"ret", all.mRet}});
    model_.setMineLv(all.mineLv);
    model_.initData(all.mineCoinCnt, all.miners);
    update_red_dot(RID_MINE_305003);
    events().raise(EVN_MINE_CHANGED, {});
}

void MineCtrl::take(const JexMineCoinResult& collected) {
    if (collected.mRet != 0) return sendMineInitMsg();
    model_.take_coins(collected.mineCoinCnt, get_local_time());
    setRedDotStateEx(RID_MINE_305002, false);
    events().raise(EVN_MINE_CHANGED, {});
}

void MineCtrl::take(const JexMinerBackResult& recalled) {
    if (recalled.mRet != 0) return sendMineInitMsg();
    count_coins();
    for (const Miner& miner : recalled.miners) model_.setMiner(miner);
    events().raise(EVN_MINE_CHANGED, {.by_lift = true});
}

void MineCtrl::take(const JexMineUpResult& raised) {
    if (raised.mRet != 0) return show_tips_pop(1199, "升级失败"), sendMineInitMsg();
    count_coins();
    model_.setMineLv(raised.mineLv);
    update_red_dot(RID_MINE_305003);
    for (const Miner& miner : raised.miners) model_.setMiner(miner);
    events().raise(EVN_MINE_CHANGED, {});
}

void MineCtrl::take(const JxDispatchMinerMsgAck& sent) {
    if (sent.mRet != 0) return log_line("LandMineEr466", {{"ret", sent.mRet}}), sendMineInitMsg();
    count_coins();
    for (const int32_t id : sent.mMinerIds) {
        // Who comes home hasn't dug there meanwhile.
        if (model_.getMinerById(id))
            model_.setMiner({id, sent.mMinerNum < 0 ? MINE_MID : sent.mTerritoryId, get_local_time()});
    }
    events().raise(EVN_MINE_CHANGED, {.by_lift = true});
}
