#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "player/things.h"
#include "protocol/hero_change.h"
#include "tables/property.h"
#include "tables/skill.h"

class BonusSource;
struct BagObject;
struct BattleGear;
struct HeroGrade;
struct JXUnitDT;

inline constexpr int32_t EPOS_COMNUM = 4;  // ordinary slots, which are never locked
inline constexpr int32_t EPOS_ALLNUM = 7;
inline constexpr int32_t LINK_RACE = URACE_NONE;  // its heroes can share the soul of another one

/// What a unit wears in one slot.
struct UnitEquipSlot {
    int32_t mCfgID = 0;  // 0: empty
    int64_t mDbID = 0;   // of an artifact or gem: those are each one of a kind
    int32_t mArtiLv = 0;
    std::vector<UserHeroRelic> mRelics;
    int32_t mDmDLv = 0, mGrade = 0;
    bool state = false;  // unlocked: by the unit's grade, or because the server has filled it
};

/// Where the level that a hero fights with comes from.
enum UseLevelOrigin : int32_t {
    O_HERO = 1,  // its own
    O_MAX = 2,   // its own, held back by its highest grade
    O_VAL = 3,   // lent by the temple
    O_LINK = 4,  // shared by its soul's partner
};

/// A building's talents or the parts of the source of magic: levels by id.
using LevelList = std::map<int32_t, int32_t>;
LevelList read_level_list(std::string_view text);  // "id-level|id-level", up to the first empty piece

/// What a message tells of a hero; what it doesn't tell stays as it is.
struct HeroPatch {
    std::optional<int32_t> mHeroLv, mWakeLv, mColor, mGotTime, mTerrtask, mTerrAppoint, mIsLock, mPowerRank;
    std::optional<int64_t> mSoulConnID;
    std::optional<int32_t> mSoulConnKey;
    const std::vector<HeroEquip>* mEquip = nullptr;
};
HeroPatch patch_from(const HeroBagRecord& record);

/// The hint of this hero of the player's has been set: the dot on its skill button goes out, whatever its rule says.
inline constexpr EventKey<int64_t> STAR_TIP_SET{"STAR_TIP_SET"};

/// Any unit outside a battle: a hero, but also the castle, its archers, a leader, an army or a building. Most are the
/// player's own and live in the player's bag; others are opponents, or copies that a screen makes to show what a hero
/// could become.
struct QvBagHERO {
    bool mbSelf = true;
    int64_t mDbID = 0;   // 0 for one built from tables; buildings and whoever trains have their unit's id
    int32_t mCfgID = 0;  // unit

    int32_t mHeroLv = 1;     // its own level
    int32_t mHeroUseLv = 1;  // the one that it shows and fights with
    UseLevelOrigin mUseLvOrigin = O_HERO;
    int32_t mValLv = 0;  // the temple's
    bool mIsValHero = false;
    int32_t mLvWake = 0;
    int32_t mColor = 0;     // grade
    int32_t mLeaderLv = 1;  // how many a leader commands
    int32_t mBuildLevel = 0;
    LevelList mTechInfoList;
    int32_t mLvAdd = 0;  // levels that a battle adds

    double mPower = 0;  // an opponent's as the server says, the player's own as everybody was last told
    std::map<int32_t, double> mAtrBase, mAtrMY;  // attributes: as grown, and as they are now
    std::array<UnitEquipSlot, EPOS_ALLNUM> mEquip;

    int32_t mGotTime = 0;
    int32_t mTerrtask = 0, mTerrAppoint = 0;  // 1 while busy in the territory
    int32_t mBatTag = 0;                      // 1 while in the team that attacks on the main stage
    int32_t mLockSt = 0, mRank = 0;
    int64_t mSoulConnID = 0;
    int32_t mSoulConnKey = 0;

    QvBagHERO() = default;
    QvBagHERO(int64_t db_id, int32_t cfg_id, bool self = true) : mbSelf(self), mDbID(db_id), mCfgID(cfg_id) {}

    // Who it is

    int64_t get_db_id() const { return mDbID >= 1 ? mDbID : mCfgID; }
    int32_t get_cfg_id() const { return mCfgID; }
    const JXUnitDT* get_hero_cfg() const;
    int32_t get_unit_kind() const;
    int32_t get_unit_race() const;
    bool is_unit_kind(int32_t kind) const { return get_hero_cfg() && get_unit_kind() == kind; }
    std::string get_hero_name() const;
    HeroDT shown() const;  // as a cell shows it

    int32_t get_hero_color() const { return mColor; }
    const HeroGrade* get_hero_grade_cfg() const;
    int32_t get_my_qualy() const;
    bool canShowMax() const;  // it stands at the last level that its kind can reach

    bool getCanGradeUp() const;  // the player has all that its next grade takes
    /// Lights its hint; whoever has shown the player what he can do puts it out until the next login.
    std::optional<bool> starTipSt;
    void setStarTip(bool lit);
    bool getStarTip() const { return starTipSt ? *starTipSt : getCanGradeUp(); }

