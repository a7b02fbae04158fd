#include <algorithm>

#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/double_reward/double_reward.h"
#include "standin/relic_run/relic_run.h"
#include "standin/server.h"
#include "tables/double_reward/ids.h"
#include "tables/relic_run/cards.h"

// What the rooms of the relic run give and take.

namespace {

constexpr int32_t kHealCastle = 30, kHealHeroes = 50;  // hundredths
constexpr double kRevivedWith = 0.7;
constexpr int32_t kCaveItems = 1, kCaveCards = 10, kCaveRevives = 12, kCaveCastle = 13;

struct RoomYield {
    int32_t field = 0;
    std::vector<ItemCount> items;

    static constexpr std::string_view kFile = JYFieldCsv::kFile;
    int32_t key() const { return field; }
    void read(const CsvRow& row) { field = row.integer("FieldID"), items = get_csv_id_count_arry(row, "Yields"); }
};

struct CaveEffect {
    int32_t id = 0;
    std::vector<ItemCount> items;  // a negative count is a price
    std::vector<int32_t> decks;
    bool benches = false;
    int32_t revives = 0, castle = 0;

    static constexpr std::string_view kFile = "tables/yjyj/Config_YJMstOp.csv";
    int32_t key() const { return id; }
    void read(const CsvRow& row) {
        id = row.integer("OpID");
        items = get_csv_id_count_arry(row, "Items");
        decks = get_csv_num_arry(row, "Decks");
        benches = row.integer("Bench") > 0;
        revives = row.integer("Revives");
        castle = row.integer("Castle");
    }
};

/// Tables that only the servers read.
template <class Row>
const Row* server_row(int32_t key) {
    if (table_of<Row>().rows().empty()) table_of<Row>().load();
    return table_of<Row>().find(key);
}

std::vector<ItemCount> yield_of(const JYFieldCsv& room) {
    const RoomYield* row = server_row<RoomYield>(room.mFieldId);
    std::vector<ItemCount> items = row ? row->items : std::vector<ItemCount>();
    for (ItemCount& item : items) item.mCount *= reward_factor(ACT_DOUBLE_ID3);
    return items;
}

/// The room's own result shows them.
MsYiJBoxEvnRLT hand_over(StandIn& servers, const std::vector<ItemCount>& items) {
    MsYiJBoxEvnRLT told;
    for (const auto& [item, count] : items) {
        if (count > 0) change_item(servers, item, static_cast<int32_t>(count), CONVEY_OPT);
        told.mItemAry.push_back({item, static_cast<int32_t>(count)});
    }
    return told;
}

QvYJSCEvent result_of(const RelicVisit& visit, int32_t field, int32_t event) {
    return {.mfieldId = field,
            .mEvnType = static_cast<RelicRoomEvent>(event),
            .mMapLv = static_cast<int32_t>(visit.way.size()),
            .mLvIdx = visit.way.empty() ? 0 : visit.way.back()};
}

MsYiJHpEvnRLT rest_by_the_fire(RelicVisit& visit) {
    visit.record.mHpCoef += kHealCastle;
    for (auto& [id, card] : visit.pool) {
        if (card.mPerHP > 0) card.mPerHP = std::min(card.mPerHP + kHealHeroes / 100.0, 1.0);
    }
    return {kHealCastle, kHealHeroes};
}

MsYiJHeroBackRLT ring_the_bell(RelicVisit& visit) {
    MsYiJHeroBackRLT risen;
    for (auto& [id, card] : visit.pool) {
        if (card.mPerHP <= 0) card.mPerHP = kRevivedWith, risen.mPolCrds.push_back(card);
    }
    const auto worst = std::ranges::min_element(visit.pool, {}, [](const auto& card) { return card.second.mPerHP; });
    if (risen.mPolCrds.empty() && worst != visit.pool.end() && worst->second.mPerHP < 1) {
        worst->second.mPerHP = 1;
        risen.mPolCrds.push_back(worst->second);
    }
    return risen;
}

std::vector<QvYJPolCrd> bench_the_best(const Account& account, RelicVisit& visit) {
    const HeroBagRecord* best = nullptr;
    for (const HeroBagRecord& hero : account.heroes) {
        const auto card = visit.pool.find(hero.mLogicId);
        if (card != visit.pool.end() && card->second.mbRemove) continue;
        if (!best || std::tie(hero.mColor, hero.mHeroLv) > std::tie(best->mColor, best->mHeroLv)) best = &hero;
    }
    if (!best) return {};
    visit.join(best->mLogicId, CRD_FRM_BAG);
    visit.pool[best->mLogicId].mbRemove = 1;
    return {visit.pool[best->mLogicId]};
}

Refusal do_in_cave(StandIn& servers, int32_t option, std::vector<RelicRoomResult>& results) {
    RelicVisit& visit = relic_visit(servers);
    const JYCaveCsv* cave = get_cave_yj_data(visit.record.mCaveID);
    const YJCavTogCsv* chosen = table_of<YJCavTogCsv>().find(option);
    const CaveEffect* effect = chosen ? server_row<CaveEffect>(chosen->mTogOp) : nullptr;
    if (!cave || !effect || chosen->mTogGrp != cave->mGroup) return REFUSED;

    std::vector<ItemCount> price;
    for (const auto& [item, count] : effect->items) {
        if (count < 0) price.push_back({item, -count});
    }
    if (const Refusal why = take_price(servers, price, CONVEY_OPT)) return why;

    const auto tell = [&](int32_t kind, auto result) { results.push_back(MsYiJCaveRLT{kind, std::move(result)}); };
    if (!effect->items.empty()) tell(kCaveItems, hand_over(servers, effect->items));
    if (effect->benches) tell(kCaveCards, MsYiJCaveCardRLT{0, bench_the_best(servers.account, visit)});
    for (const int32_t deck : effect->decks) {
        for (const int64_t card : visit.draw(deck, 1))
            tell(kCaveCards, MsYiJCaveCardRLT{1, {visit.join(card, CRD_FRM_SYS)}});
    }
    if (effect->revives != 0) tell(kCaveRevives, MsYiJCaveRelifeRLT{effect->revives});
    if (effect->castle != 0) tell(kCaveCastle, MsYiJCaveCastleHpRLT{effect->castle});
    visit.record.mfreeN += effect->revives;
    visit.record.mHpCoef += effect->castle;
    return GRANTED;
}

Refusal lend_hero(RelicVisit& visit, int64_t card, std::vector<RelicRoomResult>& results) {
    if (std::erase(visit.squad, card) == 0) return REFUSED;
    results.push_back(MsYiJHelpCardRLT{{visit.join(card, CRD_FRM_ZHY)}});
    return GRANTED;
}

}  // namespace

