/*
 * Reads the rows of the hall's tables and answers questions about slots, stars and statues. Each
 * read fills one row while its table loads; the functions between them look rows up by key
 * afterwards. Star lighting combines the player's progress with the star rows, and the statue
 * getters share one fixed array in place of a table. The load_table instantiations at the end
 * cover the row types read here.
 */
#include "tables/temple.h"

#include <array>

#include "base/level_text.h"
#include "tables/game_text.h"
#include "tables/load_table.h"
#include "tables/player_facts.h"

void TempleCsvHallValor::read(const CsvRow& row) {
    mShrineLv = row.integer("ShrineLv");
    for (const std::string slot : {"1", "2", "3"}) {
        // Appends, so it relies on a fresh row, which Table::add makes for each line of the file.
        mUpCost.push_back({row.integer("UpCostID" + slot), row.integer("UpCostNum" + slot)});
    }
}

void TempleCsvShrine::read(const CsvRow& row) {
    mShrineID = row.integer("ShrineID");
    mCostItem1 = row.integer("CostItem1");
    mCostItem2 = row.integer("CostItem2");
}

// Walks the slots from 1 and stops at the first missing row or the first slot that can't be paid,
// even if a later one is cheaper. With costs 5, 10, 20 and 30 items from slot 2 on, it returns
// cost 30 and 2 slots.
SlotPurchase cul_prop_unlock(int64_t items, int32_t from_slot) {
    SlotPurchase purchase;
    for (int32_t slot = 1; const TempleCsvShrine* row = get_shrine_data(slot); ++slot) {
        if (slot < from_slot) continue;
        if (purchase.cost + row->mCostItem1 > items) break;
        purchase.cost += row->mCostItem1;
        ++purchase.slots;
    }
    return purchase;
}

void TempleCsvStar::read(const CsvRow& row) {
    mProtossId = row.integer("ProtossId");
    mProtossType = row.integer("ProtossType");
    mFrontProtossId = row.integer("FrontProtossId");
    mActivationCond = row.integer("ProUnlockCon");
    mMaxLv = row.integer("MaxLv");
    take_texts(row.integer("TextID"), mProtossName, mProtossDesc);
}

void TStarUpItem::read(const CsvRow& row) {
    mProtossId = row.integer("ProtossId");
    mConstelPhase = row.integer("ConstelPhase");
    mProtossLv = row.integer("ProtossLv");
    mScore = row.real("Score");
    mStarAtrs = row.text("ProtossAttr");
    mKeyAttrs = create_attrs_exe(mProtossId, "ProtossAttr", row, "TempleCsvStarUp");
    // Only the last cost entry is kept; without any, mUpCost keeps its default.
    if (const auto costs = get_csv_id_count_arry(row, "UpCost", ShortEntry::Keep); !costs.empty()) {
        mUpCost = costs.back();
    }
}

std::string TStarUpItem::get_star_lv_name() const {
    constexpr std::array<std::string_view, STAR_PHASE_MAX> kPhases = {"星尘期", "行星期", "恒星期", "主序期", "红巨期"};
    // Guards the array index below. An unknown phase leaves the name empty, but the dot and level
    // still follow.
    const bool known = mConstelPhase >= 1 && mConstelPhase <= STAR_PHASE_MAX;
    const std::string_view phase = known ? kPhases[static_cast<size_t>(mConstelPhase) - 1] : "";
    return std::string(phase) + "·" + level_text(mProtossLv);
}

