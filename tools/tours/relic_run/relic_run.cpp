#include "standin/relic_run/relic_run.h"

#include "standin/server.h"
#include "tables/relic_run/ids.h"
#include "tools/tours/tour.h"

namespace {

/// The first map, climbed by these rooms.
RelicVisit& climb(std::vector<int32_t> way, bool passed = true) {
    stand_in().account.of<RelicVisit>() = {};
    RelicVisit& visit = relic_visit(stand_in());
    visit.way = std::move(way);
    visit.last_passed = passed;
    return visit;
}

void open_run() { open_system(SID_CSD); }

void enter_room(std::string_view room) {
    open_run();
    tap(room);
    tap("btnGO");
    pass(1.2);
}

void open_with_cards() {
    RelicVisit& visit = climb({3, 2, 2});
    for (const int64_t card : {810003, 810009, 810012, 810014, 810016, 810017, 810019, 810101, 810107, 810121})
        visit.join(card, CRD_FRM_SYS);
    visit.join(810203, CRD_FRM_ZHY);
    visit.pool[810101].mPerHP = 0.4;
    visit.pool[810107].mPerHP = 0;
    visit.pool[810012].mbRemove = 1;
    visit.record.mColorH = 14;
    open_run();
}

void open_offer(std::vector<int64_t> cards) {
    climb({2}).offer = std::move(cards);
    open_run();
    take_picture("relic_chest");
    tap("PrizeBoxEf");
    tap("prize_1");
}

const bool relic_visits[] = {
    tour.visit("relic", [] { climb({}), open_run(); }),
    tour.visit("relic_climbed",
               [] {
                   QvYJSvrInf& record = climb({3, 2, 2, 1, 2}).record;
                   record.mJoinNu = 2;
                   record.mHpCoef = -35;
                   open_run();
               }),
    tour.visit("relic_top",
               [] {
                   climb({3, 2, 2, 1, 2, 3, 3, 3, 3, 3, 3}), open_run();
               }),
    tour.visit("relic_room", [] { climb({}), open_run(), tap("room_13"); }),
    tour.visit("relic_battle", [] { climb({}), enter_room("room_12"); }),
    tour.visit("relic_cave", [] { climb({}).next_cave = 3, enter_room("room_15"); }),
    tour.visit("relic_merchant",
               [] {
                   climb({3, 2}), enter_room("room_32"), tap("Item2/buy"), close_rewards();
               }),
    tour.visit("relic_support",
               [] {
                   climb({3, 2}), enter_room("room_33"), tap("item2/sel");
                   take_picture("relic_support_squad");
                   tap("btnGO");
               }),
    tour.visit("relic_prize_units",
               [] {
                   open_offer({810104, 810111, 810131});
               }),
    tour.visit("relic_prize_properties",
               [] {
                   open_offer({810005, 810024, 810014});
               }),
    tour.visit("relic_heroes", [] { open_with_cards(), tap("btnCard"); }),
    tour.visit("relic_hero", [] { open_with_cards(), tap("btnCard"), tap("rows/#0/card_2"); }),
    tour.visit("relic_no_properties", [] { climb({}).pool.clear(), open_run(), tap("btnBag"); }),
    tour.visit("relic_properties", [] { open_with_cards(), tap("btnBag"); }),
    tour.visit("relic_property", [] { open_with_cards(), tap("btnBag"), tap("rows/#1/card_3"); }),
    tour.visit("relic_revive", [] { climb({3}).record.mCasleHP = 0, open_run(), tap("room_22"); }),
    tour.visit("relic_over",
               [] {
                   climb({3, 2, 2, 1, 2, 3, 3, 3, 3, 3, 3, 3}), open_run();
               }),
};

}  // namespace
