#pragma once

#include <map>
#include <optional>
#include <set>
#include <span>
#include <vector>

#include "tables/tower_defence/units.h"

class QvBatTeam;
class QvTeamTd;
struct JXUnitDT;
struct QvBagHERO;

inline constexpr int32_t get_td_max_mbrs() { return 8; }

/// One of the player's units in his tower-defence team.
class TdTeamMbr {
public:
    TdTeamMbr() = default;
    explicit TdTeamMbr(const QvBagHERO& unit);

    int32_t get_cfg_id() const { return mCfgID; }
    int64_t get_mbr_id() const { return mDbID; }
    bool is_empty() const { return mDbID < 1; }
    const JXUnitDT* get_unit_cfg() const;
    const QvBagHERO* get_bag_hero() const;  // none once it has left the bag

    // During a battle
    int32_t get_max_useN() const;  // a building stands on many points, anybody else on one
    bool is_used_up() const { return mUseN >= get_max_useN(); }
    void add_ref_count() { ++mUseN; }
    void release_ref_count() { mUseN -= mUseN > 0; }
    void reset_ref_count() { mUseN = 0; }
    int32_t get_max_level() const;  // that its grade allows
    int32_t get_upcost_id() const;
    const TdUpCsv* get_mbr_upconst(int32_t level) const { return get_td_up_prop(get_upcost_id(), level); }
    bool can_be_placed(int32_t gold) const;

private:
    int32_t mCfgID = 0;
    int64_t mDbID = 0;
    int32_t mUseN = 0;
};

/// The player's units that a level lets him choose from.
class QvTdPolCrd {
public:
    explicit QvTdPolCrd(const TdPoolCsv* row) : row_(row ? *row : TdPoolCsv{}) {}

    int32_t get_first_kind() const;
    bool has_unit_kind(int32_t kind) const;
    bool has_unit_obj(int64_t unit) const;
    std::vector<const QvBagHERO*> get_unit_cards(int32_t kind) const;

private:
    TdPoolCsv row_;
};

/// Who goes into a level: a leader, an army, and heroes and buildings on the other places; eight in all.
class QvTeamTd {
public:
    using Members = std::vector<TdTeamMbr>;

    int32_t mType = 0;  // the difficulty that it was put together for

    int32_t get_team_id() const { return mTeamID; }
    void copy_td_team_from(const QvTeamTd& other);  // without its use counts
    void clear_ref_count();

    /// Heroes and buildings also get the places of a leader and an army that aren't allowed.
    void add_used_kind(int32_t kind) { mKndUse.insert(kind); }

    static int32_t get_max_count(int32_t kind);
    int32_t get_mbr_counts() const;
    bool is_full_team() const { return get_mbr_counts() >= get_td_max_mbrs(); }
    bool is_team_full(int32_t kind) const;
    std::optional<int32_t> get_empty_kind(const QvTdPolCrd& cards) const;  // that he could fill from these

    std::span<const TdTeamMbr> get_kind_mbrs(int32_t kind) const;
    std::vector<TdTeamMbr*> guards();  // who can stand on a point: heroes, then buildings
    bool has_mbr_of(int64_t unit) const;
    bool has_same_unit(int32_t cfg_id) const;
    int32_t get_army_cfgid() const;
    const QvBagHERO* get_army_data() const;

    bool add_bag_team_mbr(const QvBagHERO* unit);
    void add_bag_mbr(int64_t unit);
    bool remove_mbr_of(int64_t unit);
    /// Keeps those whom a pool offers. True where any pool has turned somebody down.
    bool remove_limit_mbrs(std::span<const QvTdPolCrd> pools);

    /// Becomes the stored formation, here and on the server. False, and nothing changes, where that can't hold it.
    bool send_td_team() const;
    void save_to_local() const;
    /// From the stored formation; only without one from the device.
    void read_from_local(const QvBatTeam* stored);

private:
    template <class Test>
    bool any_member(Test test) const;

    int32_t mTeamID = 0;
    std::map<int32_t, Members> mTdMbrs;  // by kind of unit; none is empty
    std::set<int32_t> mKndUse;
};
