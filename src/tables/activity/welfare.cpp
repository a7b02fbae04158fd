/*
 * Reads four tables of rewards, for first payments, monthly sign-in and the seven-day gift with
 * its texts, and serves lookups on them. Rows are found by key, by group or by place in the file,
 * depending on the table. The gift's item lookups also go through the item table, so they need
 * that one loaded too.
 */
#include "tables/activity/welfare.h"

#include <algorithm>

#include "tables/cell_places.h"
#include "tables/item.h"

void ActCsvFirstRecharge::read(const CsvRow& row) {
    constexpr int32_t kFirstHeroType = 5;
    mGiftID = row.integer("GiftID");
    mID = row.integer("RechargeId");
    mAmount = row.integer("CumulRechargeAm");
    mDay = row.integer("Days");
    for (const std::string& entry : get_csv_str_arry(row, "RewardID")) {
        const std::vector<int32_t> numbers = integers_in_place(entry, ',');
        // An entry is kind, id, value: "5,1001,3" becomes a hero 1001 with value 3, while a kind
        // of 4 or less makes it an item.
        mReward.push_back({number_at(numbers, 1), number_at(numbers, 2), number_at(numbers, 0) >= kFirstHeroType});
    }
}

const ActCsvFirstRecharge* get_first_recharge_data(int32_t id) { return table_of<ActCsvFirstRecharge>().find(id); }
const std::vector<ActCsvFirstRecharge>& get_first_recharge_prop() { return table_of<ActCsvFirstRecharge>().rows(); }

std::vector<FirstRechargeOffer> cfg_first_recharge_data() {
    std::vector<FirstRechargeOffer> offers;
    for (const auto& [amount, days] : table_of<ActCsvFirstRecharge>().groups()) offers.push_back(days);
    // Any day can stand for its offer, since the rows of a group share one amount. `front()`
    // relies on a group having at least one row.
    std::ranges::sort(offers, {}, [](const FirstRechargeOffer& days) { return days.front()->mAmount; });
    return offers;
}

void ActCsvSignIn::read(const CsvRow& row) {
    mID = row.integer("RewardId");
    mMonth = row.integer("MonthsNum");
    mDay = row.integer("Days");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

const ActCsvSignIn* get_sign_in_data(int32_t month, int32_t day) {
    // The key has to be joined in the same order as in `key()`, month before day.
    return table_of<ActCsvSignIn>().find(joined_key(month, day));
}

int32_t count_sign_in_days(int32_t month) {
    int32_t last = 0;
    // Takes the highest day, not the number of rows: days 1, 2 and 5 give 5.
    for (const ActCsvSignIn* row : table_of<ActCsvSignIn>().group(month)) last = std::max(last, row->mDay);
    return last;
}

void ActCsvSevenDayGift::read(const CsvRow& row) {
    mID = row.integer("RewardId");
    mText = row.text("RequiRes");
    mDays = row.integer("SignInDays");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

const JXItemCsv* ActCsvSevenDayGift::get_hero_frag() const {
    for (const ItemCount& reward : mReward) {
        // Rewards that the item table doesn't know are passed over, and the first hero fragment in
        // the row's order wins.
        if (const JXItemCsv* item = get_item_of(reward.mCfgID); item && item->is_hero_frag()) return item;
    }
    return nullptr;
}

const JXItemCsv* ActCsvSevenDayGift::get_first_gift_item() const {
    for (const ItemCount& reward : mReward) {
        if (const JXItemCsv* item = get_item_of(reward.mCfgID)) return item;
    }
    return nullptr;
}

const ActCsvSevenDayGift* get_seven_day_gift_data(int32_t day) { return table_of<ActCsvSevenDayGift>().find(day); }
const std::vector<ActCsvSevenDayGift>& cfg_seven_day_gift_list() { return table_of<ActCsvSevenDayGift>().rows(); }

void SevenDayText::read(const CsvRow& row) {
    for (const char* column : {"part1", "part2", "part3"}) {
        const std::string part(row.text(column));
        // Cells of one character count as empty. The line break goes in only once there is text,
        // so a missing first part leaves no blank line at the top.
        if (part.size() > 1) text += (text.empty() ? "" : "\n") + part;
    }
}

std::string get_seven_day_text(int32_t day) {
    const auto& rows = table_of<SevenDayText>().rows();
    // The key is 0 for each row, so a day is found by its place: day 1 is `rows[0]`. The range is
    // checked before the cast, as day 0 would otherwise become a huge index.
    return day >= 1 && day <= std::ssize(rows) ? rows[static_cast<size_t>(day - 1)].text : "";
}
