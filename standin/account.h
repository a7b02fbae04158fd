#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "protocol/artifact.h"
#include "protocol/chat.h"
#include "protocol/formation.h"
#include "protocol/gem.h"
#include "protocol/hero.h"
#include "protocol/mail.h"
#include "protocol/player_info.h"
#include "protocol/rune.h"
#include "protocol/shop.h"
#include "protocol/statue.h"
#include "protocol/temple.h"
#include "protocol/training.h"
#include "tables/system_ids.h"

/// The one player of the stand-in servers. What a feature needs to remember between two requests stands here, plain,
/// so that tests can set it and look at it.
struct Account {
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

    std::set<int32_t> news = {SID_PUB, SID_MINE, SID_MAIL, SID_TASK_ID, F_FULI_ID};  // systems where something waits

    int32_t main_stage = 95;  // with it all systems are open
    int32_t icon = 0, frame = 1;
    int64_t power = 1'250'000;
    int64_t battles = 0;         // also the number of the last one
    int32_t fast_idles = 0;      // taken today
    int64_t fast_idles_end = 0;  // of that day
    double idle_since = -1;      // by the device's clock; below 0: ask again
    int64_t online_since = -1;   // by the same clock

    /// Rewards that can be taken once, by what they are for.
    struct Taken {
        std::set<int32_t> tasks, main_tasks, milestones, points, journey, handbook, gift_steps;
        int32_t online_steps = 0;
    } taken;
    int32_t chapter = 1;  // of the journey

    std::map<int32_t, std::vector<QvShopGoods>> shops;
    std::map<int32_t, int32_t> shop_renewals;
    std::vector<SystemMail> mails;
    std::vector<FriendsInfoStruct> neighbours;  // whom the player meets: friends, opponents, who leads rankings
    std::vector<ChatLine> chat;                 // of the world, the oldest first
};

/// Gives a player who has nothing enough of everything that the tables know. Happens by itself at the game's gate.
void give_everything(Account& account);
