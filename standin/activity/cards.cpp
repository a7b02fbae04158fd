// Month cards and the member privilege: bought for so many days, which a second purchase adds to.

#include <algorithm>

#include "protocol/mall.h"
#include "standin/activity/membership.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/purchase/chart.h"
#include "tables/purchase/mall.h"

namespace {

constexpr MonthCardType kMonthCardTypes[] = {MONTH_CARD_PLAIN, MONTH_CARD_SUPER};

struct Lasting {
    int64_t end = 0;  // 0: never bought

    int32_t left() const { return static_cast<int32_t>(std::max<int64_t>(end - now_seconds(), 0)); }
    void add_days(int64_t days) { end = std::max(end, now_seconds()) + days * 86'400; }
};

struct Memberships {
    std::map<MonthCardType, Lasting> cards;
    std::set<MonthCardType> taken_today;
    std::map<MonthCardType, int32_t> topped_up;  // cents towards a card that doesn't run
    std::set<MonthCardType> welcomes;  // of cards that came so: what they give at once comes with their first day
    Lasting privilege;
};

bool deliver_membership(StandIn& servers, Memberships& held, int64_t product) {
    constexpr int64_t kForever = 3'650;  // days
    for (const MonthCardType type : kMonthCardTypes) {
        const MallCsvMonthCard* card = get_monthCard_data(type);
        if (!card || card->mID != product) continue;
        held.cards[type].add_days(card->is_forever() ? kForever : card->mDuration);
        give(servers, card->mImmedRew, MONTH_CARD);
        return true;
    }
    for (const PrivilegeOffer& offer : get_privilege_offers()) {
        if (offer.product != product) continue;
        held.privilege.add_days(offer.days + (held.privilege.end == 0 ? getMemPriAddNum() : 0));
        return true;
    }
    return false;
}

Refusal take_card_day(StandIn& servers, Memberships& held, MonthCardType type) {
    const MallCsvMonthCard* card = get_monthCard_data(type);
    if (!card || held.cards[type].left() == 0) return NOT_REACHED;
    if (!held.taken_today.insert(type).second) return ALREADY_TAKEN;
    std::vector<ItemCount> things = card->mDailyRew;
    if (held.welcomes.erase(type) > 0) things.insert(things.end(), card->mImmedRew.begin(), card->mImmedRew.end());
    give(servers, things, MONTH_CARD);
    return GRANTED;
}

JexMsgMonthCardDataMsgAck tell_month_cards(Memberships& held) {
    JexMsgMonthCardDataMsgAck cards;
    for (const MonthCardType type : kMonthCardTypes)
        cards.mItemList.push_back({type, held.cards[type].left(), held.taken_today.contains(type), 1});
    return cards;
}

void count_towards_cards(StandIn& servers, Memberships& held, int32_t cents) {
    for (const MonthCardType type : kMonthCardTypes) {
        const MallCsvMonthCard* card = get_monthCard_data(type);
        if (!card || held.cards[type].left() > 0 || (held.topped_up[type] += cents) < 100 * get_gift_price(card->mID))
            continue;
        held.topped_up.erase(type);
        held.cards[type].add_days(card->mDuration);
        held.welcomes.insert(type);
        servers.push(tell_month_cards(held));
    }
}

}  // namespace

bool is_member(const Account& account) { return account.of<Memberships>().privilege.left() > 0; }

void answer_cards(StandIn& servers) {
    Memberships& held = servers.account.of<Memberships>();

    servers.for_veteran([&] { held.cards[MONTH_CARD_PLAIN].add_days(12); });
    on_new_day(servers, [&] { held.taken_today.clear(); });
    sell(servers, [&](const Payment& paid) { return deliver_membership(servers, held, paid.product); });

    on_payment(servers, [&](const Payment& paid) { count_towards_cards(servers, held, paid.cents); });

    servers.on([&](const JexMsgMonthCardDataMsg&) { return tell_month_cards(held); });
    servers.on([&](const JexMsgMCardRewardGetMsg& ask) {
        return JexMsgMCardRewardGetMsgAck{take_card_day(servers, held, ask.mType), ask.mType};
    });
    servers.on([&](const JexMsgMemPrivilegeDataMsg&) {
        const Lasting& privilege = held.privilege;
        return JexMsgMemPrivilegeDataMsgAck{0, privilege.left() > 0, privilege.left(),
                                            static_cast<int32_t>(privilege.end)};
    });
}
