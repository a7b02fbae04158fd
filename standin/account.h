#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "protocol/artifact.h"
#include "protocol/formation.h"
#include "protocol/hero.h"
#include "protocol/training.h"

/// The one player of the stand-in servers. What a feature needs to remember between two requests stands here, plain,
/// so that tests can set it and look at it.
struct Account {
    int64_t user_id = 1001;
    int32_t server_id = 1;
    int64_t role_id = 1'000'001;  // the first role of the first server
    std::string nick = "小城主";
    int32_t level = 60;
    int32_t role_made = 1'740'000'000;
    int login_result = 1;  // what both servers answer to a login; other numbers refuse it

    std::map<int32_t, int64_t> items;  // by id: how many
    std::vector<HeroBagRecord> heroes;
    std::vector<NetArtifact> artifacts;
    std::vector<NetRelic> relics;
    std::vector<QvTeamDT> formations;
    std::map<TrainingType, std::vector<TrainingEntity>> trained;  // leaders, armies, archers
    int32_t castle_level = 40;
    std::map<int32_t, int32_t> buildings;  // by unit: level
    std::map<int32_t, int32_t> settings;
};

/// Gives a player who has nothing enough of everything that the tables know. Happens by itself at the game's gate.
void give_everything(Account& account);
