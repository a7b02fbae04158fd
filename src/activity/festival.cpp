#include "activity/festival.h"

#include <algorithm>

#include "base/log.h"
#include "base/times.h"
#include "common/hub/questions.h"
#include "net/message_node.h"
#include "player/events.h"
#include "protocol/mall.h"
#include "tables/events/entries.h"
#include "tables/events/offers.h"

namespace {

constexpr int32_t kCardDays = 7;

constexpr EventKey<> ASK_FESTIVAL{"AskFestival"};

/// What a reply's code says about its offer; failures of other kinds say nothing.
void take_code(OfferState& state, int32_t code) {
    if (code == FESTIVAL_RUNS) state = OfferState::Running;
    if (code == FESTIVAL_OVER) state = OfferState::Over;
    if (code == FESTIVAL_NOT_YET) state = OfferState::NotYet;
}

/// Whether it went well; if not, the log says so.
bool take_result(std::string_view reply, OfferState& state, int32_t code) {
    take_code(state, code);
    if (code != 0) log_line(reply, {{"code", code}});
    return code == 0;
}

void take_shop(Festival::Shop& shop, const FestivalShop& reply, const EventKey<>& changed) {
    take_code(shop.mActSt, reply.mCode);
    for (const auto& [gift, left] : reply.mGifts) shop.left[gift] = left;
    events().raise(changed);
}

void hear_gifts(QvMsgNode& world) {
    world.on([](const SCLumGiveGiftREQ& reply) {
        auto& gifts = festival().gifts;
        take_code(gifts.mActSt, reply.mRet);
        if (reply.mRet == 0) {
            gifts.mCurDay = reply.mDay;
            gifts.mDaySta = reply.mStates;
        }
        events().raise(LUM_GIVE_GIFT_REF);
    });
    world.on([](const SCLumGiveGiftGet& taken) {
        auto& gifts = festival().gifts;
        if (!take_result("msg_1904", gifts.mActSt, taken.mRet)) return;
        gifts.mDaySta[taken.mDay] = REWARD_TAKEN;
        events().raise(LUM_GIVE_GIFT_REF);
    });
    world.on([](const SCLumChaosGift& reply) {
        auto& hero = festival().hero;
        if (take_result("msg_1906", hero.mActSt, reply.mRet)) {
            hero.mGftID = reply.mGiftID;
            hero.mState = reply.mState;
            hero.told = get_local_time();
        }
        events().raise(LUM_CHAO_GIFT_REF);
    });
}

/// A day that the card's list lacked.
WeekCardDay create_def_week_item(int32_t day) {
    const WeekCardState state = is_lum51_end() ? WEEK_CARD_OVER : is_lum51_start() ? WEEK_CARD_OPEN : WEEK_CARD_LOCKED;
    return {day, state, state};
}

void hear_week_card(QvMsgNode& world) {
    world.on([](const SCLumZKREQ& reply) {
        auto& card = festival().card;
        if (take_result("msg_1908", card.mActSt, reply.mRet)) {
            card.mWeek = reply.mWeek;
            card.mItms.clear();
            for (const WeekCardDay& day : reply.mItemList) card.mItms[day.mDay] = day;
        }
        events().raise(LUM_ZHKA_GIFT_REF);
    });
    world.on([](const SCLumZKGet& taken) {
        auto& card = festival().card;
        if (take_result("msg_1910", card.mActSt, taken.mRet) && taken.mDay >= 1 && taken.mDay <= kCardDays) {
            WeekCardDay& day = card.mItms.try_emplace(taken.mDay, create_def_week_item(taken.mDay)).first->second;
            const bool both = taken.mType == WEEK_CARD_BOTH;
            if (both || taken.mType == WEEK_CARD_FREE) day.mState1 = taken.mState;
            if (both || taken.mType == WEEK_CARD_OWNER) day.mState2 = taken.mState;
        }
        events().raise(LUM_ZHKA_GIFT_REF);
    });
}

/// Also while its window is closed: opened again, that would offer once more what is sold out.
void ask_what_is_left(int32_t sold) {
    if (table_of<FestivalGoods>().find(sold)) JexSendMsgToS(CSLumOneYREQ{});
    if (get_act_chaos_gift(sold)) JexSendMsgToS(CSLumChaosGift{});
    if (get_week_crd_cfg(sold)) JexSendMsgToS(CSLumZKREQ{});
}

}  // namespace

bool is_lum51_start() {
    const Festival& all = festival();
    return all.one_yuan.mActSt == OfferState::Running || all.gm_shop.mActSt == OfferState::Running;
}

bool is_lum51_end() {
    const Festival& all = festival();
    return all.one_yuan.mActSt == OfferState::Over && all.gm_shop.mActSt == OfferState::Over;
}

std::optional<std::string> get_festival_offer(int32_t product) {
    if (!table_of<FestivalGoods>().find(product)) return {};
    return festival().one_yuan.mActSt == OfferState::Running ? "running" : "";
}

/// What it says within the first minute may still be what held before.
int64_t get_festival_end() {
    constexpr int64_t kMinute = 60, kHour = 3'600;
    const int64_t told = festival().told, since = seconds_of_day(told) % kHour;
    if (told == 0 || is_lum51_end()) return 0;
    return told - since + (since < kMinute ? kMinute : kHour);
}

void ask_for_festival() { events().raise(ASK_FESTIVAL); }

void keep_festival_known() {
    const auto until_its_end = [](double seconds) {
        return AskWhen{.in_hall = seconds, .on_new_day = true, .also_on = &ASK_FESTIVAL, .only_if = [] {
                           return !is_lum51_end();
                       }};
    };
    keep_known(CSLumOneYREQ{}, until_its_end(0.26));
    keep_known(CSLumGMShopREQ{}, until_its_end(0.28));
    keep_known(CSLumGiveGiftREQ{}, until_its_end(0.30));
    keep_known(CSLumChaosGift{}, until_its_end(0.32));
    // The week card outlives it.
    keep_known(CSLumZKREQ{}, {.in_hall = 0.35, .on_new_day = true, .also_on = &ASK_FESTIVAL});
}

void hear_festival_messages(QvMsgNode& world) {
    world.on([](const JexMsgMallBuyMsgAck& bought) {
        if (bought.mGiftId < 1 || is_lum51_end()) return;
        ask_what_is_left(static_cast<int32_t>(bought.mGiftId));
        events().raise(LUM_CHAO_GIFT_REF);
        events().raise(LUM_ZHKA_GIFT_REF);
    });
    world.on([](const SCLumOneYREQ& reply) {
        festival().told = get_local_time();
        take_shop(festival().one_yuan, reply, BT_ORMB_UPDATE);
    });
    world.on([](const SCLumGMShopREQ& reply) { take_shop(festival().gm_shop, reply, BT_GM_REFSHOP); });
    world.on([](const SCLumGMShopBuy& bought) {
        take_code(festival().gm_shop.mActSt, bought.mCode);
        if (bought.mCode == 0) festival().gm_shop.left[bought.mGoodId] = bought.mLeftN;
        if (bought.mCode != 0) JexSendMsgToS(CSLumGMShopREQ{});  // it may sell something else by now
        events().raise(BT_GM_REFSHOP);
    });
    hear_gifts(world);
    hear_week_card(world);
}
