// Raising cities, their governors, and the taxes of cities and mines.

#include <algorithm>

#include "protocol/bag.h"
#include "protocol/item_get_way.h"
#include "protocol/territory_tax.h"
#include "standin/bag.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/territory/land.h"
#include "tables/constant.h"
#include "tables/territory/cities.h"
#include "tables/territory/ids.h"
#include "tables/territory/mines.h"
#include "tables/territory/prerogative.h"
#include "tables/territory/sites.h"
#include "tables/unit.h"

namespace {

constexpr int64_t kLongestTax = 86400;

const JXCityCsv& city_row(int32_t territory) {
    return *get_cfg_city_data(get_territory_data(territory)->mTerrConfigId);
}

void set_in_office(StandIn& servers, HeroBagRecord& hero, bool governs) {
    hero.mTerrAppoint = governs;
    tell_hero_change(servers, hero.mLogicId, governs ? HERO_PRO_TERRAPPOINT : HERO_PRO_CLEAR_TERRTASK,
                     HeroBusy{governs});
}

Refusal change_city(StandIn& servers, const JxCityOpMsg& ask) {
    auto& cities = servers.account.of<Land>().cities;
    if (!cities.contains(ask.mTerritoryId)) return NOT_REACHED;
    TerritoryCityObj& city = cities[ask.mTerritoryId];
    const JXCityCsv& row = city_row(ask.mTerritoryId);
    if (ask.mCityOptType == TERRITORY_CITY_LVUP) {
        const std::optional<ItemCount> cost = get_city_up_cost(row.mCityId, city.mLv);
        if (const Refusal why = cost ? take_price(servers, {*cost}, GETWAY_TERR_CITY) : REFUSED) return why;
        ++city.mLv;
    } else if (ask.mCityOptType == TERRITORY_CITY_APPOINT) {
        HeroBagRecord* hero = find_hero(servers.account, number_at(ask.mOptParaList, 0).mHeroLoginID);
        if (!hero || hero->mTerrAppoint > 0 || city.mOwnerHeroID > 0 || row.mRecomAppoint != 1) return REFUSED;
        if (hero->mColor < row.mAppointGrade) return NOT_REACHED;
        city.mOwnerHeroID = hero->mLogicId;
        set_in_office(servers, *hero, true);
    } else if (HeroBagRecord* hero = find_hero(servers.account, std::exchange(city.mOwnerHeroID, 0))) {
        set_in_office(servers, *hero, false);
    }
    tell_site(servers, ask.mTerritoryId);
    return GRANTED;
}

Governor governor_in(Account& account, const TerritoryCityObj& city, const JXCityCsv& row) {
    const HeroBagRecord* hero = find_hero(account, city.mOwnerHeroID);
    const JXUnitDT* unit = hero ? get_unit_data(hero->mHeroId) : nullptr;
    return !unit ? Governor::None : unit->get_unit_race() == row.mAppointRace ? Governor::OfItsRace : Governor::Any;
}

int32_t seconds_since(int64_t time) {
    return static_cast<int32_t>(std::clamp<int64_t>(now_seconds() - time, 0, kLongestTax));
}

/// Each thing comes at its own times, so whoever collects often gets no less.
std::vector<ItemCount> taxes_of(Account& account, CityType type) {
    const Land& land = account.of<Land>();
    const double from = static_cast<double>(land.cities_taxed_at) / 86400;
    const double until = from + seconds_since(land.cities_taxed_at) / 86400.0;
    std::vector<std::pair<int32_t, double>> sums;  // of a day, as the cities' table lists them
    for (const auto& [id, city] : land.cities) {
        const JXCityCsv& row = city_row(id);
        for (const ItemCount& tax : row.mCityType == type ? row.mCityTax : std::vector<ItemCount>{}) {
            auto sum = std::ranges::find(sums, tax.mCfgID, &std::pair<int32_t, double>::first);
            if (sum == sums.end()) sum = sums.insert(sum, {tax.mCfgID, 0});
            sum->second += get_city_yield(row, city.mLv, governor_in(account, city, row), tax.mCfgID).mAll *
                           (1 + privilege_of(account, PRIVILEGE_CITY_TAX));
        }
    }
    std::vector<ItemCount> taxes;
    for (const auto& [item, sum] : sums) {
        const int64_t count = whole_part(sum * until) - whole_part(sum * from);
        if (count > 0) taxes.push_back({item, count});
    }
    return taxes;
}

/// Warrants beyond what the player can keep are lost.
void tax_cities(StandIn& servers, JxGetTaxOneKeyMsgAck& reply) {
    Account& account = servers.account;
    const std::array shares = {taxes_of(account, CITY_TYPE_CASTLE), taxes_of(account, CITY_TYPE_TOWN),
                               taxes_of(account, CITY_TYPE_VILLAGE)};
    reply.mTime = seconds_since(account.of<Land>().cities_taxed_at);
    reply.mTaxList = JxStructCityTax{listed_items(shares[0]), listed_items(shares[1]), listed_items(shares[2])};
    const auto warrant = get_const_whole(DO_TASK_CONST_ID);
    for (const std::vector<ItemCount>& share : shares) {
        for (const ItemCount& tax : share) {
            const int64_t room =
                std::max<int64_t>(0, whole_part(get_const_value(MAX_TASK_NUM)) - count_held(account, warrant));
            const int64_t kept = tax.mCfgID == warrant ? std::min(tax.mCount, room) : tax.mCount;
            reply.mOverFlow |= kept < tax.mCount;
            if (reply.mTaxType == TAX_CITY)
                change_item(servers, tax.mCfgID, static_cast<int32_t>(kept), GETWAY_TERR_HOOK);
        }
    }
    if (reply.mTaxType == TAX_CITY) account.of<Land>().cities_taxed_at = now_seconds();
}

void tax_mines(StandIn& servers, JxGetTaxOneKeyMsgAck& reply) {
    Land& land = servers.account.of<Land>();
    const bool collects = reply.mTaxType == TAX_MINE;
    dig_until_now(servers.account);
    std::map<int32_t, int32_t> by_type;
    for (auto& [id, mine] : land.mines) {
        const auto whole = static_cast<int32_t>(mine.dug);
        if (whole > 0) by_type[get_cfg_mine_data(get_territory_data(id)->mTerrConfigId)->mMineType] += whole;
        if (collects) mine.dug -= whole, tell_site(servers, id);
    }
    JxStructMineTax brought;
    for (const auto& [type, count] : by_type) {
        (type == MINE_TYPE_GOLD ? brought.mGoldItemList : brought.mRuneItemList)
            .push_back({mine_goods_of(type), count});
        if (collects) change_item(servers, mine_goods_of(type), count, GETWAY_TERR_MINE);
    }
    reply.mTime = seconds_since(land.mines_taxed_at);
    reply.mTaxList = brought;
    if (collects || by_type.empty()) land.mines_taxed_at = now_seconds();
}

JxGetTaxTimeMsgAck tax_clocks(Account& account) {
    const Land& land = account.of<Land>();
    return {account.role_id, land.cities.empty() ? 0 : seconds_since(land.cities_taxed_at),
            land.mines.empty() ? 0 : seconds_since(land.mines_taxed_at)};
}

}  // namespace

