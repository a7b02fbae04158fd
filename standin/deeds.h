#pragma once

#include <cstdint>
#include <functional>

class StandIn;

/// What a player can have done. Whoever answers the request says so; tasks, the journey and events count it. Tables
/// name deeds by their numbers, so these stay. The comments say what `what` is, where it is anything.
enum class Deed : int32_t {
    Login = 1,        // every time that he passes the gate
    LevelGained = 2,  // the player's new level
    ItemSpent = 3,    // the item; `take_price` says it
    ItemGained = 4,   // the item; `change_item` says it
    ItemUsed = 5,     // the item
    Renamed = 6,
    FormationSaved = 7,  // the kind of battle

    BattleFought = 10,  // the kind of battle; said for every kind at its end
    BattleWon = 11,     // the same
    StageFought = 12,
    StageWon = 13,  // the stage
    IdleTaken = 14,
    FastIdle = 15,

    HeroGained = 20,    // the unit; `add_hero` says it
    HeroLevelled = 21,  // the new level; once for each level
    HeroPromoted = 22,  // the new grade
    HeroAwakened = 23,
    HeroReset = 24,
    HeroDecomposed = 25,
    EquipWorn = 26,
    EquipStrengthened = 27,
    ArtifactComposed = 28,
    ArtifactRaised = 29,
    RelicComposed = 30,
    GemRaised = 31,
    TrinketComposed = 32,
    BondRaised = 33,  // the new level

    Draw = 40,  // the pool; once for each draw, of any pool
    FriendDraw = 41,
    RaceDraw = 42,
    WishDraw = 43,
    HeroExchanged = 44,

    CastleRaised = 50,  // the new level, as for the next four
    ArcherRaised = 51,
    ArmyRaised = 52,
    LeaderRaised = 53,
    BuildingRaised = 54,
    BuildingBuilt = 55,
    TalentRaised = 56,
    RuneForged = 57,
    RuneAppraised = 58,
    RuneRaised = 59,

    CrystalRaised = 60,
    StarLit = 61,
    StatueRaised = 62,
    MagicRaised = 63,

    ArenaFought = 70,
    ArenaWon = 71,
    ScoreArenaFought = 72,
    ScoreArenaWon = 73,
    BetPlaced = 74,
    LikeGiven = 75,

    TowerFought = 80,
    TowerFloorWon = 81,  // the floor
    TrialDone = 82,      // fought or swept, as the next two
    ChallengeDone = 83,
    DragonFought = 84,
    TowerDefenceWon = 85,  // the level
    RelicRunBegun = 86,
    RelicRoomPassed = 87,
    RelicRunFinished = 88,
    ConveyorFought = 89,

    SiteTaken = 90,
    MineCollected = 91,
    MineRaised = 92,
    TaxCollected = 93,
    BountySent = 94,
    BountyDone = 95,
    TitleRaised = 96,  // the new title
    SiteEventDone = 97,
    MiniGamePlayed = 98,  // the game

    FriendMade = 100,
    FriendPointsGiven = 101,
    FriendPointsTaken = 102,
    ChatSent = 103,
    MailTaken = 104,
    GuildJoined = 105,
    GuildFought = 106,
    GuildDonated = 107,
    GuildChestTaken = 108,

    GoodsBought = 110,    // the shop
    ShopRefreshed = 111,  // the shop
    CashCowShaken = 112,
    Paid = 113,  // the product; the till says it
    GiftTaken = 114,
    SignedIn = 115,
    TaskClaimed = 116,  // the kind of task
    TaskPoints = 117,   // the kind of task; once for each point
    EventDraw = 118,    // the event's system
};

struct Done {
    Deed deed;
    int64_t times = 1;
    int64_t what = 0;
};

/// Says it after the account has changed, so that listeners see the new state. What they push goes out before the
/// reply.
void did(StandIn& servers, Deed deed, int64_t times = 1, int64_t what = 0);

void on_deed(StandIn& servers, std::function<void(const Done&)> listener);
