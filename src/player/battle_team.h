#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "protocol/formation.h"
#include "tables/battle_config.h"
#include "tables/castle.h"

struct CopyBatCsv;
struct JXUnitDT;
struct QvBagHERO;

/// A unit's place in a formation. Level and grade are copies for those who can't see the unit itself.
struct QvTeamMbr {
    int32_t mSlot = 0;  // from 1
    int64_t mDbID = 0;
    int32_t mCfgID = 0;
    int32_t mLevel = 0, mColor = 0;
    std::optional<double> mPosX, mPosY;  // where the player may place units freely

    bool is_empty() const { return mSlot < 1 || mDbID < 1; }
    void init_from_bag(int32_t slot, const QvBagHERO& unit);  // the position stays
    void ref_team_mbr(const QvBagHERO* unit);                 // level and grade anew

    // As text. Fields that are too few, or no numbers, change nothing and answer false.
    bool init_from_strs(const std::vector<std::string_view>& fields);
    bool init_from_temp(const std::vector<std::string_view>& fields);  // slot and unit only
    std::string trans_to_str() const;
};

/// A hero's usual position on the field, in one of the groups that the player has prepared.
struct QvHeroBat {
    int64_t mDbID = 0;
    int32_t mSlot = 0, mGroup = 0;

    const QvBagHERO* get_hero_db() const;  // none where the player no longer has him
    const JXUnitDT* get_hero_cfg() const;
};

using TeamGroup = std::map<int32_t, QvTeamMbr>;  // by slot

/// A group as it travels: "slot,db id,unit,level,grade[,x,y]|" for each member. Reading stops at the first entry that
/// is too short, and skips one that isn't numbers. With `own_only` members whose unit the player no longer has are left
/// out.
std::string team_members_tostr(const TeamGroup& group, bool own_only);
TeamGroup team_member_parser(std::string_view text);

TeamMemberType to_team_type(int32_t unit_kind);

/// While lists of the player's units are on their way, a member whom the store lacks may still come: until they are all
/// there, nobody counts as lost, and the server hears of no new powers.
void set_units_awaited(bool awaited);
bool are_units_awaited();
bool is_unit_lost(int64_t unit);

inline constexpr TeamMemberType kTeamGroups[] = {TEAM_TYPE_HERO, TEAM_TYPE_EXFORCE, TEAM_TYPE_RUNE, TEAM_TYPE_BUILD,
                                                 TEAM_TYPE_LEAD};

/// Who fights where in one kind of battle, to attack or to defend.
///
/// Edits mark their group; the marked groups go to the server when the formation is sent, which for most battles is
/// when they start.
class QvBatTeam {
public:
    int32_t mKindID = BAT_KND_MAIN;
    int32_t mTeamID = 0;
    int32_t mType = TEAM_FOR_ATACK;
    std::string mName;

    TeamGroup mHero, mArmY, mRunes, mBuild, mLead;

    /// False where the record names no kind of battle.
    bool init_team_from_net(const QvTeamDT& record);
    /// The opponent that was saved on this phone for practice fights.
    void load_local_team();
    /// Becomes a copy of another one, with its marks and its lock. Power and points are still its own to report.
    void init_from_team(const QvBatTeam& other, std::optional<int32_t> purpose = {});

    int32_t get_team_id() const { return mTeamID; }
    void set_team_id(int32_t id) { mTeamID = id; }
    int32_t get_team_for() const { return mType; }
    void close_safe_test() { mbSafe = false; }  // its units are somebody else's

    TeamGroup* get_team_members(TeamMemberType type);  // none for what is no group
    const TeamGroup* get_team_members(TeamMemberType type) const;

    // Edits

    bool is_count_limit() const { return mKindID != BAT_KND_TOWERD; }
    int32_t get_limit_count(TeamMemberType type) const;
    int32_t get_member_slot(TeamMemberType type, int32_t wanted) const;          // where a new member would go
    int32_t add_team_member(TeamMemberType type, int32_t wanted, int64_t unit);  // the slot, 0 without such a unit
    /// The slot, else -1. Unit 0 empties it.
    int32_t update_team_member(TeamMemberType type, int32_t slot, int64_t unit);
    void swap_members(TeamMemberType type, int32_t one, int32_t other);  // by slot; one of them may be empty
    bool remove_from_team(TeamMemberType type, int64_t unit);
    bool remove_from_mbr(TeamMemberType type, int32_t slot);
    bool push_team_member(TeamMemberType type, const QvTeamMbr& member);  // as he is, and without a mark
    void clear_team_mbrs();

