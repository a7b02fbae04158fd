// Offers that come and go: limited gifts, the limited selection, daily deals, the ten-pull, the blind box, and the
// rewards for being online.

#include "tables/gifts/offers.h"

#include <algorithm>

#include "base/random.h"
#include "protocol/gift.h"
#include "protocol/small_activities.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/gifts/gifts.h"
#include "standin/resets.h"
#include "tables/gifts/daily_gift.h"
#include "tables/gifts/plans.h"

namespace {

// Limited gifts -------------------------------------------------------------------------------------------------------

struct LimitedGifts {
    std::map<int32_t, int64_t> ends;  // of those that have come
    std::set<int32_t> bought;

    /// Whether this progress brings one that hasn't come before.
    bool bring(int32_t kind, int64_t progress) {
        const size_t before = ends.size();
        for (const GiftCsvLimitReward& gift : table_of<GiftCsvLimitReward>().rows()) {
            if (gift.mType == kind && gift.mParam <= progress) ends.emplace(gift.mID, now_seconds() + gift.mTime);
        }
        return ends.size() > before;
    }

    JexMsgLimitGiftDataMsgAck list() const {
        JexMsgLimitGiftDataMsgAck reply;
        for (const auto& [id, end] : ends) {
            if (end > now_seconds())
                reply.mItemList.push_back({id, static_cast<int32_t>(end - now_seconds()), bought.contains(id)});
        }
        return reply;
    }
};

void answer_limited_gifts(StandIn& servers) {
    LimitedGifts& gifts = servers.account.of<LimitedGifts>();

    servers.for_veteran([&] { gifts.bring(GIFT_BY_STAGE, servers.account.main_stage); });
    on_deed(servers, [&](const Done& done) {
        if (done.deed != Deed::StageWon && done.deed != Deed::LevelGained) return;
        if (gifts.bring(done.deed == Deed::StageWon ? GIFT_BY_STAGE : GIFT_BY_LEVEL, done.what))
            servers.push(gifts.list());
    });
    sell_only_while(servers, [&](const Payment& paid) -> std::optional<bool> {
        const GiftCsvLimitReward* gift = get_limit_sel_gift(static_cast<int32_t>(paid.product));
        if (!gift) return {};
        const auto come = gifts.ends.find(gift->mID);
        return come != gifts.ends.end() && now_seconds() < come->second;
    });
    sell(servers, [&](const Payment& paid) {
        const GiftCsvLimitReward* gift = get_limit_sel_gift(static_cast<int32_t>(paid.product));
        if (!gift) return false;
        gifts.bought.insert(gift->mID);
        give(servers, pick_rewards(gift->mReward, chosen_items(paid)), GIFTTIME);
        return true;
    });
    servers.on([&](const JexMsgLimitGiftDataMsg&) { return gifts.list(); });
}

// The selection and the day's deals -----------------------------------------------------------------------------------

struct ShelfCounts {
    std::map<int32_t, int32_t> selection, deals;  // by product
};

/// The table's days come round.
const std::vector<const GiftCsvBuyDaily*>& deals_of_today(const Account& account) {
    const auto days = std::max<int64_t>(std::ssize(table_of<GiftCsvBuyDaily>().groups()), 1);
    return get_daily_buy_gift_data(static_cast<int32_t>(days_since(account.role_made) % days) + 1);
}

void answer_shelves(StandIn& servers) {
    ShelfCounts& bought = servers.account.of<ShelfCounts>();

    on_new_day(servers, [&] { bought.deals.clear(); });
    sell_only_while(servers, [&](const Payment& paid) -> std::optional<bool> {
        const GiftCsvBuyDaily* deal = get_gift_daily_buy_data(static_cast<int32_t>(paid.product));
        if (!deal) return {};
        return std::ranges::count(deals_of_today(servers.account), deal) > 0;
    });
    sell(servers, [&](const Payment& paid) {
        const auto product = static_cast<int32_t>(paid.product);
        const GiftCsvXSJX* card = table_of<GiftCsvXSJX>().find(product);
        const GiftCsvBuyDaily* deal = get_gift_daily_buy_data(product);
        if (!card && !deal) return false;
        ++(card ? bought.selection : bought.deals)[product];
        give(servers, card ? card->mReward : deal->mReward, NEWAREAGIFT);
        return true;
    });
    servers.on([&](const JexMsgXSJXDataMsg&) { return JexMsgXSJXDataMsgAck{.mGiftList = bought.selection}; });
    servers.on([&](const MsgCSDayBUY&) {
        MsgSCDayBUY reply{.mRefTM = daily_reset_in()};
        for (const GiftCsvBuyDaily* deal : deals_of_today(servers.account))
            reply.mDatas.push_back({deal->mIdx, bought.deals[deal->mIdx]});
        return reply;
    });
}

// The ten-pull --------------------------------------------------------------------------------------------------------

std::vector<FuncItemGain> heroes_in(int32_t box) {
    std::vector<FuncItemGain> heroes;
    for (const auto& [hero, grade] : get_gift_slzx()->mReward[static_cast<size_t>(box - 1)])
        heroes.push_back({1, hero, 1, static_cast<int32_t>(grade)});
    return heroes;
}

Refusal take_hero_box(StandIn& servers, JexMsgSLZXDataMsgAck& state, int32_t box) {
    const GiftCsvSLZX* gift = get_gift_slzx();
    if (!gift || box < 1 || box > std::ssize(gift->mReward)) return REFUSED;
    if (state.mSelectID > 0 || state.mPaidTime > 0) return ALREADY_TAKEN;
    if (servers.account.main_stage < gift->mParam) return NOT_REACHED;
    hand_out(servers, heroes_in(state.mSelectID = box), NEWAREAGIFT40HERO);
    return GRANTED;
}

void answer_ten_pull(StandIn& servers) {
    JexMsgSLZXDataMsgAck& state = servers.account.of<JexMsgSLZXDataMsgAck>();

    sell(servers, [&](const Payment& paid) {
        if (!get_gift_slzx() || paid.product != get_gift_slzx()->mGiftID) return false;
        state.mPaidTime = static_cast<int32_t>(now_seconds());
        std::vector<FuncItemGain> others;
        for (int32_t box = 1; box <= std::ssize(get_gift_slzx()->mReward); ++box) {
            if (box != state.mSelectID) std::ranges::copy(heroes_in(box), std::back_inserter(others));
        }
        hand_out(servers, others, NEWAREAGIFT40HERO);
        return true;
    });
    servers.on([&](const JexMsgSLZXDataMsg&) { return state; });
    servers.on(
        [&](const JexMsgSLZXGetMsg& ask) { return JexMsgSLZXGetMsgAck{take_hero_box(servers, state, ask.mID)}; });
}

// The blind box -------------------------------------------------------------------------------------------------------

struct TodaysBlindBox {
    std::vector<CfgCountPair> things;
    bool bought = false;
};

/// By their weights, and none twice.
void draw_box_things(std::vector<CfgCountPair>& things, int32_t kind, size_t count, int32_t level) {
    std::vector<const GiftCsvBlindBox*> lots;
    for (const GiftCsvBlindBox* row : table_of<GiftCsvBlindBox>().group(kind)) {
        if (row->mLvMin <= level && level <= row->mLvMax) lots.insert(lots.end(), static_cast<size_t>(row->mProp), row);
    }
    shuffle_table(lots);
    for (; count > 0 && !lots.empty(); --count) {
        const GiftCsvBlindBox* drawn = lots.back();
        things.push_back({drawn->mItemID, drawn->mItemNum});
        std::erase(lots, drawn);
    }
}

void answer_blind_box(StandIn& servers) {
    TodaysBlindBox& box = servers.account.of<TodaysBlindBox>();

    on_new_day(servers, [&] { box = {}; });
    sell(servers, [&](const Payment& paid) {
        if (paid.product != get_blind_box_product()) return false;
        std::vector<ItemCount> rewards;
        for (const auto& [item, count] : box.things) rewards.push_back({item, count});
        give(servers, rewards, DAILYBLINDBOX);
        return box.bought = true;
    });
    servers.on([&](const JexMsgBlindBoxDataMsg&) {
        return JexMsgBlindBoxDataMsgAck{GRANTED, static_cast<int32_t>(now_seconds()) + daily_reset_in(), box.bought,
                                        box.things};
    });
    servers.on([&](const JexMsgBlindBoxGetMsg&) {
        if (!box.things.empty()) return JexMsgBlindBoxGetMsgAck{ALREADY_TAKEN};
        draw_box_things(box.things, GiftCsvBlindBox::kSpecial + 1, 4, servers.account.level);
        draw_box_things(box.things, GiftCsvBlindBox::kSpecial, 1, servers.account.level);
        return JexMsgBlindBoxGetMsgAck{GRANTED, box.things};
    });
}

// Being online --------------------------------------------------------------------------------------------------------

/// By the steady clock, from the first time that somebody wants to know: days that the servers leap don't count.
struct TimeOnline {
    std::optional<double> since;
    size_t told = 0, taken = 0;  // steps

