#include "gifts/records/offers.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/clock.h"
#include "base/game_text.h"
#include "base/log.h"
#include "base/owner.h"
#include "base/random.h"
#include "base/text.h"
#include "base/times.h"
#include "common/hub/questions.h"
#include "common/kit/toast.h"
#include "device/settings.h"
#include "gifts/daily_deals.h"
#include "gifts/menu_news.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/mall.h"
#include "protocol/red_dot.h"
#include "tables/activity/ids.h"
#include "tables/bag/ids.h"
#include "tables/gifts/daily_gift.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/offers.h"
#include "tables/multiple_gift.h"

namespace {

struct Offers {
    std::optional<std::map<int32_t, int32_t>> xsjxGiftData;
    std::optional<BlindBox> blindBoxGiftData;
    std::map<int32_t, std::vector<MulItemRow>> itemMulGiftData;
    Boost boost;
    bool mbOpenZhL = false;  // the player waits for the boost's state
};
Offers& offers() { return session().get<Offers>(); }

std::vector<ItemCount> special_item_first(const std::vector<CfgCountPair>& things) {
    std::vector<ItemCount> items;
    for (const auto& [item, count] : things) items.push_back({item, count});
    const auto special = std::ranges::find_if(items, checkIsSpecialItem, &ItemCount::mCfgID);
    if (special != items.end()) std::iter_swap(items.begin(), special);
    return items;
}

void hear_blind_box(Node& world) {
    on_message(world, [](const JexMsgBlindBoxDataMsgAck& data) {
        if (data.mRet != 0) return;
        offers().blindBoxGiftData = {data.mNextTime, data.mPaidState != 0, special_item_first(data.mItemList)};
        events().raise(EVN_BLIND_BOX, false);
    });
    on_message(world, [](const JexMsgBlindBoxGetMsgAck& opened) {
        if (opened.mRet != 0 || !offers().blindBoxGiftData) return;
        offers().blindBoxGiftData->itemList = special_item_first(opened.mItemList);
        events().raise(EVN_BLIND_BOX, true);
    });
}

int32_t multiple_gift_of(int32_t item) {
    const auto& steps = get_gift_mul_item(item);
    return steps.empty() ? 0 : steps.front()->mSystemID;
}

std::vector<JexMsgMulItemDataMsg> multiple_gifts_held() {
    std::vector<JexMsgMulItemDataMsg> held;
    for (const auto& [item, stack] : get_battle_bag().mItems) {
        if (const int32_t gift = multiple_gift_of(item)) held.push_back({gift});
    }
    return held;
}

void hear_multiple_gifts(Node& world) {
    on_message(world, [](const JexMsgMulItemDataMsgAct& data) {
        if (data.mRet != 0) return;
        offers().itemMulGiftData[data.mID] = data.mData;
        update_red_dot(RID_BAG_10103);
    });
    on_message(world, [](const JexMsgMulItemGetMsgAct& taken) {
        if (taken.mRet != 0) return;
        std::vector<MulItemRow>& steps = offers().itemMulGiftData[taken.mID];
        for (const int32_t place : taken.mList) {
            if (place >= 1 && place <= std::ssize(steps)) steps[static_cast<size_t>(place - 1)].mState = REWARD_TAKEN;
        }
        update_red_dot(RID_BAG_10103);
    });
    keep_known(multiple_gifts_held, {.on_new_day = true, .also_on = &MULITEM_UPDATE});
}

void take_boost(const MsgSCChLi& news) {
    const bool asked = std::exchange(offers().mbOpenZhL, false);
    if (news.mCodes != 0) {
        if (asked) show_pop_tips(format_text("畅爽助力打开异常(%d)", {news.mCodes}));
        return log_line("Boost", {{"1184_Code", news.mCodes}});
    }
    offers().boost = {news.mRounds, news.mGiftId, news.mGiftSt,
                      news.mRefTim > 0 ? game_clock().steady() + news.mRefTim : 0};
    if (news.mOpType == OPT_ASK) return;
    events().raise(EVN_CITY_MENU);
    update_red_dot(RID_ACT_602160);
}

/// It counts at once, so that it isn't offered again while the server's word is on its way.
void count_paid_offer(int32_t product) {
    if (product <= 0) return;
    if (std::ranges::count(cfg_gift_xsjx(), product, &GiftCsvXSJX::mID) > 0) {
        if (offers().xsjxGiftData) ++(*offers().xsjxGiftData)[product];
        events().raise(EVN_SELECTION);
        sendXSJXDataMsg();
    }
    if (product == get_blind_box_product() && offers().blindBoxGiftData) {
        offers().blindBoxGiftData->bought = true;
        events().raise(EVN_BLIND_BOX, false);
    }
    if (get_gift_slzx() && product == get_gift_slzx()->mGiftID) {
        if (menu_news().ten_draws) menu_news().ten_draws->mPaidTime = 1;
        update_left_menu_gift(G_SLZX_SYS_ID);
        ask_menu_news(G_SLZX_SYS_ID);
    }
    if (get_limit_sel_gift(product)) {
        close_limit_gift(product);
        ask_menu_news(SID_SXLB);
    }
    if (get_gift_daily_buy_data(product)) count_daily_deal(product);
}

std::string card_order_key(int32_t box) { return "SLZXGift" + std::to_string(box); }

std::vector<ItemCount> cards_of_box(int32_t box) {
    const GiftCsvSLZX* gift = get_gift_slzx();
    if (!gift || box < 1 || box > std::ssize(gift->mReward)) return {};
    return gift->mReward[static_cast<size_t>(box - 1)];
}

/// Empty unless it has just the box's cards: the table may have changed since, or the text be damaged.
std::vector<ItemCount> saved_cards(int32_t box) {
    const std::vector<ItemCount> saved = get_id_count_arry(LCGetUserCfgStr(card_order_key(box)), ShortEntry::Keep);
    return std::ranges::is_permutation(saved, cards_of_box(box)) ? saved : std::vector<ItemCount>();
}

}  // namespace

