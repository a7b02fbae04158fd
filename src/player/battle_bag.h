#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/owner.h"
#include "player/bonus_source.h"
#include "player/gear_bags.h"
#include "player/item_bag.h"
#include "player/rune_bag.h"
#include "player/team_bag.h"
#include "player/temple_data.h"
#include "player/unit_bag.h"
#include "tables/player_facts.h"

struct GJMsgSCGet;
struct GJMsgSCPick;

struct HeadFrame {
    int64_t mDbID = 0;
    int32_t mCfgID = 0, mUseNum = 0, mGotTime = 0, mExpTime = 0;
};

/// Who the player is.
class PlayerProfile {
public:
    std::string mNick;
    int32_t mPlyLvl = 1;
    int32_t mIconUrl = 0;   // avatar; 0: none chosen yet
    int32_t mFrameUrl = 0;  // its frame
    std::map<int64_t, HeadFrame> mFrames;
    int64_t mUnionId = 0;  // guild
    int32_t mTitleId = 0;  // peerage in the territory
    int32_t mRegist = 0;
    int64_t mRoleTM = 0;  // when the role was made, in seconds since 1970
    bool mbNewRole = false;
    int32_t mNameSetNum = 0;
    int32_t mAchievePoint = 0;  // talent points left

    void set_all_pay(double yuan) { paid_ = std::max(paid_, yuan); }
    double get_all_pay() const { return paid_; }
    int32_t get_role_days() const;  // 1 on the first day
    void set_achieve_pt(int32_t points);

private:
    double paid_ = 0;
};

/// How far the player has come, and what idling has brought meanwhile.
class PlayerProgress {
public:
    int32_t mStageMain = 0;  // highest main stage passed
    int32_t mBatCount = 0;   // failed tries at the next one
    int32_t mCastleLv = 0;
    double mToldPower = 0;  // as the server last knew it

    int64_t mZanTM = 0;                               // since when rewards gather
    double mCoinDay = 0, mHeroExDay = 0, mExDay = 0;  // what a day brings
    std::optional<std::vector<Reward>> mItmGJ;
    int32_t mMaxGJTM = 86400;

    int32_t get_main_cur_wave() const { return mStageMain; }
    int32_t get_main_next_wave() const { return mStageMain + 1; }
    int32_t get_next_bat_count() const { return mBatCount + 1; }
    void set_main_cur_wave(int32_t stage, int32_t failed_tries);  // nothing for a stage below 1
};

/// Everything that the player owns, as the server tells it: the one place where views, rules and battles look. All of
/// them read it; what changes it stands in this folder, and events say what has changed.
///
/// Each bag stands in its own file with its own questions.
class BatOBJBag : public ItemBag,
                  public UnitBag,
                  public ArtifactBag,
                  public GemBag,
                  public RuneBag,
                  public TeamBag,
                  public TempleData,
                  public PlayerProfile,
                  public PlayerProgress,
                  public BonusSource,
                  public PlayerFacts {
public:
    /// The connection is new: lists that were on their way will come again from their first page.
    void begin_lists();

    // From the server, where one message touches several bags

    void initHeroBag(const JexMsgHeroBagInit& page);
    void update_hero_used();  // marks the units that attack on the main stage
    void update_dmd_used();   // who wears which gem
    void build_hero_reds();   // once both heroes and temple have come

    void dump_my_bag() const;  // its units go into the log

    // Across the bags

    /// Equipment that fits a hero's slot: what lies in the bag, then, unless `free` only, what other heroes wear.
    std::vector<QvBagEQUIP> get_equip_by_hero(int32_t slot, int64_t hero, bool free) const;
    /// Of the pieces in the bag that the hero can wear now, the one that makes him strongest.
    std::optional<QvBagEQUIP> getEquipFitedPos(int32_t slot, int64_t hero) const;
    int32_t get_equiped_id(int64_t hero, int32_t slot) const;
    std::vector<const QvBagHERO*> heroes_on_wall() const;        // who fight in the main team
    bool get_equip_pos_state(int64_t hero, int32_t slot) const;  // something could be put in there now

    // Combat power, worked out when asked. Heroes keep theirs until something changes that it depends on.

    /// What runes, source of magic and statue give to each hero of a race.
    double power_of_every_hero(int32_t race) const;
    /// Team, castle and archers. Until the team has come, what the server says.
    double main_power() const;
    int64_t get_main_power() const { return static_cast<int64_t>(main_power()); }
    double get_lord_power() const;  // the strongest of all, whoever is in the team

    // What the tables' rules ask

    int64_t get_my_unique_item(int32_t item) const override;
    int64_t get_bag_relic(int32_t relic) const override { return relic_count(relic); }
    ModuleFacts module_facts() const override;
    int32_t getVahaHeroLv() const override { return mVahaHeroLv; }
    StrongestHero getMaxHeroObj() const override;
    int32_t get_castle_level() const override { return mCastleLv; }
    int32_t get_archer_level() const override;
    double get_temple_star_power(int32_t kind) const override { return star_power(kind); }
    double get_unit_slot_rune_power(int32_t unit_kind) const override { return slot_rune_power(unit_kind); }
    double get_shenx_power(int32_t statue) const override { return statue_power(statue); }

    // What a unit's bonuses ask

    std::string get_temple_star_atrs(int32_t kind) const override { return star_atrs(kind); }
    const ShenXLvUpCsv* get_shenx_cfg(int32_t statue) const override { return statue_row(statue); }
    const BuildCsvMagic* get_temple_data_magic(int32_t race) const override { return magic_row(race); }
    const QvBagDmD* get_bag_dmd(int64_t gem) const override { return find_dmd(gem); }
};

inline const BatOBJBag& get_battle_bag() { return session().get<BatOBJBag>(); }
/// Where a session may be ending, and the store with it.
inline const BatOBJBag* find_battle_bag() { return session().find<BatOBJBag>(); }
/// The session's empty store. The tables' rules ask it from now on.
BatOBJBag& create_battle_bag();

/// True, with a word to the player, where there are fewer diamonds than needed.
bool is_gems_not_enough(int64_t needed);

// Combat power and levels of the player's forces
double cal_top_powers(int32_t unit_kind, int32_t count);
int64_t get_team_battle_power(int32_t battle_kind, int32_t purpose = TEAM_FOR_ATACK);
int32_t get_my_archer_lv();
int32_t get_all_army_level();
/// How well a hero suits a city's office: 2 is of the race that the city wants, 1 any other; 0: no such hero.
int32_t check_city_palace(int64_t hero, int32_t wanted_race);

/// The archers behind the castle's wall, as battles and the training ground show them.
struct ArcherInfo {
    const QvBagHERO* mArch = nullptr;
    int32_t mCurLv = 0;
    int32_t mCount = 0;  // archers on the wall
    int32_t mUpNum = 0;  // so many of them wear the newest dress,
    int32_t mDress = 1;  // this one
    double mAttack = 1, mHpMax = 0;
};
ArcherInfo get_archer_obj_inf();

void pass_main_wave(bool won);  // a battle on the main stage is over
void goto_main_wave(int32_t stage);
void take_idle_rewards(const GJMsgSCGet& idle);    // what has gathered meanwhile
void take_idle_rewards(const GJMsgSCPick& taken);  // the player has picked them up
