#include "tables/events/offers.h"

#include "base/log.h"
#include "base/text.h"
#include "tables/activity/ids.h"
#include "tables/constant.h"
#include "tables/item.h"
#include "tables/module_rules.h"
#include "tables/system.h"

void ActCsvWeekCard::read(const CsvRow& row) {
    mIdx = row.integer("Index");
    mType = row.integer("Type", 1);
    mCardID = row.integer("CardID");
    mSysID = row.integer("SystemID");
    mWeek = row.integer("Periods");
    mDay = row.integer("Days");
    mReward1 = get_csv_id_count_arry(row, "GeneralReward", ShortEntry::Keep);
    mReward2 = get_csv_id_count_arry(row, "AdvancedReward", ShortEntry::Keep);
}

const ActCsvWeekCard* get_act_week_card(int32_t period, int32_t day, int32_t type) {
    const Table<ActCsvWeekCard>& cards = table_of<ActCsvWeekCard>();
    if (cards.group(type).empty()) log_line("week_card", {{"lostType", type}});
    return cards.find(joined_key(type, period, day));
}

const ActCsvWeekCard* get_week_crd_cfg(int64_t product) {
    for (const ActCsvWeekCard& row : table_of<ActCsvWeekCard>().rows()) {
        if (row.mDay == 1 && row.mCardID == product) return &row;
    }
    return nullptr;
}

std::optional<int32_t> get_week_card_age(int32_t server_day) {
    const SystemCsv* row = get_system_cfg(ACT_ZKHD_ID);
    if (!row) return {};
    const auto first = static_cast<int32_t>(to_number(row->mOpenPara).value_or(0));
    return first <= server_day ? std::optional(server_day - first) : std::nullopt;
}

void ActCsvGoodGift::read(const CsvRow& row) {
    mID = row.integer("RewardId");
    mDay = row.integer("SignInDays");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

void ActCsvChaosGift::read(const CsvRow& row) {
    mGiftID = row.integer("PriceId");
    mWeek = row.integer("Phase");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
    mIcon = row.integer("Icon");
}

int32_t ActCsvChaosGift::hero() const {
    const JXItemCsv* fragments = mReward.empty() ? nullptr : get_item_of(mReward.front().mCfgID);
    return fragments && fragments->is_hero_frag() ? fragments->get_frag_unit() : 0;
}

std::vector<ItemCount> get_opening_chest() {
    constexpr int32_t kContents = 11000;
    return get_id_count_arry(get_value1_const(kContents));
}

int32_t get_opening_chest_stage() {
    constexpr int32_t kUsual = 60;
    return module_opens_at(ACT_KFQH_ID, RULE_ID_12).value_or(kUsual);
}