    double seconds() {
        if (!since) since = game_clock().steady();
        return game_clock().steady() - *since;
    }
};

/// When the time is over nobody has asked for it: what is ripe comes without a window, and the rest is forfeit.
Refusal take_online_steps(StandIn& servers, TimeOnline& online, bool time_is_over) {
    std::vector<ItemCount> rewards;
    for (; online.taken < count_online_steps(online.seconds()); ++online.taken)
        rewards.push_back({cfg_gift_online()[online.taken].mItemID, cfg_gift_online()[online.taken].mItemNum});
    if (!time_is_over) {
        give(servers, rewards, NEWAREAGIFTONLINE);
        return rewards.empty() ? NOT_REACHED : GRANTED;
    }
    for (const auto& [item, count] : rewards)
        change_item(servers, item, static_cast<int32_t>(count), NEWAREAGIFTONLINE);
    online.told = online.taken = cfg_gift_online().size();
    return GRANTED;
}

void answer_online(StandIn& servers) {
    TimeOnline& online = servers.account.of<TimeOnline>();

    on_tick(servers, [&] {
        const size_t ripe = online.since ? count_online_steps(online.seconds()) : 0;
        if (ripe <= online.told) return;
        online.told = ripe;
        servers.push(JexMsgOnlineMsgAck{cfg_gift_online()[ripe - 1].mItemID});
    });
    servers.on([&](const JexMsgOnlineDataMsg&) {
        JexMsgOnlineDataMsgAck reply{.mOnlineTime = static_cast<int32_t>(online.seconds())};
        for (size_t step = 1; step <= online.taken; ++step) reply.mGotList.push_back(static_cast<int32_t>(step));
        return reply;
    });
    servers.on([&](const JexMsgOnlineGetMsg& ask) {
        return JexMsgOnlineGetMsgAck{take_online_steps(servers, online, ask.mIdx == 1),
                                     static_cast<int32_t>(online.taken)};
    });
}

}  // namespace

void answer_gift_offers(StandIn& servers) {
    answer_limited_gifts(servers);
    answer_shelves(servers);
    answer_ten_pull(servers);
    answer_blind_box(servers);
    answer_online(servers);
}
