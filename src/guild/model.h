#pragma once

#include <map>
#include <optional>

#include "base/owner.h"
#include "protocol/guild_life.h"
#include "tables/guild/hall.h"

/// A guild with what the client learns of it by and by. Names and faces of its members are in `player_cards()`.
struct GuildRecord : Guild {
    std::vector<GuildMember> uPlayers;  // by position, then who is online, then who has been away the longest
    int32_t uBuildVal = 0;              // towards the next level
    int32_t rankId = 0;                 // its place among all guilds, in `getUnionRankList`
};

/// Who has done the most damage in the demon hunt: guilds, or the members of one.
struct DamageRank {
    struct Entry {
        int32_t place = 0;  // the server's, also where unknown ones before it are left out
        int64_t id = 0, hurtVal = 0;
    };
    std::vector<Entry> list;
    std::optional<Entry> own;  // also beyond the list
};
inline constexpr size_t RANK_NUM_LIMIT = 50;

/// What the server has said of the guilds and of the player's part in his own. It sends nothing and raises nothing,
/// and what is aimed at a record that isn't there changes nothing.
class UnionModel {
public:
    /// For each visit. Dungeons and damage ranks stay, so that their dots do.
    void resetData();

    // The player's guild
    const std::optional<GuildRecord>& getUnionData() const { return unionData; }
    bool is_own(int64_t guild) const { return unionData && unionData->uId == guild; }
    void setUnionData(const Guild& guild);
    void setUnionName(const std::string& name);
    void setUnionDecl(const std::string& declaration);
    void set_join_rule(const GuildJoin& rule);
    void set_banner(const GuildEmblem& banner);
    void set_construction(int32_t level, int32_t value);
    int32_t getUnionContri() const { return unionData ? unionData->uContri : 0; }
    int32_t getUnionBuildVal() const { return unionData ? unionData->uBuildVal : 0; }

    // The player in it
    void take_details(const JexMsgMeSubInfoGet& details);
    int32_t getUPos() const { return uPos; }  // 0: not known
    const UnionCsvPosition* rights() const { return get_union_position(uPos); }
    bool getUDAState() const { return uDAState; }  // the daily reward waits
    void setUDAState(bool waits) { uDAState = waits; }
    const std::vector<GuildTask>& getUTask() const { return uTask; }
    int32_t getTaskCnt() const;
    void take_donation(const GuildContributed& donation);

    // All guilds
    void initReUnionList(const std::vector<Guild>& guilds);
    const std::optional<std::vector<GuildRecord>>& getReUnionList() const { return reUnions; }
    const GuildRecord* getReUnionById(int64_t guild) const;
    std::vector<GuildRecord> getFindResult(std::string_view text) const;  // in the server's order; "" finds all
    std::vector<GuildRecord> getUnionRankList() const;
    struct QuickApply {
        std::vector<int64_t> ids;  // all with the most open rule on offer
        bool isNeedSort = false;
    };
    QuickApply getAkeyApplyId() const;

    // Members and applications
    const std::vector<GuildMember>& members() const;
    const GuildMember* find_member(int64_t player) const;
    void set_members(int64_t guild, std::vector<GuildMember> members);  // of the own guild, else of a listed one
    void sort_members(int64_t guild);                                   // their cards have come
    void updatePosInfo(const GuildAppointment& change);
    void removeUPlayer(const std::vector<int64_t>& players);
    const std::vector<GuildMember>& getApplyPlayerList() const { return uAPlayers; }
    void initApplyPlayer(std::vector<GuildMember> applications) { uAPlayers = std::move(applications); }
    void addApplyPlayer(int64_t player);
    void removeApplyPlayer(const std::vector<GuildVerdict>& verdicts);

    // Dungeons
    const GuildDungeon* getUDune(int32_t kind) const;
    bool getSDEnable() const { return uSDEnable; }  // the elite lair is open
    struct Tries {
        int32_t left = 0, allowed = 0;
    };
    std::optional<Tries> get_tries(int32_t kind) const;
    bool getRedStByCopyId(int32_t kind) const;
    int64_t getMWUHurt() const { return hurtVal; }  // what the guild has done in the demon hunt
    bool has_mow_prize() const;
    void set_tries_used(int32_t kind, int32_t used);
    void set_tiers_claimed(int32_t bits);
    void setUHurtRank(std::vector<GuildDamage> ranked) { uHurtRList = std::move(ranked); }
    void setPHurtRList(std::vector<MemberDamage> ranked) { pHurtRList = std::move(ranked); }
    DamageRank getUHurtRank() const;   // of the guilds that are listed by now
    DamageRank getPHurtRList() const;  // of the members that are

    // The log
    struct LogDay {
        int64_t key = 0;  // the device's midnight
        std::vector<GuildLogEntry> logs;
    };
    void initUnionLogs(const std::vector<GuildLogEntry>& logs);
    const std::vector<LogDay>& getUnionLogList() const { return logList; }  // the newest first

private:
    GuildRecord* find_guild(int64_t guild);
    void recount_members();

    std::optional<GuildRecord> unionData;
    std::optional<std::vector<GuildRecord>> reUnions;
    int32_t uPos = 0;
    bool uDAState = false, uSDEnable = false;
    std::vector<GuildTask> uTask;
    std::vector<GuildMember> uAPlayers;
    std::map<int32_t, GuildDungeon> uDune;
    int64_t hurtVal = 0;
    std::vector<GuildDamage> uHurtRList;  // in the server's order
    std::vector<MemberDamage> pHurtRList;
    std::vector<LogDay> logList;
};

inline UnionModel& union_model() { return session().get<UnionModel>(); }

std::vector<int64_t> ids_of(const std::vector<GuildMember>& members);
std::string getUnionPRName(const GuildRecord& guild);  // "" without a president, or without his card
