#include "tables/purchase/mall.h"

#include "tables/constant.h"

namespace {

constexpr int32_t MemPriID1 = 2504, MemPriID2 = 2505;
constexpr int32_t kCashCowHours = 7602, kSmallShake = 7604, kLargeShake = 7606;

std::vector<ItemCount> rewards_in(const CsvRow& row, std::string_view column) {
    return get_csv_id_count_arry(row, column, ShortEntry::Keep);
}

}  // namespace

void MallCsvMonthCard::read(const CsvRow& row) {
    mID = row.integer("MonthCardId");
    mCardType = row.integer("MonthCardType");
    mMonCrdLv = row.integer("MonthCardLv", 1);
    mImmedRew = rewards_in(row, "GetImmed");
    mDailyRew = rewards_in(row, "GetDaily");
    mDuration = row.integer("Duration");
}

void MallCsvPassCard::read(const CsvRow& row) {
    mID = row.integer("PassCardId");
    mCardLv = row.integer("PassCardLv");
    mNeedNum = row.integer("MedalNum1");
    mPointLv = row.integer("ActiveLv");
    mPoint = row.integer("MedalNum2");
    mReward1 = rewards_in(row, "GeneralReward");
    mReward2 = rewards_in(row, "AdvancedReward");
    mReward3 = rewards_in(row, "Advertisement");
    const std::string prices = row.text("PurchaseLv");
    for (const double number : split_strs_to_number(prices.substr(0, prices.find('|')), ','))
        mPrice.push_back(static_cast<int32_t>(number));
}

void MallCsvGiftMall::read(const CsvRow& row) {
    mID = row.integer("GiftId");
    mType = row.integer("GiftType");
    mTime = row.integer("RefreshTime");
    mName = row.text("RefreshName");
    mMaxNum = row.integer("PurchaseLimit");
    mItemFlag = row.integer("ItemFlag");
    mReward = rewards_in(row, "RewardID");
    mEarnPoints = rewards_in(row, "EarnPoints");
}

void MallCsvCashCow::read(const CsvRow& row) {
    mID = row.integer("TreeID");
    mOpenCdt = row.integer("TreeCdt");
    mCoin1 = row.integer("Coin1");
    mCoin2 = row.integer("Coin2");
    mCoin3 = row.integer("Coin3");
}

const MallCsvMonthCard* get_monthCard_data(int32_t type, std::optional<int32_t> level) {
    const auto& cards = table_of<MallCsvMonthCard>();
    if (const MallCsvMonthCard* exact = level ? cards.find(joined_key(type, *level)) : nullptr) return exact;
    return cards.group(type).empty() ? nullptr : cards.group(type).back();
}

const PassRows& get_passCard_data(int32_t season) { return table_of<MallCsvPassCard>().group(season); }
const std::vector<MallCsvGiftMall>& get_mall_gift_tbl() { return table_of<MallCsvGiftMall>().rows(); }
const MallCsvGiftMall* get_giftmall_data(int32_t product) { return table_of<MallCsvGiftMall>().find(product); }
const MallCsvCashCow* get_cash_cow_data(int32_t tree) { return table_of<MallCsvCashCow>().find(tree); }

int32_t get_shake_price(int32_t kind) {
    return kind == 1 || kind == 2 ? static_cast<int32_t>(get_const_value2(kind == 1 ? kSmallShake : kLargeShake)) : 0;
}

std::vector<int32_t> get_cash_cow_hours() {
    const ConstCsv* hours = get_const_of(kCashCowHours);
    if (!hours) return {};
    return {static_cast<int32_t>(hours->mCstValue), static_cast<int32_t>(hours->mCstValue2)};
}

std::vector<PrivilegeOffer> get_privilege_offers() {
    std::vector<PrivilegeOffer> offers;
    for (const int32_t constant : {MemPriID1, MemPriID2}) {
        if (const ConstCsv* row = get_const_of(constant))
            offers.push_back({static_cast<int32_t>(row->mCstValue), static_cast<int32_t>(row->mCstValue2)});
    }
    return offers;
}

void load_month_card() { table_of<MallCsvMonthCard>().load(); }
void load_pass_card() { table_of<MallCsvPassCard>().load(); }
void load_gift_mall() { table_of<MallCsvGiftMall>().load(); }
void load_cash_cow() { table_of<MallCsvCashCow>().load(); }
