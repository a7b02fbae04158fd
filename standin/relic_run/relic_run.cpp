#include "standin/relic_run/relic_run.h"

#include <algorithm>

#include "base/lists.h"
#include "battle/sim/match.h"
#include "protocol/bag.h"
#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "tables/constant.h"
#include "tables/relic_run/cards.h"
#include "tables/relic_run/ids.h"

// The relic run: one a day. The servers keep the way themselves, and need nothing of what the client saves.

namespace {

constexpr int32_t kWholeCastle = -100;
constexpr int32_t kLevelsARevive = 5;
constexpr int32_t kPropertyDeck = 1, kSquadDeck = 5;
constexpr size_t kSquad = 4;

int32_t revive_ticket() { return get_const_whole(CONVY_TICKET, 102011); }

std::string joined_ids(const std::vector<int64_t>& cards) {
    std::string text;
    for (const int64_t card : cards) text += std::to_string(card) + "|";
    return text;
}

/// Who is far ahead of his stage meets the enemies of the one that he could have reached.
int32_t stage_of_his_power(const Account& account) {
    int32_t stage = account.main_stage;
    while (power_of_stage(stage + 1) > power_of_stage(stage) && power_of_stage(stage + 1) <= account.power) ++stage;
    return stage;
}

/// The run's own cards are as good as the weakest of his priests, and as the best of his other forces.
void take_levels(Account& account, QvYJSvrInf& record) {
    const auto best_trained = [&](TrainingType type, int32_t TrainingEntity::*level) {
        int32_t best = 1;
        for (const TrainingEntity& unit : account.trained[type]) best = std::max(best, unit.*level);
        return best;
    };
    record.mCasleLv = std::max(account.castle_level, 1);
    record.mCrrTD = stage_of_his_power(account);
    record.mArchLv = best_trained(TrainingType::ARCHER, &TrainingEntity::mLv);
    record.mArmYLv = best_trained(TrainingType::ARMY, &TrainingEntity::mLv);
    record.mLeadLv = best_trained(TrainingType::LEAD, &TrainingEntity::mLv);
    record.mCmdLv = best_trained(TrainingType::LEAD, &TrainingEntity::mLeaderLv);
    for (const auto& [building, level] : account.buildings) record.mBuildLv = std::max(record.mBuildLv, level);
    const std::vector<int64_t> priests = priests_of(account);
    if (const HeroBagRecord* hero = priests.empty() ? nullptr : find_hero(account, priests.back())) {
        record.mHeroLv = hero->mHeroLv;
        record.mColorH = hero->mColor;
    }
}

void begin_relic_run(Account& account) {
    RelicVisit& visit = account.of<RelicVisit>();
    const int32_t runs = visit.record.mJoinNu + 1;
    const auto maps = std::max<int32_t>(static_cast<int32_t>(table_of<YJMapEntry>().rows().size()), 1);
    visit = {.record = {.mMapID = (runs - 1) % maps + 1, .mfreeN = 1, .mJoinNu = runs},
             .next_cave = visit.next_cave,
             .random = Random(static_cast<uint64_t>(runs))};
    visit.floors = load_yiji_csv_nml(visit.record.mMapID);
    take_levels(account, visit.record);
    for (const int64_t keepsake : visit.draw(kPropertyDeck, 1)) visit.join(keepsake, CRD_FRM_SYS);
}

void reset_relic_run(StandIn& servers) {
    if (servers.account.of<RelicVisit>().floors.empty()) return;  // he has never asked
    begin_relic_run(servers.account);
    servers.push(QvYJSCReset{relic_visit(servers).told()});
}

/// The room is the one under way from now on. None where he can't get there.
const JYFieldCsv* step_into(StandIn& servers, int32_t map, int32_t floor, int32_t room) {
    RelicVisit& visit = relic_visit(servers);
    const JYFieldCsv* field = visit.field(floor, room);
    if (!field || map != visit.record.mMapID || floor != visit.floor_to_play()) return nullptr;
    if (!visit.last_passed) return room == visit.way.back() ? field : nullptr;
    if (!visit.way.empty() && std::abs(visit.way.back() - room) > 1) return nullptr;

    visit.way.push_back(room);
    visit.last_passed = visit.room_done = false;
    if (field->mFieldEvn == YIJ_EVN_CAVE) {
        const auto caves = std::ssize(table_of<JYCaveCsv>().rows());
        const int32_t wished = std::exchange(visit.next_cave, 0);
        visit.record.mCaveID = wished > 0 ? wished : static_cast<int32_t>(visit.random.between(1, caves));
    }
    if (floor == 1) did(servers, Deed::RelicRunBegun);
    return field;
}

bool must_be_done(const JYFieldCsv& room) {
    return room.mFieldEvn == YIJ_EVN_BATTLE || room.mFieldEvn == YIJ_EVN_CAVE || room.mFieldEvn == YIJ_EVN_HELP;
}

RelicRoomState operate_room(StandIn& servers, const QvYJCSFieldOP& ask) {
    RelicVisit& visit = relic_visit(servers);
    const JYFieldCsv* room = step_into(servers, ask.mMapID, ask.mMapLv, ask.mLvIndex);
    if (!room) return CNY_ROOM_INIT;
    if (ask.mOptType != CNY_ROOM_PASS) return CNY_ROOM_SELECT;
    if (must_be_done(*room) && !visit.room_done) return CNY_ROOM_INIT;

    visit.last_passed = true;
    pass_relic_room(servers, *room);
    did(servers, Deed::RelicRoomPassed);
    if (visit.is_cleared()) {
        did(servers, Deed::RelicRunFinished);
        servers.push(QvYJSCInit{visit.told()});  // for the red dot
    }
    return CNY_ROOM_PASS;
}

QvYJSCFieldOP answer_room(StandIn& servers, const QvYJCSFieldOP& ask) {
    RelicVisit& visit = relic_visit(servers);
    QvYJSCFieldOP reply{.mMapLv = ask.mMapLv, .mLvIdx = ask.mLvIndex};
    const int32_t reached = static_cast<int32_t>(visit.way.size());
    if (ask.mMapID == visit.record.mMapID && ask.mMapLv == reached && reached > 0 &&
        (visit.last_passed || ask.mLvIndex != visit.way.back())) {
        // An answer got lost: he hears where he really stands.
        reply.mLvIdx = visit.way.back();
        reply.mState = visit.last_passed ? CNY_ROOM_PASS : CNY_ROOM_SELECT;
    } else {
        reply.mState = operate_room(servers, ask);
    }
    reply.mResultOP = reply.mState == CNY_ROOM_INIT ? REFUSED : GRANTED;
    reply.mInfo = visit.told().mRomInf;
    reply.mCaveID = visit.record.mCaveID;
    return reply;
}

bool is_castle_down(const QvYJSvrInf& record) { return record.mCasleHP > kWholeCastle && record.mCasleHP < 1; }

bool may_fight(StandIn& servers, int32_t map, int32_t floor, int32_t room) {
    const RelicVisit& visit = relic_visit(servers);
    const JYFieldCsv* field = visit.field(floor, room);
    return field && field->is_copy_field() && !is_castle_down(visit.record) && step_into(servers, map, floor, room);
}

Refusal revive_castle(StandIn& servers) {
    RelicVisit& visit = relic_visit(servers);
    if (!is_castle_down(visit.record)) return NOT_REACHED;
    if (visit.record.mfreeN > 0) {
        --visit.record.mfreeN;
    } else if (const Refusal why = take_price(servers, {{revive_ticket(), 1}}, CONVEY_OPT)) {
        return why;
    }
    ++visit.record.mRevie;
    visit.record.mCasleHP = kWholeCastle;
    visit.record.mAddLvH += kLevelsARevive;
    for (auto& [id, card] : visit.pool) card.mbRemove = 0, card.mPerHP = 1;
    return GRANTED;
}

void answer_relic_battles(StandIn& servers) {
    const auto fought_in = std::make_shared<int32_t>(0);  // the run in which the last battle began
    const auto start = [&servers, fought_in](const BatMsgCSStart& ask) {
        const auto* at = std::get_if<QvBatYJiStartMsgArg>(&ask.mStarArg);
        *fought_in = relic_visit(servers).record.mJoinNu;
        return at && may_fight(servers, at->mYJiMap, at->mYJiLvl, at->mYJiRom) ? BATTLE_RET_SUCCESS
                                                                               : BATTLE_RET_SYSDATA;
    };
    const auto over = [&servers, fought_in](const BatMsgCSStart&, const BatMsgCSOver& end) {
        QvYJSvrInf& record = relic_visit(servers).record;
        const auto* left = std::get_if<QvBatYJiOverMsgArg>(&end.mOverArg);
        if (!left || *fought_in != record.mJoinNu || end.mVictory == BATTLE_RESULT_ERR) return;
        record.mCasleHP = std::max(left->mCasleHp, 0);
        record.mHpCoef = 0;
        if (end.mVictory == BATTLE_RESULT_WIN) win_relic_battle(servers);
    };
    on_battle(servers, eBATTLE_COPY_YIJI, {.start = start, .over = over});
    servers.on([&](const QvYJCSJump& ask) {
        const bool won =
            relic_visit(servers).record.mJoinNu > 1 && may_fight(servers, ask.mMapID, ask.mMapLv, ask.mLvIndex);
        if (won) win_relic_battle(servers);
        return QvYJSCJump{won ? GRANTED : REFUSED, ask.mMapID, ask.mMapLv, ask.mLvIndex};
    });
}

void answer_relic_cards(StandIn& servers) {
    servers.on([&](const QvYJCSCrdPol&) {
        in_pages(get_Nkey_table(relic_visit(servers).pool), 20, [&](std::vector<QvYJPolCrd> some, bool last) {
            servers.push(QvYJSCCrdPol{std::move(some), last});
        });
    });
    servers.on([&](const QvYJCSSubCrd& wounds) {
        RelicVisit& visit = relic_visit(servers);
        for (const auto& [card, share] : wounds.mCardAry) {
            if (find_hero(servers.account, card)) visit.join(card, CRD_FRM_BAG);
            if (visit.pool.contains(card)) visit.pool[card].mPerHP = std::clamp(share, 0.0, 1.0);
        }
        return QvYJSCCrdSub{};
    });
    servers.on([&](const QvYJCSHelpCrd&) {
        RelicVisit& visit = relic_visit(servers);
        if (visit.squad.size() < kSquad) visit.squad = visit.draw(kSquadDeck, kSquad);
        return QvYJSCHelpCrd{joined_ids(visit.squad)};
    });
    servers.on([&](const QvYJCSSelCard& ask) {
        RelicVisit& visit = relic_visit(servers);
        if (std::ranges::count(visit.offer, ask.mSelCard) > 0) {
            visit.join(ask.mSelCard, CRD_FRM_SYS);
            visit.offer.clear();
        }
        return visit.pool.contains(ask.mSelCard) ? QvYJSCCardSel{GRANTED, ask.mSelCard} : QvYJSCCardSel{REFUSED, 0};
    });
}

}  // namespace

