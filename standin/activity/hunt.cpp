#include "standin/activity/hunt.h"

#include "base/random.h"
#include "protocol/treasure_hunt.h"
#include "standin/activity/event_gifts.h"
#include "standin/activity/rounds.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/point_rewards.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"

namespace {

constexpr size_t kCoveredCells = 36;

bool is_treasure(int32_t cell) { return cell > 100'000; }
const ActCsvTreasure& hunt_rules() { return *get_yiji_xunbao_data(ACT_YJXB_ID); }

Refusal hide_treasures(HuntRound& hunt, const std::vector<int32_t>& chosen) {
    const ActCsvTreasure& rules = hunt_rules();
    const auto is_offered = [&](int32_t treasure) { return rules.count_of(treasure, hunt.layer) > 0; };
    if (!hunt.chosen.empty() || chosen.size() != 3 || std::set(chosen.begin(), chosen.end()).size() != 3 ||
        !std::ranges::all_of(chosen, is_offered))
        return REFUSED;
    hunt.hidden = hunt.chosen = chosen;
    while (hunt.hidden.size() < kCoveredCells) {
        const int64_t luck = LCRandAB(1, 100);
        hunt.hidden.push_back(luck <= rules.mProb5 ? 5 : luck <= rules.mProb5 + rules.mProb2 ? 2 : 1);
    }
    shuffle_table(hunt.hidden);
    hunt.found.assign(kCoveredCells, 0);
    return GRANTED;
}

JexMsgTreasureOpenMsgAck turn_cover(StandIn& servers, int32_t index) {
    HuntRound& hunt = hunt_round(servers);
    const auto cell = static_cast<size_t>(index);
    if (const Refusal why = check_event_time(ACT_YJXB_ID)) return {why};
    if (cell >= hunt.found.size() || hunt.found[cell] != 0) return {REFUSED};
    if (const Refusal why = take_price(servers, {{hunt_rules().mKeyID, 1}}, MATRIX_DRAW)) return {why};
    const int32_t found = hunt.found[cell] = hunt.hidden[cell];
    const int32_t count = is_treasure(found) ? hunt_rules().count_of(found, hunt.layer) : found;
    change_item(servers, is_treasure(found) ? found : hunt_rules().mCoinID, count, MATRIX_DRAW);
    did(servers, Deed::EventDraw, 1, ACT_YJXB_ID);
    return {GRANTED, ACT_YJXB_ID, index, found, count};
}

Refusal answer_gate(HuntRound& hunt, TreasureGate answer) {
    const auto gate = std::ranges::find_if(hunt.found, is_treasure);
    if (gate == hunt.found.end()) return NOT_REACHED;
    if (answer == TREASURE_STAY) {
        *gate = -*gate;
    } else {
        hunt = {.layer = hunt.layer + 1, .gifts = hunt.gifts};
    }
    return GRANTED;
}

void answer_hunt_offer(StandIn& servers) {
    const auto deliver = [&](const ActCsvTreasureGift* gift) {
        if (!gift) return false;
        ++hunt_round(servers).gifts[gift->mGiftID];
        give(servers, gift->mReward, GETWAY_MATRIX_DRAW_GIFT);
        return true;
    };
    sell(servers,
         [deliver](const Payment& paid) { return deliver(get_act_treasure_gift(static_cast<int32_t>(paid.product))); });
    sell_event_gifts(servers, ACT_YJTH_ID, [&, deliver](int32_t gift, int32_t) {
        const ActCsvTreasureGift* box = get_free_treasure_box();
        if (!event_runs(ACT_YJXB_ID)) return EVENT_IS_OVER;
        if (!box || box->mGiftID != gift) return REFUSED;
        return hunt_round(servers).gifts[gift] == 0 && deliver(box) ? GRANTED : ALREADY_TAKEN;
    });
    on_new_day(servers, [&] {
        if (const ActCsvTreasureGift* box = get_free_treasure_box()) hunt_round(servers).gifts.erase(box->mGiftID);
    });
    add_to_point_rewards(servers, [](int32_t chest) -> std::vector<ItemCount> {
        if (!event_runs(ACT_YJXB_ID) || !hunt_rules().mKeyNum.contains(chest)) return {};
        return {{hunt_rules().mKeyID, hunt_rules().mKeyNum.at(chest)}};
    });
}

}  // namespace

HuntRound& hunt_round(StandIn& servers) {
    return servers.account.of<ByRound<HuntRound>>().in(start_of_round(ACT_YJXB_ID));
}

void answer_treasure_hunt(StandIn& servers) {
    servers.on([&](const JexMsgTreasureDataMsg&) {
        const HuntRound& hunt = hunt_round(servers);
        return JexMsgTreasureDataMsgAck{0, ACT_YJXB_ID, hunt.layer, hunt.chosen, hunt.found, hunt.gifts};
    });
    servers.on([&](const JexMsgTreasureSelMsg& ask) {
        return JexMsgTreasureSelMsgAck{
            event_runs(ACT_YJXB_ID) ? hide_treasures(hunt_round(servers), ask.mSelList) : EVENT_IS_OVER, ACT_YJXB_ID};
    });
    servers.on([&](const JexMsgTreasureOpenMsg& ask) { return turn_cover(servers, ask.mIdx); });
    servers.on([&](const JexMsgTreasureGoMsg& ask) {
        return JexMsgTreasureGoMsgAck{
            event_runs(ACT_YJXB_ID) ? answer_gate(hunt_round(servers), ask.mOp) : EVENT_IS_OVER, ACT_YJXB_ID, ask.mOp};
    });
    answer_hunt_offer(servers);
}
