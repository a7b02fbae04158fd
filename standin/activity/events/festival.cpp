// The festival. It begins anew every Monday, for players who have found their feet.

#include "protocol/festival.h"

#include "standin/activity/events/events.h"
#include "standin/activity/events/offers.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/events/entries.h"
#include "tables/events/offers.h"
#include "tables/item_kinds.h"

namespace {

constexpr int32_t kFestivalStage = 30, kFragmentUses = 5;

struct FestivalWeek {
    std::map<int32_t, int32_t> bought;
    DailyGifts gifts;
    OwnWeekCard card;
    int32_t uses_today = 0;
};

int32_t festival_day() { return kEventDays - (weekly_reset_in() - 1) / 86'400; }

FestivalShop tell_shop(Account& account, FestivalShopKind kind) {
    FestivalShop shop{festival_code(account)};
    for (const FestivalGoods* goods : table_of<FestivalGoods>().group(kind))
        shop.mGifts[goods->mGiftID] = std::max(goods->mLimit - account.of<FestivalWeek>().bought[goods->mGiftID], 0);
    return shop;
}

SCLumGMShopBuy buy_in_shop(StandIn& servers, int32_t id) {
    const FestivalGoods* goods = table_of<FestivalGoods>().find(id);
    if (const int32_t code = festival_code(servers.account)) return {code, id};
    if (!goods || goods->mShop != SHOP_GM) return {REFUSED, id};
    int32_t& bought = servers.account.of<FestivalWeek>().bought[id];
    if (bought >= goods->mLimit) return {NO_TRIES_LEFT, id};
    if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, goods->mPrice}})) return {why, id};
    give(servers, goods->mReward, GETWAY_GIFTGO);
    return {0, id, goods->mLimit - ++bought};
}

Refusal trade_fragments(StandIn& servers, VoucherOpt opt) {
    const FragmentTrade* trade = table_of<FragmentTrade>().find(opt);
    int32_t& uses = servers.account.of<FestivalWeek>().uses_today;
    if (!trade) return REFUSED;
    if (opt == DJQ_OPT_USE && uses >= kFragmentUses) return NO_TRIES_LEFT;
    if (const Refusal why = take_price(servers, {trade->mCost})) return why;
    uses += opt == DJQ_OPT_USE;
    give(servers, trade->mReward, GETWAY_GIFTGO);
    return GRANTED;
}

bool deliver_festival_goods(StandIn& servers, int64_t product) {
    FestivalWeek& week = servers.account.of<FestivalWeek>();
    if (const ActCsvWeekCard* card = get_week_crd_cfg(product); card && card->mWeek == kFestivalPeriod)
        return week.card.owned = true;
    const FestivalGoods* goods = table_of<FestivalGoods>().find(static_cast<int32_t>(product));
    if (!goods) return false;
    ++week.bought[goods->mGiftID];
    give(servers, goods->mReward, GETWAY_GIFTGO);
    return true;
}

bool is_festivals(int64_t product) {
    const ActCsvWeekCard* card = get_week_crd_cfg(product);
    return table_of<FestivalGoods>().find(static_cast<int32_t>(product)) || (card && card->mWeek == kFestivalPeriod);
}

}  // namespace

int32_t festival_code(Account& account) {
    const int64_t end = account.of<FestivalEnd>().time;
    if (end != 0 && end <= now_seconds()) return FESTIVAL_OVER;
    return account.main_stage >= kFestivalStage ? FESTIVAL_RUNS : FESTIVAL_NOT_YET;
}

void answer_festival(StandIn& servers) {
    Account& account = servers.account;
    FestivalWeek& week = account.of<FestivalWeek>();
    const auto if_running = [&account](auto reply) {
        if (const int32_t code = festival_code(account)) reply.mRet = code;
        return reply;
    };

    servers.for_veteran([&] {
        for (const FragmentTrade& trade : table_of<FragmentTrade>().rows()) account.items[trade.mCost.mCfgID] = 24;
    });
    on_new_week(servers, [&] { week = {}; });
    on_new_day(servers, [&] { week.uses_today = 0; });
    sell_only_while(servers, [&](const Payment& paid) -> std::optional<bool> {
        if (!is_festivals(paid.product)) return {};
        return festival_code(account) == FESTIVAL_RUNS;
    });
    sell(servers, [&](const Payment& paid) { return deliver_festival_goods(servers, paid.product); });

    servers.on([&](const CSLumOneYREQ&) { return SCLumOneYREQ{tell_shop(account, SHOP_ONE_YUAN)}; });
    servers.on([&](const CSLumGMShopREQ&) { return SCLumGMShopREQ{tell_shop(account, SHOP_GM)}; });
    servers.on([&](const CSLumGMShopBuy& ask) { return buy_in_shop(servers, ask.mGoodId); });
    servers.on([&](const CSLumDjqOpt& ask) { return SCLumDjqOpt{trade_fragments(servers, ask.mDjqOpt), ask.mDjqOpt}; });
    servers.on([&](const CSLumNumGET& ask) {
        return SCLumNumGET{festival_code(account), ask.mNumOpt, kFragmentUses - week.uses_today, kFragmentUses};
    });
    servers.on([&, if_running](const CSLumGiveGiftREQ&) {
        return SCLumGiveGiftREQ{if_running(week.gifts.tell(festival_day()))};
    });
    servers.on([&](const CSLumGiveGiftGet& ask) {
        return SCLumGiveGiftGet{week.gifts.take(servers, ask.mDay, festival_day())};
    });
    servers.on([&, if_running](const CSLumChaosGift&) {
        return SCLumChaosGift{if_running(chaos_gift_of_week(servers, kFestivalsHero))};
    });
    servers.on([&, if_running](const CSLumZKREQ& ask) {
        return SCLumZKREQ{if_running(week.card.tell(ask.mWeekTpye, kFestivalPeriod))};
    });
    servers.on([&](const CSLumZKGet& ask) {
        return SCLumZKGet{week.card.take(servers, ask, kFestivalPeriod, festival_day())};
    });
}
