#include <algorithm>

#include "standin/bag.h"
#include "standin/castle/steps.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "standin/resets.h"
#include "standin/temple/temple.h"
#include "tables/constant.h"
#include "tables/temple/ids.h"
#include "tables/temple/steps.h"

namespace {

constexpr int32_t kHighestTemple = 300;
constexpr size_t kCellsAPart = 20, kChangesAPart = 4;

bool is_guest(const Account& account, int64_t hero) {
    return std::ranges::any_of(account.temple_cells, [&](const auto& cell) { return cell.second.mHeroID == hero; });
}

CellStruct cell_now(const Account& account, int32_t position) {
    CellStruct cell = account.temple_cells.at(position);
    const auto& cooling = account.of<TempleRecords>().free_at;
    const int64_t left = cooling.contains(position) ? cooling.at(position) - now_seconds() : 0;
    cell.mState = left > 0 ? CELL_COOLING : CELL_OPEN;
    cell.mCdTime = static_cast<int32_t>(std::max<int64_t>(left, 0));
    return cell;
}

TempleLevel hall_of(const Account& account) {
    return {account.temple_level, account.temple_level > 0 ? kHighestTemple : 0, account.of<TempleRecords>().charges};
}

/// One request to the crystal.
class CrystalRequest {
public:
    CrystalRequest(StandIn& servers, const JexOpHeroMsg& ask)
        : servers_(servers), account_(servers.account), ask_(ask) {}

    Refusal answer() {
        if (ask_.mOpType == E_HT_TYPE::UNLOCK) return unlock();
        if (ask_.mOpType == E_HT_TYPE::LIMIT) return break_through();
        if (ask_.mOpType == E_HT_TYPE::LVUP) return charge();
        if (!account_.temple_cells.contains(ask_.mPos)) return REFUSED;
        const Refusal why = ask_.mOpType == E_HT_TYPE::ADDHERO      ? add_guest()
                            : ask_.mOpType == E_HT_TYPE::REMOVEHERO ? remove_guest()
                            : ask_.mOpType == E_HT_TYPE::UNCD       ? end_cooldown()
                                                                    : GRANTED;
        if (why) return why;
        tell_cells({cell_now(account_, ask_.mPos)});
        tell_priests(servers_);
        return GRANTED;
    }

private:
    void tell_cells(const std::vector<CellStruct>& cells) {
        in_pages(cells, kChangesAPart, [&](std::vector<CellStruct> some, bool last) {
            servers_.push(JexHeroInfoChangeAck{1, TempleCells{std::move(some)}, ask_.mOpType, last});
        });
    }
    void tell_hall() { servers_.push(JexHeroInfoChangeAck{3, hall_of(account_), ask_.mOpType, 1}); }

    CellStruct add_cell(int64_t hero) {
        const auto position = static_cast<int32_t>(account_.temple_cells.size());
        return account_.temple_cells[position] = {CELL_OPEN, 0, position, hero};
    }

    Refusal unlock() {
        const bool by_gems = ask_.mUnlockType == 1;
        const int32_t bought = static_cast<int32_t>(account_.temple_cells.size()) -
                               (account_.temple_level > 0 ? get_const_whole(CIDEnum::crystalPriestCount) : 0);
        const int32_t count = std::min(ask_.mUnlockNum, get_const_whole(CIDEnum::slotLimitCount) - bought);
        if (count < 1) return NO_TRIES_LEFT;
        ItemCount price{get_const_whole(by_gems ? CIDEnum::shrinePropId2 : CIDEnum::shrinePropId1), 0};
        for (int32_t slot = bought + 1; slot <= bought + count; ++slot) {
            const TempleCsvShrine* row = get_shrine_data(slot);
            if (!row) return REFUSED;
            price.mCount += by_gems ? row->mCostItem2 : row->mCostItem1;
        }
        if (const Refusal why = take_price(servers_, {price}, TEMPLET_OPT)) return why;
        std::vector<CellStruct> cells;
        for (int32_t i = 0; i < count; ++i) cells.push_back(add_cell(0));
        tell_cells(cells);
        return GRANTED;
    }

    Refusal add_guest() {
        const CellStruct cell = cell_now(account_, ask_.mPos);
        const bool serves = std::ranges::count(priests_of(account_), ask_.mHeroID) > 0;
        if (cell.mHeroID != 0 || cell.mState != CELL_OPEN) return NOT_REACHED;
        if (!find_hero(account_, ask_.mHeroID) || serves || is_guest(account_, ask_.mHeroID)) return REFUSED;
        account_.temple_cells[ask_.mPos].mHeroID = ask_.mHeroID;
        return GRANTED;
    }

