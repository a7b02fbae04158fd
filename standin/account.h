#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/owner.h"
#include "protocol/artifact.h"
#include "protocol/formation.h"
#include "protocol/gem.h"
#include "protocol/hero.h"
#include "protocol/rune.h"
#include "protocol/statue.h"
#include "protocol/temple.h"
#include "protocol/training.h"

/// The one player of the stand-in servers. What several features read stands here, plain, so that tests can set it and
/// look at it. What only one of them needs is a struct of its own: `account.of<Tavern>()`.
struct Account {
    /// Made on first use; it stays at its place for as long as the account lives.
    template <class T>
    T& of() {
        return features.get<T>();
    }
    template <class T>
    const T& of() const {
        return features.get<T>();
    }

    /// A player who comes for the first time, instead of the veteran. Before the account is opened.
    void make_newcomer();
    bool newcomer = false;

    int64_t user_id = 1001;
    int32_t server_id = 11;
    int64_t role_id = 11'000'001;  // the first role of the first server
    std::string nick = "小城主";
    int32_t level = 60;
    int32_t server_opened = 1'739'923'200;  // a midnight
    int32_t role_made = 1'740'000'000;
    int login_result = 1;  // what both servers answer to a login; other numbers refuse it

    std::map<int32_t, int64_t> items;  // by id: how many
    std::vector<HeroBagRecord> heroes;
    int32_t hero_room = 300;
    int64_t next_id = 1'000'000;  // of whatever is made from now on
    std::vector<NetArtifact> artifacts;
    std::vector<NetRelic> relics;
    std::vector<NetGem> gems;
    std::map<int32_t, std::vector<JexRuneStruct>> runes;  // by their kind
    std::map<int32_t, JexSlotGetMsgAck> rune_slots;
    std::vector<QvTeamDT> formations;
    std::map<TrainingType, std::vector<TrainingEntity>> trained;  // leaders, armies, archers
    int32_t castle_level = 40;
    std::map<int32_t, int32_t> buildings;                   // by unit: level
    std::map<int32_t, std::map<int32_t, int32_t>> talents;  // of buildings: level
    int32_t talent_points = 100;                            // to spend on them
    std::map<int32_t, int32_t> settings;

    int32_t temple_level = 0;  // 0: the weakest priest's counts
    std::map<int32_t, CellStruct> temple_cells;
    JexGetStarTempleMsgAck stars;
    std::map<int32_t, int32_t> magic;  // by race: level
    std::map<int32_t, StatueRecord> statues;
    std::map<int32_t, int32_t> bonds;  // level

    int32_t main_stage = 95;  // with it all systems are open
    int32_t icon = 0, frame = 1;
    int64_t power = 0;  // of his main formation, as his client has reported it

    mutable Owner features;
};

/// Gives the veteran enough of everything that the tables know; a kind of thing of which he has some stays as it is.
void give_everything(Account& account);
/// The same for the newcomer: a purse, three heroes and the archers.
void give_first_things(Account& account);