void leave_office(StandIn& servers, int64_t hero) {
    for (auto& [id, city] : servers.account.of<Land>().cities) {
        if (city.mOwnerHeroID == hero) city.mOwnerHeroID = 0, tell_site(servers, id);
    }
}

void answer_cities(StandIn& servers) {
    Account& account = servers.account;
    servers.on([&](const JxCityOpMsg& ask) {
        return JxCityOpMsgAck{ask.mTerritoryId, ask.mCityOptType, change_city(servers, ask), ask.mOptParaList};
    });
    servers.on([&](const JxGetTaxTimeMsg&) { return tax_clocks(account); });
    servers.on([&](const JxGetTaxOneKeyMsg& ask) {
        JxGetTaxOneKeyMsgAck reply{account.role_id, ask.mTaxType};
        if (ask.mTaxType == TAX_CITY || ask.mTaxType == TAX_CITY_CHECK) tax_cities(servers, reply);
        if (ask.mTaxType == TAX_MINE || ask.mTaxType == TAX_MINE_CHECK) tax_mines(servers, reply);
        if (ask.mTaxType != TAX_CITY && ask.mTaxType != TAX_MINE) return reply;
        ++account.of<Peerage>().taxes_collected;
        did(servers, Deed::TaxCollected);
        return reply;
    });
    on_command(servers, GM_TERRTAX, [&](const CommandArguments& with) {
        Land& land = account.of<Land>();
        (with[0] == TAX_CITY ? land.cities_taxed_at : land.mines_taxed_at) -= with[1];
        for (auto& [id, mine] : land.mines) mine.dug_until -= with[0] == TAX_MINE ? with[1] : 0;
        servers.push(tax_clocks(account));
    });
}
