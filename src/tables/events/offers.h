#pragma once

#include <optional>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// What events give day by day or sell once: week cards, the good gift, the chaos hero, the chest of the opening.

inline constexpr int32_t kEventDays = 7;

/// One day of a week card.
struct ActCsvWeekCard {
    int32_t mIdx = 0, mType = 1;
    int32_t mCardID = 0;  // the product; that of day 1 counts
    int32_t mSysID = 0, mWeek = 0, mDay = 0;
    std::vector<ItemCount> mReward1, mReward2;  // everybody's, the owner's

    static constexpr std::string_view kFile = "tables/activity/Config_WeeklyCard.csv";
    int64_t key() const { return joined_key(mType, mWeek, mDay); }
    int32_t group() const { return mType; }
    void read(const CsvRow& row);
};
const ActCsvWeekCard* get_act_week_card(int32_t period, int32_t day, int32_t type = 1);
/// Day 1 of a card that is sold as this product.
const ActCsvWeekCard* get_week_crd_cfg(int64_t product);
/// Days since the first cycle began; none before that, and without the system.
std::optional<int32_t> get_week_card_age(int32_t server_day);

struct ActCsvGoodGift {
    int32_t mID = 0, mDay = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/activity/Config_GoodGift.csv";
    int32_t key() const { return mDay; }
    void read(const CsvRow& row);
};
inline const ActCsvGoodGift* get_act_good_gift(int32_t day) { return table_of<ActCsvGoodGift>().find(day); }

struct ActCsvChaosGift {
    int32_t mGiftID = 0;  // the product
    int32_t mWeek = 0;
    std::vector<ItemCount> mReward;  // first the hero's fragments
    int32_t mIcon = 0;               // his set of pictures

    int32_t hero() const;  // the unit whose fragments it brings; 0: none

    static constexpr std::string_view kFile = "tables/activity/Config_ChaosHero.csv";
    int32_t key() const { return mGiftID; }
    void read(const CsvRow& row);
};
inline const ActCsvChaosGift* get_act_chaos_gift(int32_t gift) { return table_of<ActCsvChaosGift>().find(gift); }

std::vector<ItemCount> get_opening_chest();  // what is in it
int32_t get_opening_chest_stage();           // that must be cleared
