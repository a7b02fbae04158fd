#include "temple/slots.h"

#include <algorithm>
#include <tuple>

#include "base/log.h"
#include "base/times.h"
#include "device/settings.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/temple.h"
#include "tables/temple/ids.h"

namespace {

constexpr std::string_view kSortSetting = "SpiritHeroSort";

CrystalSlots::Slot slot_of(const CellStruct& cell) {
    return {cell.mPos, cell.mState, cell.mHeroID, cell.mCdTime > 0 ? get_local_time() + cell.mCdTime : 0};
}

int32_t priest_places() { return get_const_whole(CIDEnum::crystalPriestCount); }

}  // namespace

const CrystalSlots::Slot* CrystalSlots::find(int32_t position) const {
    const auto found = std::ranges::find(unLockData, position, &Slot::mPos);
    return found == unLockData.end() ? nullptr : &*found;
}

int32_t CrystalSlots::maxSlot() const {
    return get_const_whole(CIDEnum::slotLimitCount) + (is_broken_through() ? priest_places() : 0);
}

int32_t CrystalSlots::next_slot_number() const {
    return static_cast<int32_t>(unLockData.size()) + 1 - (is_broken_through() ? priest_places() : 0);
}

const TempleCsvShrine* CrystalSlots::next_slot_price() const {
    return level_ && std::ssize(unLockData) < maxSlot() ? get_shrine_data(next_slot_number()) : nullptr;
}

CrystalSlots::SortType CrystalSlots::sort_type() const {
    return LCGetUserCfgInt(kSortSetting, RACE) == QUALITY ? QUALITY : RACE;
}

void CrystalSlots::choose_sort(SortType type) {
    LCSetUserCfgInt(kSortSetting, type);
    sort();
    events().raise(CRYSTAL_UPDATE);
}

void CrystalSlots::sort() {
    enum Group { Hero, Empty, Lost };
    using Key = std::tuple<int32_t, Group, int64_t, int64_t, int64_t, int64_t>;
    std::ranges::sort(unLockData, {}, [by_race = sort_type() == RACE](const Slot& slot) {
        if (slot.mHeroID == 0) return Key{slot.mState, Empty, slot.free_at, slot.mPos, 0, 0};
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(slot.mHeroID);
        if (!hero) return Key{slot.mState, Lost, slot.mHeroID, 0, 0, 0};
        const int64_t kind = by_race ? hero->get_unit_race() : hero->mColor;
        return Key{slot.mState, Hero, -int64_t{hero->mHeroUseLv}, -kind, -int64_t{hero->mGotTime}, ~slot.mHeroID};
    });
}

void CrystalSlots::end_cooldown(int32_t position) {
    const auto slot = std::ranges::find(unLockData, position, &Slot::mPos);
    if (slot == unLockData.end()) return;
    if (slot->free_at != 0) bought_off_ = *slot;
    slot->free_at = 0;
    events().raise(CRYSTAL_UPDATE);
}

void CrystalSlots::refresh_due_slots() {
    for (Slot& slot : unLockData) {
        if (slot.mState != CELL_COOLING || slot.free_at == 0 || slot.free_at > get_local_time()) continue;
        slot.free_at = 0;
        JexSendMsgToS(JexOpHeroMsg{.mOpType = E_HT_TYPE::REFRESHCELL, .mPos = slot.mPos});
    }
}

void CrystalSlots::take(const JexGetHeroTempleMsgAck& part) {
    std::ranges::transform(part.mCellList, std::back_inserter(parts_), slot_of);
    if (!part.isLast()) return;
    level_ = TempleLevel{part.mSpiritLv, part.mCanUpSpirit, part.mEnergyNum};
    unLockData = std::exchange(parts_, {});
    bought_off_.reset();
    sort();
    events().raise(CRYSTAL_UPDATE);
}

void CrystalSlots::take(const JexHeroInfoChangeAck& change) {
    if (const auto* level = std::get_if<TempleLevel>(&change.mProData)) level_ = *level;
    if (const auto* cells = std::get_if<TempleCells>(&change.mProData)) {
        for (const CellStruct& cell : cells->mCellList) take_cell(cell, change.mReason == E_HT_TYPE::LIMIT);
        if (!change.isLast()) return;
    }
    events().raise(CRYSTAL_UPDATE, change.mReason);
}

void CrystalSlots::take_cell(const CellStruct& cell, bool in_front) {
    if (bought_off_ && bought_off_->mPos == cell.mPos) bought_off_.reset();
    const auto known = std::ranges::find(unLockData, cell.mPos, &Slot::mPos);
    if (known != unLockData.end()) {
        *known = slot_of(cell);
    } else {
        unLockData.insert(in_front ? unLockData.begin() : unLockData.end(), slot_of(cell));
    }
}

void CrystalSlots::take(const JexOpHeroMsgAck& reply) {
    if (reply.mRet != 0) log_line("msg error", {{"Ret", reply.mRet}});
    if (reply.mOpType != E_HT_TYPE::UNCD) return;
    const std::optional<Slot> before = std::exchange(bought_off_, {});
    if (reply.mRet == 0 || !before) return;
    std::ranges::replace_if(
        unLockData, [&](const Slot& slot) { return slot.mPos == before->mPos; }, *before);
    events().raise(CRYSTAL_UPDATE);
}

std::vector<int64_t> crystal_candidates() {
    const BatOBJBag& bag = get_battle_bag();
    std::vector<const QvBagHERO*> heroes = bag.get_units_by_kind(OBJT_HERO);
    std::erase_if(heroes, [&](const QvBagHERO* hero) {
        return bag.isValhallaHeroId(hero->mDbID) || bag.isValhaFateHeroId(hero->mDbID);
    });
    std::ranges::sort(heroes, std::greater(), [](const QvBagHERO* hero) {
        return std::tuple(hero->mColor, hero->mHeroLv, hero->get_unit_race(), hero->mGotTime, hero->mDbID);
    });
    std::vector<int64_t> ids;
    for (const QvBagHERO* hero : heroes) ids.push_back(hero->mDbID);
    return ids;
}