const JYFieldCsv* RelicVisit::field(int32_t floor, int32_t room) const {
    return floor >= 1 && floor <= std::ssize(floors) ? floors[static_cast<size_t>(floor - 1)].get_cnymap_field(room)
                                                     : nullptr;
}

const JYFieldCsv* RelicVisit::room_under_way() const {
    return last_passed ? nullptr : field(floor_to_play(), way.back());
}

QvYJSvrInf RelicVisit::told() const {
    QvYJSvrInf all = record;
    if (!way.empty()) {
        all.mRomInf =
            std::to_string(way.back()) + (last_passed ? ",5|" : ",4|") + joined_ids({way.begin(), way.end() - 1});
    }
    all.mBoxInf = joined_ids(offer);
    all.mNextTM = daily_reset_in();
    return all;
}

std::vector<int64_t> RelicVisit::draw(int32_t deck, size_t count) {
    std::vector<int64_t> left;
    for (const YJCardCsv* card : table_of<YJCardCsv>().group(deck)) {
        if (!pool.contains(card->mCardID)) left.push_back(card->mCardID);
    }
    while (left.size() > count) left.erase(left.begin() + random.between(0, std::ssize(left) - 1));
    return left;
}

QvYJPolCrd RelicVisit::join(int64_t card, RelicCardFrom from) {
    return pool.try_emplace(card, QvYJPolCrd{.mIdCard = card, .mfrmCrd = from, .mPerHP = 1}).first->second;
}