    void set_hero_batTag(int32_t tag) { mBatTag = tag; }
    int32_t get_hero_batTag() const { return mBatTag; }
    bool IsHeroUnlock() const { return mLockSt == 0; }
    int32_t get_sort_order() const { return mTerrAppoint > 0 ? 1 : mTerrtask > 0 ? 2 : 0; }

    // Levels

    int32_t get_hero_level() const { return mBuildLevel > 0 ? mBuildLevel : mHeroLv; }
    int32_t get_base_level() const;  // unlocks skills and grows power
    int32_t get_hero_UseLv() const { return mHeroUseLv; }
    int32_t get_pvp_level() const { return mHeroUseLv + std::max(mLvAdd, 0); }
    int32_t get_leader_cmdlv() const { return std::max(mLeaderLv, 1); }
    int32_t get_wake_lv() const { return mLvWake; }
    void set_hero_UseLv(int32_t level);
    void update_hero_use_lv();           // works it out anew, and with it the power of the player's own units
    void set_vaha_levle(int32_t level);  // in a cell of the temple; 0: out of it

    // What messages tell of it

    void init_from_net(const HeroPatch& patch);
    void init_from_msg_446(const UserHeroRecord& record);
    /// Of somebody else's leader, army or building; nothing is worked out anew.
    void init_other_from_net(std::optional<int32_t> level, std::optional<int32_t> command_level = {});
    void update_build_tech(LevelList talents) { mTechInfoList = std::move(talents); }
    void update_build_base(int32_t level, std::string_view talents);
    void update_build_lv(int32_t level) { mHeroLv = mBuildLevel = level; }
    void update_tech_lv(int32_t talent, int32_t level);

    // What it wears: slots are numbered from 1 (EP_*)

    bool get_equip_state(int32_t slot) const;  // unlocked at its grade
    /// None for a slot that doesn't exist. Of the player's own artifacts and gems it knows level and relics.
    std::optional<UnitEquipSlot> get_hero_equip(int32_t slot) const;
    const BagObject* get_my_equip_obj(int32_t slot) const;  // the thing itself, in the player's bag
    /// Puts something into a slot, or empties it with item 0. Artifacts, trinkets and gems know their slot.
    void set_hero_equip(EquipType type, int32_t slot, int32_t item, int64_t db_id = 0);
    bool is_equip(int32_t item) const;
    bool isCanEquipAtPos(int32_t slot) const;  // empty, unlocked, and the bag has something for it

    // Skills

    std::vector<QvPanelSkl> GetPvESkillData() const;  // four at most
    std::vector<QvPanelSkl> GetPvPSkillData() const;
    std::vector<QvPanelSkl> get_panel_show_skills() const;  // three, then the first against players
    std::vector<int32_t> make_show_sfx() const;             // sounds when it shows itself

    // Attributes: worked out on demand, see hero_props.cpp

    double get_sys_atr(int32_t property) const;
    double get_cur_atr(int32_t property) const;
    void set_cur_atr(int32_t property, double value) { mAtrMY[property] = value; }

    /// Works all attributes out anew, whatever its kind. `active` false leaves out what the account adds; `source` is
    /// whose temple counts, the player's own by default.
    void rebuild_props(bool active = true, const BonusSource* source = nullptr);
    /// What a hero of the team adds to the castle's life and armour.
    struct CastleAddition {
        double hp = 0, armor = 0;
    };
    CastleAddition attrAddToCastle() const;

    // Combat power, see hero_power.cpp

    double growth_power() const;    // of its level and grade alone; heroes only
    double get_unit_power() const;  // worked out when something has changed; an opponent's is what the server says
    void update_hero_power();       // tells everybody when it is another one

    // Battles

    void attach_equips_to_cpp(BattleGear& gear) const;
    void attach_temple_to_cpp(BattleGear& gear, const BonusSource& source) const;

private:
    void set_rebuilt(int32_t property, double value) { mAtrBase[property] = mAtrMY[property] = value; }
    void rebuild_hero_props(bool active, const BonusSource* source);
    void apply_equip_main_attr();
    void settle_power();
    double power_by_itself() const;

    /// All that its power depends on. To compare it is far cheaper than to work the power out, and thousands of heroes
    /// are asked for theirs when a single one has changed.
    struct PowerBasis {
        int32_t level = -1, color = 0, wake = 0, unit = 0;
        std::array<int32_t, EPOS_ALLNUM> worn{};
        int64_t artifact = 0, gem = 0;
        uint32_t artifacts = 0, gems = 0;  // how often the player's have changed
        bool operator==(const PowerBasis&) const = default;
    };
    PowerBasis power_basis() const;
    mutable PowerBasis known_for_;
    mutable double known_power_ = 0;
};

/// Skills at a unit's level: which level they have, and whether they are unlocked.
void ref_hero_skill_state(int32_t level, std::vector<QvPanelSkl>& skills);

// Orders for lists of units
bool sort_bag_heroL(const QvBagHERO& a, const QvBagHERO& b);  // free ones first
bool comp_unit_all(const QvBagHERO& a, const QvBagHERO& b);   // strongest first
bool comp_unit_race(const QvBagHERO& a, const QvBagHERO& b);