void win_relic_battle(StandIn& servers) {
    RelicVisit& visit = relic_visit(servers);
    const JYFieldCsv* room = visit.room_under_way();
    if (!room || std::exchange(visit.room_done, true)) return;
    give(servers, yield_of(*room), BATTLE_ADD);
    visit.offer = visit.draw(room->mDealKind, 3);
    if (!visit.offer.empty()) servers.push(QvYJSCCrdSelPol{visit.offer});
}

void pass_relic_room(StandIn& servers, const JYFieldCsv& room) {
    RelicVisit& visit = relic_visit(servers);
    QvYJSCEvent told = result_of(visit, room.mFieldId, room.mFieldEvn);
    switch (room.mFieldEvn) {
        case YIJ_EVN_BLOOD: told.mParaEvn = {rest_by_the_fire(visit)}; break;
        case YIJ_EVN_BOX: told.mParaEvn = {hand_over(servers, yield_of(room))}; break;
        case YIJ_EVN_HERO: told.mParaEvn = {ring_the_bell(visit)}; break;
        default: return;
    }
    servers.push(told);
}

QvYJSCEvent choose_in_relic_room(StandIn& servers, const QvYJCSEvent& ask) {
    RelicVisit& visit = relic_visit(servers);
    QvYJSCEvent reply = result_of(visit, ask.mfieldId, ask.mEvnType);
    const JYFieldCsv* room = visit.room_under_way();
    const bool here = room && room->mFieldId == ask.mfieldId && room->mFieldEvn == ask.mEvnType;
    if (here && visit.room_done) return reply;  // he didn't hear the first answer, and only has to go on
    reply.mCodeEvn = !here                          ? REFUSED
                     : ask.mEvnType == YIJ_EVN_CAVE ? do_in_cave(servers, ask.mChoice, reply.mParaEvn)
                     : ask.mEvnType == YIJ_EVN_HELP ? lend_hero(visit, ask.mChoice, reply.mParaEvn)
                                                    : REFUSED;
    if (reply.mCodeEvn == GRANTED) visit.room_done = true;
    return reply;
}