const std::optional<std::map<int32_t, int32_t>>& getXSJXGiftData() { return offers().xsjxGiftData; }
void sendXSJXDataMsg() { JexSendMsgToS(JexMsgXSJXDataMsg{}); }

const std::optional<BlindBox>& getBlindBoxGiftData() { return offers().blindBoxGiftData; }
void sendBlindBoxDataMsg() { JexSendMsgToS(JexMsgBlindBoxDataMsg{}); }

void sendBlindBoxGetMsg() {
    JexSendMsgToS(JexMsgBlindBoxGetMsg{});
    JexSendMsgToS(JexRedCancelReq{G_MHLB_SYS_ID});
}

std::vector<ItemCount> getCardTbl(int32_t box) {
    if (has_seen_cards(box)) return saved_cards(box);
    std::vector<ItemCount> cards = cards_of_box(box);
    shuffle_table(cards);
    std::string text;
    for (const auto& [hero, grade] : cards) text += (text.empty() ? "" : "|") + format_text("%d,%d", {hero, grade});
    LCSetUserCfgStr(card_order_key(box), text);
    return cards;
}

bool has_seen_cards(int32_t box) { return !saved_cards(box).empty(); }

bool getMulItemRedState(int32_t item) {
    const auto known = offers().itemMulGiftData.find(multiple_gift_of(item));
    return known != offers().itemMulGiftData.end() &&
           std::ranges::count(known->second, REWARD_READY, &MulItemRow::mState) > 0;
}

const Boost& get_boost() { return offers().boost; }

void ask_for_boost() {
    offers().mbOpenZhL = true;
    JexSendMsgToS(MsgCSChLi{});
}

std::optional<std::string> get_limited_offer(int32_t product) {
    if (!get_limit_sel_gift(product)) return {};
    return std::ranges::count(get_limit_gifts(), product, &RunningGift::id) > 0 ? "running" : "";
}

std::optional<std::string> get_blind_offer(int32_t product) {
    if (product != get_blind_box_product()) return {};
    const std::optional<BlindBox>& box = getBlindBoxGiftData();
    const bool lies_open = box && !box->itemList.empty() && get_local_time() < box->nextTime;
    return lies_open ? "until " + std::to_string(box->nextTime) : "";
}

int64_t get_blind_end() { return getBlindBoxGiftData() ? getBlindBoxGiftData()->nextTime : 0; }

void hear_offers(Node& world) {
    hear_blind_box(world);
    hear_multiple_gifts(world);
    on_message(world, [](const JexMsgXSJXDataMsgAck& data) {
        if (data.mRet != 0) return;
        offers().xsjxGiftData = data.mGiftList;
        events().raise(EVN_SELECTION);
    });
    on_message(world, [](const JexMsgSLZXGetMsgAck& taken) {
        if (taken.mRet == 0) ask_menu_news(G_SLZX_SYS_ID);
    });
    on_message(world, [](const JexMsgOnlineMsgAck&) { ask_menu_news(G_ZSJL_SYS_ID); });
    on_message(world, [](const MsgSCChLi& news) { take_boost(news); });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) { count_paid_offer(static_cast<int32_t>(paid.mGiftId)); });
    keep_known(MsgCSChLi{}, {.at_start = 0.12});
    keep_known(MsgCSDayBUY{}, {.at_start = 0.37, .on_new_day = true});
    keep_known(JexMsgXSJXDataMsg{}, once_known([] { return offers().xsjxGiftData.has_value(); }));
    keep_known(JexMsgBlindBoxDataMsg{}, once_known([] { return offers().blindBoxGiftData.has_value(); }));
}