RelicVisit& relic_visit(StandIn& servers) {
    load_all_yiji_csv();
    if (servers.account.of<RelicVisit>().floors.empty()) begin_relic_run(servers.account);
    return servers.account.of<RelicVisit>();
}

void answer_relic_run(StandIn& servers) {
    servers.for_veteran([&] { servers.account.items[revive_ticket()] = 3; });
    on_new_day(servers, [&] { reset_relic_run(servers); });
    on_command(servers, GM_RESETCONVEY, [&](const CommandArguments&) { reset_relic_run(servers); });
    on_command(servers, GM_CONVEY_SET, [&](const CommandArguments& with) { relic_visit(servers).next_cave = with[0]; });

    servers.on([&](const QvYJCSInit&) {
        RelicVisit& visit = relic_visit(servers);
        if (visit.way.empty()) take_levels(servers.account, visit.record);  // it is fixed with the first room
        return QvYJSCInit{visit.told()};
    });
    servers.on([&](const QvYJCSFieldOP& ask) { return answer_room(servers, ask); });
    servers.on([](const QvYJCSSaveField&) {});
    servers.on([&](const QvYJCSEvent& ask) { return choose_in_relic_room(servers, ask); });
    servers.on([&](const QvYJCSBuyTicket&) {
        const Refusal why = revive_castle(servers);
        return QvYJSCBuyTicket{why, relic_visit(servers).record.mfreeN, relic_visit(servers).record.mAddLvH};
    });
    answer_relic_battles(servers);
    answer_relic_cards(servers);
}
