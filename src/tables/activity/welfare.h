#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

struct JXItemCsv;

// What the player gets for coming again, and for his first payment.

/// One day's reward of a first-recharge gift.
struct ActCsvFirstRecharge {
    struct Gain {
        int32_t id = 0;
        int32_t value = 0;  // an item's count, a hero's grade
        bool is_hero = false;
    };
    int32_t mGiftID = 0;  // the product that unlocks it
    int32_t mID = 0;
    int32_t mAmount = 0;  // rows with the same one are the days of one offer
    int32_t mDay = 0;
    std::vector<Gain> mReward;

    static constexpr std::string_view kFile = "tables/Config_RechargeGift.csv";
    int32_t key() const { return mID; }
    int32_t group() const { return mAmount; }
    void read(const CsvRow& row);
};
const ActCsvFirstRecharge* get_first_recharge_data(int32_t id);
const std::vector<ActCsvFirstRecharge>& get_first_recharge_prop();
using FirstRechargeOffer = std::vector<const ActCsvFirstRecharge*>;  // its days; never none
std::vector<FirstRechargeOffer> cfg_first_recharge_data();           // the smallest amount first

struct ActCsvSignIn {
    int32_t mID = 0, mMonth = 0, mDay = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_DailyCheck.csv";
    int64_t key() const { return joined_key(mMonth, mDay); }
    int32_t group() const { return mMonth; }
    void read(const CsvRow& row);
};
const ActCsvSignIn* get_sign_in_data(int32_t month, int32_t day);
int32_t count_sign_in_days(int32_t month);  // its last day; 0 for a month that the table lacks

struct ActCsvSevenDayGift {
    int32_t mID = 0;  // the day
    std::string mText;
    int32_t mDays = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_SthDayGift.csv";
    int32_t key() const { return mID; }
    void read(const CsvRow& row);

    const JXItemCsv* get_hero_frag() const;
    const JXItemCsv* get_first_gift_item() const;
};
const ActCsvSevenDayGift* get_seven_day_gift_data(int32_t day);
const std::vector<ActCsvSevenDayGift>& cfg_seven_day_gift_list();

/// What the seven-day window says of a day's gift. The days are the file's rows.
struct SevenDayText {
    std::string text;

    static constexpr std::string_view kFile = "tables/activity/Config_7daydesc.csv";
    int32_t key() const { return 0; }
    void read(const CsvRow& row);
};
std::string get_seven_day_text(int32_t day);
