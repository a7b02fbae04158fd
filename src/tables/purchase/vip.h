#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

inline constexpr int32_t kVipPrivileges = 20;
inline constexpr int32_t VIP_CRYSTAL_MINE = 12, VIP_RUNE_MINE = 13;  // percent more of a day's yield

/// What a VIP level gives, and the points at which it is left.
struct MallCsvVip {
    int32_t mVipLv = 0;
    int32_t mNextExp = 0;  // all points so far, not those of this level
    std::vector<ItemCount> mFreeRew, mPaidRew;
    std::vector<int32_t> mPrice0, mPrice;  // of the paid gift: as listed, and as charged
    std::array<int32_t, kVipPrivileges> paramTbl{};

    static constexpr std::string_view kFile = "tables/Config_VIP.csv";
    int32_t key() const { return mVipLv; }
    void read(const CsvRow& row);

    /// The value of a privilege, from 1; 0: this level lacks it.
    int32_t get_vip_para(int32_t number) const;
    int32_t list_price() const { return number_at(mPrice0, 1); }  // in diamonds
    int32_t price() const { return number_at(mPrice, 1); }
};

/// How a privilege is told.
struct CsvVipProp {
    enum Style : int32_t { Plus = 0, Percent = 1, Unseen = 2, Bare = 3 };

    int32_t mProId = 0;
    int32_t mTxtId = 0;
    int32_t mflags = Plus;
    std::string mTexts;

    static constexpr std::string_view kFile = "tables/Config_VipProp.csv";
    int32_t key() const { return mProId; }
    void read(const CsvRow& row);

    std::string get_prop_text() const;
    std::string value_text(int32_t value) const;  // "+5%"
};

const MallCsvVip* get_vip_data(int32_t level);
/// A level above the highest counts as the highest.
const MallCsvVip* get_limit_vip_data(int32_t level);
const std::vector<MallCsvVip>& get_vip_data_list();
int32_t max_vip_lv();
const CsvVipProp* get_vip_privilege(int32_t number);

void load_vip_data();