    Refusal remove_guest() {
        HeroBagRecord* hero = find_hero(account_, std::exchange(account_.temple_cells[ask_.mPos].mHeroID, 0));
        if (!hero) return REFUSED;
        if (ask_.mUnloadEquip == 1) undress(servers_, *hero);
        account_.of<TempleRecords>().free_at[ask_.mPos] = now_seconds() + get_const_whole(CIDEnum::slotColdTime);
        return GRANTED;
    }

    Refusal end_cooldown() {
        if (cell_now(account_, ask_.mPos).mState != CELL_COOLING)
            return GRANTED;  // it ran out meanwhile: nothing to pay
        const ItemCount price = get_const_price(CIDEnum::resetColdCost);
        const Refusal why = take_price(servers_, {price}, TEMPLET_OPT);
        if (!why) account_.of<TempleRecords>().free_at.erase(ask_.mPos);
        return why;
    }

    Refusal break_through() {
        const std::vector<int64_t> priests = priests_of(account_);
        if (priests.empty() || shared_level_of(account_) < get_const_whole(CIDEnum::upSpiritMinLv))
            return LEVEL_TOO_LOW;
        account_.temple_level = shared_level_of(account_);
        std::vector<CellStruct> cells;
        for (auto priest = priests.rbegin(); priest != priests.rend(); ++priest) cells.push_back(add_cell(*priest));
        servers_.push(JexHeroInfoChangeAck{2, TemplePriests{}, ask_.mOpType, 1});
        tell_hall();
        tell_cells(cells);
        return GRANTED;
    }

    Refusal charge() {
        int32_t& charges = account_.of<TempleRecords>().charges;
        if (account_.temple_level == 0) return NOT_REACHED;
        if (const Refusal why =
                take_step(servers_, hall_step(account_.temple_level, charges, kHighestTemple), TEMPLET_OPT))
            return why;
        if (++charges > kChargesALevel) {
            charges = 0;
            did(servers_, Deed::CrystalRaised, 1, ++account_.temple_level);
        }
        tell_hall();
        return GRANTED;
    }

    StandIn& servers_;
    Account& account_;
    const JexOpHeroMsg& ask_;
};

}  // namespace

std::vector<int64_t> priests_of(const Account& account) {
    if (account.temple_level > 0) return {};  // its own level counts now
    std::vector<const HeroBagRecord*> heroes;
    for (const HeroBagRecord& hero : account.heroes) {
        if (!is_guest(account, hero.mLogicId)) heroes.push_back(&hero);
    }
    std::ranges::stable_sort(heroes, std::greater(), &HeroBagRecord::mHeroLv);
    heroes.resize(std::min(heroes.size(), static_cast<size_t>(get_const_whole(CIDEnum::crystalPriestCount))));
    std::vector<int64_t> priests;
    for (const HeroBagRecord* hero : heroes) priests.push_back(hero->mLogicId);
    return priests;
}

int32_t shared_level_of(const Account& account) {
    const std::vector<int64_t> priests = priests_of(account);
    if (priests.empty()) return std::max(account.temple_level, 1);
    return std::ranges::find(account.heroes, priests.back(), &HeroBagRecord::mLogicId)->mHeroLv;
}

void tell_priests(StandIn& servers) {
    if (servers.account.temple_level > 0) return;
    servers.push(JexHeroInfoChangeAck{2, TemplePriests{priests_of(servers.account)}, E_HT_TYPE::REFRESHCELL, 1});
}

void answer_crystal(StandIn& servers) {
    Account& account = servers.account;
    servers.on([&](const JexGetHeroTempleMsg& ask) {
        const TempleLevel hall = hall_of(account);
        JexGetHeroTempleMsgAck part{ask.mUid, hall.mSpiritLv, hall.mCanUpSpirit, priests_of(account),
                                    {},       hall.mEnergyNum};
        for (const auto& [position, cell] : account.temple_cells) {
            if (part.mCellList.size() == kCellsAPart) servers.push(part), part.mCellList.clear();
            part.mCellList.push_back(cell_now(account, position));
        }
        part.mIsEnd = 1;
        return part;
    });
    servers.on([&](const JexOpHeroMsg& ask) {
        return JexOpHeroMsgAck{ask.mOpType, CrystalRequest(servers, ask).answer()};
    });
}