bool get_star_light_stat(int32_t constellation, int32_t star, const StarProgress& current, int32_t spirit_level) {
    // Stars behind the current one count as lit before any lookup, so neither a missing row nor a
    // low spirit level can put them out.
    if (star < current.mStarID) return true;
    const TempleCsvStar* asked = get_star_data(constellation, star);
    // The spirit level is asked of the current star as well as of the next one.
    if (!asked || asked->mActivationCond > spirit_level) return false;
    if (star == current.mStarID) return true;
    if (star != current.mStarID + 1) return false;
    const TempleCsvStar* before = get_star_data(constellation, current.mStarID);
    // Turns phase and level into a level over all phases, to compare with mMaxLv: phase 3, level 7
    // is 2 * 10 + 7 = 27. A star with 50 levels is full at phase 5, level 10.
    return before && before->mMaxLv == (current.mPhase - 1) * STAR_PHASE_COUNT + current.mLv;
}

bool get_star_light_stat(int32_t constellation, int32_t star, const StarProgress& current) {
    return get_star_light_stat(constellation, star, current, player_facts().module_facts().spirit_level);
}

void ShenXLvUpCsv::read(const CsvRow& row) {
    mStatue = row.integer("Statue");
    mShenXLv = row.integer("StatueLv");
    mUpCosts = row.integer("UpCost");
    mAtrShen = row.text("AttrAdd");
    // Parsed from the text just read, so mAtrShen must be filled first.
    mAtrsAry = read_attr_operations(mAtrShen);
    mPwrShen = row.real("Force");
}

void ShenXPointCsv::read(const CsvRow& row) {
    mStatue = row.integer("Statue");
    mUniteGrow = row.integer("UniteGrow");
    mPoint = row.integer("Point");
}

namespace {

struct Statue {
    std::string_view strengthens, icon;
    int32_t crystal;
};
// The order is the key: statue_of takes kind - 1 as the index, so entries must follow the
// numbering of the statue kinds.
constexpr std::array<Statue, 4> kStatues = {{{"英雄", "sx_yingxiongtubiao.png", 100011},
                                             {"远征军", "sx_yzjqiu.png", 100012},
                                             {"领军", "sx_ljqiu.png", 100013},
                                             {"建筑", "sx_jzqiu.png", 100014}}};

// Null for an unknown kind; each caller chooses its own fallback.
const Statue* statue_of(int32_t kind) {
    return kind >= SHENX_HERO && kind <= SHENX_BULD ? &kStatues[static_cast<size_t>(kind) - 1] : nullptr;
}

}  // namespace

std::string_view get_shenx_for(int32_t statue) {
    const Statue* known = statue_of(statue);
    return known ? known->strengthens : "";
}

std::string get_shenx_icon(int32_t statue) {
    const Statue* known = statue_of(statue);
    // An unknown statue gets the first one's icon, so the path always names a picture.
    return "temple/shxiang/" + std::string((known ? *known : kStatues[0]).icon);
}

int32_t get_shenx_item_id(int32_t statue) {
    const Statue* known = statue_of(statue);
    return known ? known->crystal : 0;
}

int32_t get_shx_item_id(int32_t statue) {
    const Statue* known = statue_of(statue);
    return (known ? *known : kStatues[0]).crystal;
}

void BuildCsvMagic::read(const CsvRow& row) {
    mLmtMgc = row.integer("Lmt");
    mPartLv = row.integer("PartLv");
    mPartType = row.integer("PartType");
    mUpCostItem = row.integer("UpCostItem");
    mUpCostItemNum = row.integer("UpCostItemNum");
    mAtrRelic = row.text("RelicAttr");
    mRelicAttr = read_attr_operations(mAtrRelic);
    mBuilMagicWri = row.text("BuilMagicWri");
    mScore = row.integer("Score");
    // Has to come after the BuilMagicWri column is read, because a positive TextID replaces that
    // text.
    if (const int32_t text = row.integer("TextID"); text > 0) mBuilMagicWri = get_text_info(text);
}

template void load_table<TempleCsvHallValor>();
template void load_table<TempleCsvShrine>();
template void load_table<TempleCsvStar>();
template void load_table<TStarUpItem>();
template void load_table<ShenXLvUpCsv>();
template void load_table<ShenXPointCsv>();
template void load_table<BuildCsvMagic>();