    // Questions

    bool is_member_full(TeamMemberType type) const;
    bool is_members_empty(TeamMemberType type) const;
    bool has_team_member(TeamMemberType type, int64_t unit) const;
    bool has_same_unit(TeamMemberType type, int32_t cfg_id) const;
    /// Adds the members' units to `ids`, but for those that are `seen` already.
    void get_member_ids(TeamMemberType type, std::vector<int64_t>& ids, std::set<int64_t>& seen) const;
    const QvBagHERO* get_team_hero(int32_t slot, TeamMemberType type) const;
    std::string team_member_tostr(TeamMemberType type) const;
    void update_mbr_props(TeamMemberType type);  // level and grade anew

    // What has changed since it was sent

    void set_team_dirty(TeamMemberType type);
    bool take_team_dirty(TeamMemberType type) { return mDirtys.erase(type) > 0; }  // whether it was; now it isn't
    void set_all_dirty(bool dirty = true);
    void clear_mbr_dirtys() { set_all_dirty(false); }
    bool is_edited() const { return edited_; }  // in a way of which the server doesn't know yet

    // The server, see team_sync.cpp

    /// A working copy is locked: the server hears of its edits only when its battle begins.
    void lock_send_to(bool lock) { mSendLock = lock; }
    bool is_send_lock() const { return mSendLock; }
    bool send_team_to_server();
    void update_team_on_battle();  // all units once more, whatever has changed
    bool is_delay_send_team() const { return mKindID != BAT_KND_MAIN; }
    bool can_report_team_power() const;
    void send_team_power();
    void send_team_score();
    void send_to_report();  // the team that fights, for those who balance the game

    double cal_my_team_power() const;
    double cal_team_real_power() const;  // with castle and archers
    double cal_team_bat_power(const std::function<const QvBagHERO*(int64_t)>& find_unit) const;  // of somebody else's

    // Who may not stay, see team_cleanup.cpp

    bool remove_lost_members(TeamMemberType type);
    void clear_limit_members(const CopyBatCsv* copy);
    void clone_remove_limit(const QvBatTeam& from, const CopyBatCsv* copy);
    bool check_hero_in_mbs(int64_t hero) const { return hero > 0 && has_team_member(TEAM_TYPE_HERO, hero); }
    /// A hero that shares its soul with another one of the team.
    bool clear_limit_soul(TeamMemberType type = TEAM_TYPE_HERO);
    /// All of that, then sends what it has changed.
    void clear_lost_members(const CopyBatCsv* copy = nullptr);

private:
    JxCSTeamMdy head() const;

    std::set<TeamMemberType> mDirtys{std::begin(kTeamGroups), std::end(kTeamGroups)};
    bool edited_ = false;
    bool mSendLock = false;
    bool mbSafe = true;  // texts leave out units that the player no longer has
    double mPowerT = 0;  // as the server knows them
    int32_t mPointT = 0;
};

using TeamEdit = std::function<void(QvBatTeam&)>;

/// A new formation with a number and a name of its own. It isn't in the store yet.
QvBatTeam create_new_team(int32_t purpose, int32_t kind);
QvBatTeam clone_team_from(const QvBatTeam& team);
QvBatTeam clone_new_team_from(int32_t kind, int32_t team_id, const QvBatTeam& team);

/// The arenas' defenders, after heroes have begun to share their souls.
void update_pvp_def_team();

/// Whether a unit may not fight in this copy.
bool is_cpy_unit_limit(int32_t cfg_id, int32_t grade, const CopyBatCsv* copy);
TeamGroup clear_unit_limit_from(TeamGroup group, const CopyBatCsv* copy);  // those who may
/// Whether one of `a` has lost his slot in `b`.
bool is_diffrent_between(const TeamGroup& a, const TeamGroup& b);
