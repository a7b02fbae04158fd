// Gifts that no table of the client knows: ladders for three heroes, and the craftsman's stock of the day.

#include <algorithm>

#include "protocol/dynamic_gift.h"
#include "standin/bag.h"
#include "standin/gifts/gifts.h"
#include "standin/resets.h"

namespace {

constexpr int32_t kCraftsmansStock = 1;
constexpr std::pair<int32_t, int32_t> kGrowthActions[] = {{2, 10106}, {3, 10504}, {4, 10306}};  // and their heroes
constexpr size_t kGiftsInAPart = 2;

std::vector<DynamicGift> make_craftsmans_stock() {
    struct Shelf {
        int32_t id;
        const char* name;
        int32_t yuan_before, yuan, times;
        std::vector<CfgCountPair> free, paid;  // what costs nothing lies in the paid part too
    };
    const Shelf stock[] = {
        {160101, "门口的试用装", 0, 0, 0, {}, {{EQUIP_COIN_1, 10}, {102005, 5}}},
        {160102, "磨石一篮", 60, 12, 3, {{ITM_MY_GOLD, 20000}}, {{EQUIP_COIN_2, 20}, {ITM_MY_GEMS, 120}}},
        {160103, "符文师的边角", 128, 30, 2, {}, {{109006, 80}, {109007, 8}, {ITM_MY_GEMS, 300}}},
        {160104, "一整窑青砖", 328, 68, 2, {}, {{102005, 240}, {102014, 6}, {ITM_MY_GEMS, 680}}},
        {160105, "镇店之宝", 648, 128, 1, {}, {{263207, 1}, {EQUIP_COIN_3, 10}, {ITM_MY_GEMS, 1280}}},
    };
    std::vector<DynamicGift> gifts;
    for (const auto& [id, name, yuan_before, yuan, times, free, paid] : stock) {
        gifts.push_back({.mGiftID = id,
                         .mName = name,
                         .mShowPrice = yuan_before * 100,
                         .mRealPrice = yuan * 100,
                         .mMaxTimes = times,
                         .mFreeItems = {free},
                         .mPaidItems = {paid}});
    }
    return gifts;
}

std::vector<DynamicGift> make_growth_ladder(int32_t action, int32_t hero) {
    struct Rung {
        GiftCondition condition;
        int32_t value, yuan;
    };
    constexpr Rung kRungs[] = {{GIFT_FOR_GRADE, 4, 6},
                               {GIFT_FOR_GRADE, 5, 30},
                               {GIFT_FOR_GRADE, 10, 68},
                               {GIFT_FOR_LEVEL, 180, 128},
                               {GIFT_FOR_GRADE, 13, 328}};
    std::vector<DynamicGift> gifts;
    for (const auto& [condition, value, yuan] : kRungs) {
        DynamicGift gift{
            160001 + action * 100 + static_cast<int32_t>(gifts.size()), "成长礼包", condition, {hero, value}};
        gift.mShowPrice = gift.mRealPrice = yuan * 100;
        gift.mMaxTimes = 1;
        gift.mFreeItems.mItems = {{ITM_MY_TRAVEL, yuan * 500}};
        gift.mPaidItems.mItems = {{ITM_MY_GEMS, yuan * 10}, {ITM_MY_STAR, yuan * 4}};
        if (yuan >= 68) gift.mPaidItems.mHeroes = {{.mLogicID = hero, .mQa = 4, .mLevel = 1, .mCount = 1}};
        gifts.push_back(std::move(gift));
    }
    return gifts;
}

struct MadeUpGifts {
    std::map<int32_t, std::vector<DynamicGift>> by_action;
};

template <class Rune>
void give_contents(StandIn& servers, const GiftContents<Rune>& contents) {
    std::vector<FuncItemGain> gains;
    for (const auto& [item, count] : contents.mItems) gains.push_back({0, item, count});
    for (const GiftHero& hero : contents.mHeroes) gains.push_back({1, hero.mLogicID, hero.mCount, hero.mQa});
    hand_out(servers, gains, DYNAMICGIFT);
}

Refusal take_free_part(StandIn& servers, std::vector<DynamicGift>& gifts, int32_t id) {
    const auto gift = std::ranges::find(gifts, id, &DynamicGift::mGiftID);
    if (gift == gifts.end()) return REFUSED;
    if (gift->mFreeTimes >= gift->mMaxFreeTimes()) return ALREADY_TAKEN;
    const auto has_grown = [&](const HeroBagRecord& hero) {
        return hero.mHeroId == gift->mCdParams[0] &&
               (gift->mCdType == GIFT_FOR_GRADE ? hero.mColor : hero.mHeroLv) >= gift->mCdParams[1];
    };
    if (gift->mCdType != GIFT_FOR_ALL && std::ranges::none_of(servers.account.heroes, has_grown)) return NOT_REACHED;
    ++gift->mFreeTimes;
    if (gift->mRealPrice > 0) {
        give_contents(servers, gift->mFreeItems);
    } else {
        give_contents(servers, gift->mPaidItems);
    }
    return GRANTED;
}

void send_gifts_in_parts(StandIn& servers, int32_t action, const std::vector<DynamicGift>& gifts) {
    JexMsgDTGiftDataMsgAck part{.mActID = action, .mState = LIST_FIRST};
    for (const DynamicGift& gift : gifts) {
        if (part.mGiftList.size() == kGiftsInAPart)
            servers.push(std::exchange(part, {.mActID = action, .mState = LIST_MIDDLE}));
        part.mGiftList.push_back(gift);
    }
    part.mState = LIST_LAST;
    servers.push(part);
}

JexMsgDTGiftListMsgAck list_made_up_actions() {
    const auto now = static_cast<int32_t>(now_seconds());
    const auto look = static_cast<int32_t>(get_week_day(now) % 2 + 1);
    JexMsgDTGiftListMsgAck list{.mActList = {{kCraftsmansStock, "工匠的存货，今天清仓", 1, DYNAMIC_GIFT_MATERIAL, look,
                                              now - 3600, now + daily_reset_in()}}};
    for (const auto& [action, hero] : kGrowthActions)
        list.mActList.push_back({action, "成长礼包", 1, DYNAMIC_GIFT_HERO, 1, now - 3600, now + weekly_reset_in()});
    return list;
}

}  // namespace

