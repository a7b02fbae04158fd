#pragma once

#include <map>
#include <set>
#include <vector>

#include "base/cells.h"
#include "protocol/mine.h"
#include "protocol/territory.h"
#include "protocol/territory_city.h"

class StandIn;
struct Account;
struct JXTerritoryCsv;

/// The player's territory. A city or a mine that has a record here is his.
struct Land {
    struct Mine {
        double dug = 0;  // and not collected
        int64_t dug_until = 0;
    };

    std::map<int32_t, TerritoryCityObj> cities;
    std::map<int32_t, Mine> mines;
    std::map<int32_t, TerritorySpringObj> springs;
    std::map<int32_t, TerritoryMarketObj> markets;
    std::map<int32_t, TerritoryInnObj> inns;
    std::map<int32_t, TerritoryEventObj> events;
    int64_t cities_taxed_at = 0, mines_taxed_at = 0;
};

/// The mine below the town, and everybody who digs for the player.
struct TownMine {
    int32_t level = 1;
    double coins = 0;
    int64_t dug_until = 0;
    std::vector<Miner> miners;
};

struct Peerage {
    int32_t title = 1, title_of_today = 1;
    bool daily_taken = false;
    std::set<int32_t> tasks_done;
    int32_t taxes_collected = 0, bounties_done = 0;
};

struct BountyBoard {
    struct Bounty {
        JxStructRewardTask task;
        std::vector<int64_t> party;
    };
    std::vector<Bounty> bounties;
    int32_t refreshes_today = 0;
};

/// His city has no governor any more.
void leave_office(StandIn& servers, int64_t hero);

// For the files of this folder

/// The details of a site, in the reply of its kind.
void tell_site(StandIn& servers, int32_t territory);
/// What the player's title and his springs add to a benefit.
double privilege_of(const Account& account, int32_t group);
std::vector<CfgCountPair> listed_items(const std::vector<ItemCount>& items);

TerritoryMineObj mine_details(Account& account, const JXTerritoryCsv& site);
void dig_until_now(Account& account);  // all mines catch up with the clock
int32_t mine_goods_of(int32_t type);
void offer_new_sites(Account& account);
/// Whoever looks in after a long time finds two new guests.
void look_into_inn(Account& account, TerritoryInnObj& inn);

void answer_cities(StandIn& servers);
void answer_bounties(StandIn& servers);
void answer_mines(StandIn& servers);
void answer_peerage(StandIn& servers);
void answer_small_sites(StandIn& servers);
