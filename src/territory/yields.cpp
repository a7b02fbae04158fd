#include "territory/yields.h"

#include "base/game_text.h"
#include "player/battle_bag.h"

Governor governor_of(const JXCityCsv& city, int64_t hero) {
    return hero > 0 ? static_cast<Governor>(check_city_palace(hero, city.mAppointRace)) : Governor::None;
}

CityYield get_yield_build(const LandItemData& city, int32_t item) {
    const JXCityCsv* row = city.city();
    if (!row || !city.has_record()) return {};
    return get_city_yield(*row, city.level(), governor_of(*row, city.governor()), item);
}

double cul_city_prop_yield(std::optional<int32_t> sub_type, int32_t item) {
    double sum = 0;
    for (const LandItemData* city : get_capture_land_data(LAND_TYPE_CITY, sub_type))
        sum += get_yield_build(*city, item).mAll;
    return sum;
}

GroupYield get_city_group_yield(int32_t territory, int32_t item) {
    const JXTerritoryCsv* row = get_territory_data(territory);
    GroupYield sum;
    for (const LandItemData* city : get_capture_land_data(LAND_TYPE_CITY)) {
        if (!row || city->mCfgData.mUrbanId != row->mUrbanId) continue;
        const CityYield yield = get_yield_build(*city, item);
        sum.total += yield.mAll, sum.bonus += yield.bonus();
    }
    return sum;
}

std::string get_yield_str(double total) {
    constexpr double kLongest = 9999;
    constexpr double kPartsOfADay[] = {1, 24, 1440, 86400};
    int unit = 0;
    while (unit < 3 && total >= kLongest * kPartsOfADay[unit]) ++unit;
    return format_game_text(1951 + unit, "%d", {whole_part(total / kPartsOfADay[unit])});
}

std::string a_day_text(double amount) { return format_game_text(1951, "%d/天", {whole_part(amount)}); }

std::string mine_goods_icon(int32_t type) {
    return type == MINE_TYPE_GOLD ? "land/common/new/xq_XX_kc01.png" : "land/common/new/xq_XX_kc02.png";
}
