#include "activity/hunt/state.h"

#include <algorithm>

#include "activity/kit/news.h"
#include "app/on_message.h"
#include "protocol/mall.h"
#include "protocol/recharge.h"
#include "protocol/treasure_hunt.h"
#include "protocol/turntable.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"

HuntCell HuntCell::read(int32_t number) {
    constexpr int32_t kMostCoins = 100'000;  // above it lie the ids of items
    if (number > kMostCoins) return {Gate, number};
    if (number < -kMostCoins) return {Declined, -std::max(number, -INT32_MAX)};
    return {number == 0 ? Covered : Coins};
}

bool HuntLayer::has_found(int32_t treasure) const {
    return treasure != 0 && std::ranges::count(selList, treasure, &HuntCell::treasure) > 0;
}

bool HuntLayer::gate_is_pending() const {
    const auto count = [this](HuntCell::Kind kind) { return std::ranges::count(selList, kind, &HuntCell::kind); };
    return count(HuntCell::Gate) > 0 && count(HuntCell::Declined) < 2;
}

const ActCsvTreasure* TreasureHunt::row() { return get_yiji_xunbao_data(ACT_YJXB_ID); }

TreasureHunt::Choice TreasureHunt::choice() const {
    const std::vector<int32_t>& wanted = layer_ && !layer_->itemList.empty() ? layer_->itemList : treasureCacheReward;
    Choice slots{};
    for (size_t slot = 0; slot < slots.size(); ++slot) {
        const int32_t treasure = number_at(wanted, slot);
        if (row() && row()->count_of(treasure, getTreasureActLevel()) > 0) slots[slot] = treasure;
    }
    return slots;
}

void TreasureHunt::choose(const Choice& treasures) {
    treasureCacheReward.assign(treasures.begin(), treasures.end());
    tell_of_activity(ACT_YJXB_ID);
}

void TreasureHunt::hear(Node& world) {
    const auto is_ours = [this](const auto& reply) { return reply.mRet == 0 && reply.mActID == ACT_YJXB_ID && layer_; };
    on_message(world, [this](const JexMsgTreasureDataMsgAck& data) {
        if (data.mRet != 0 || data.mActID != ACT_YJXB_ID) return;
        layer_ = HuntLayer{data.mLevel, data.mItemList, {}, data.mGiftList};
        for (size_t i = 0; i < kHuntCells; ++i) layer_->selList[i] = HuntCell::read(number_at(data.mSelList, i));
        if (!data.mItemList.empty()) treasureCacheReward = data.mItemList;
        tell_of_activity(ACT_YJXB_ID, {RID_ACT_602310, RID_ACT_602320});
    });
    on_message(world, [this, is_ours](const JexMsgTreasureSelMsgAck& begun) {
        if (!is_ours(begun)) return;
        layer_->itemList = treasureCacheReward;
        tell_of_activity(ACT_YJXB_ID);
    });
    on_message(world, [this, is_ours](const JexMsgTreasureOpenMsgAck& turned) {
        if (!is_ours(turned) || static_cast<size_t>(turned.mIdx) >= kHuntCells) return;
        layer_->selList[static_cast<size_t>(turned.mIdx)] = HuntCell::read(turned.mItemID);
        tell_of_activity(ACT_YJXB_ID, {RID_ACT_602320});
    });
    on_message(world, [this, is_ours](const JexMsgTreasureGoMsgAck& gate) {
        if (is_ours(gate)) pass_gate(gate.mOp != TREASURE_STAY);
    });
    on_message(world,
               [this](const JexMsgMallBuyMsgAck& paid) { updateTreasureTHGift(static_cast<int32_t>(paid.mGiftId)); });
    on_message(world, [this](const JexMsgActTurntableBuyMsgAck& bought) {
        if (bought.mRet == 0 && bought.mActID == ACT_YJTH_ID) updateTreasureTHGift(bought.mGiftID);
    });
}

void TreasureHunt::pass_gate(bool goes_on) {
    if (goes_on) {
        layer_->is_left = true;
        // Into a tenth layer, or out of one: the pool is another.
        if (layer_->level % 10 == 0 || layer_->level % 10 == 9) treasureCacheReward.clear();
        return sendTreasureDataMsg();
    }
    const auto gate = std::ranges::find(layer_->selList, HuntCell::Gate, &HuntCell::kind);
    if (gate != layer_->selList.end()) gate->kind = HuntCell::Declined;
    tell_of_activity(ACT_YJXB_ID);
}

void TreasureHunt::updateTreasureTHGift(int32_t gift) {
    if (!get_act_treasure_gift(gift)) return;
    if (layer_) ++layer_->giftList[gift];
    tell_of_activity(ACT_YJXB_ID, {RID_ACT_602310});
}

void sendTreasureDataMsg() { JexSendMsgToS(JexMsgTreasureDataMsg{ACT_YJXB_ID}); }