void answer_dynamic_gifts(StandIn& servers) {
    auto& actions = servers.account.of<MadeUpGifts>().by_action;

    actions[kCraftsmansStock] = make_craftsmans_stock();
    for (const auto& [action, hero] : kGrowthActions) actions[action] = make_growth_ladder(action, hero);
    on_new_day(servers, [&] { actions[kCraftsmansStock] = make_craftsmans_stock(); });
    sell_only_while(servers, [&](const Payment& paid) -> std::optional<bool> {
        for (const auto& [action, gifts] : actions) {
            const auto gift = std::ranges::find(gifts, paid.product, &DynamicGift::mGiftID);
            if (gift != gifts.end()) return gift->mRealPrice == paid.cents;
        }
        return {};
    });
    sell(servers, [&](const Payment& paid) {
        for (auto& [action, gifts] : actions) {
            const auto gift = std::ranges::find(gifts, paid.product, &DynamicGift::mGiftID);
            if (gift == gifts.end()) continue;
            ++gift->mPaidTimes;
            give_contents(servers, gift->mPaidItems);
            return true;
        }
        return false;
    });

    servers.on([](const JexMsgDTGiftListMsg&) { return list_made_up_actions(); });
    servers.on([&](const JexMsgDTGiftDataMsg& ask) { send_gifts_in_parts(servers, ask.mActID, actions[ask.mActID]); });
    servers.on([&](const JexMsgDTGiftGetMsg& ask) {
        return JexMsgDTGiftGetMsgAck{take_free_part(servers, actions[ask.mActID], ask.mGiftID), ask.mActID,
                                     ask.mGiftID};
    });
}
