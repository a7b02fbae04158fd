#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <vector>

#include "battle/sim/attributes.h"
#include "tables/unit.h"

/// The tables say what units, skills and statuses are in words and ids. Before a battle the book turns all that can
/// appear in it into plain numbers, so that the fight itself reads no text and looks nothing up.

enum class SkillWhen : uint8_t { attack, active, start, timer, hit, hurt, kill, death, low, passive, aura };
enum class SkillAim : uint8_t {
    near,
    front,
    far,
    weak,
    strong,
    crowd,
    random,
    wall,
    here,
    self,
    friend_hurt,
    friends,
    castle
};
enum class SkillShape : uint8_t { one, circle, line, all };

enum class EffectKind : uint8_t { damage, heal, drain, shield, energy, life, status, dispel, call, destroy, attribute };

/// One thing that a skill or a status does to whom it reaches.
struct SkillEffect {
    EffectKind kind = EffectKind::damage;
    JXAttrExe operation;  // property, value, method and source, as the tables write them
    int16_t link = -1;    // the status or the called unit in the book
    int16_t count = 1;
    double chance = 1;
    int32_t steps = 0;
};

struct EffectRange {
    int32_t first = 0, count = 0;
};

struct SkillPlan {
    int32_t id = 0;
    int32_t along = 0;  // the skill that comes with it
    SkillWhen when = SkillWhen::attack;
    SkillAim aim = SkillAim::near;
    SkillShape shape = SkillShape::one;
    double chance = 1;
    int16_t count = 1, hits = 1;
    int32_t race = 0;                // only this one feels it; 0: everybody
    int32_t cool_down = 0, gap = 6;  // steps
    int16_t keeps = 0;               // so many called units stand beside it, and it only calls those that fell
    float size = 0, reach = 0, speed = 0, push = 0;
    EffectRange effects, own_effects;   // for those it reaches, and for who casts it
    bool mends = false, calls = false;  // it heals; it does nothing but call
    bool counts = false;                // it hurts, heals or shields: what it does is a number
    float growth = 1;                   // what its level makes of its numbers

    bool for_friends() const { return aim >= SkillAim::self; }
};

/// What is used on a status's bearer at one of its moments: by who gave it, and by the bearer itself.
struct StatusSkills {
    int16_t givers = -1, bearers = -1;
};

struct StatusPlan {
    int32_t id = 0;
    int32_t profit = 0;
    int32_t kind = 0, level = 1;
    bool control = false;  // keeps its bearer from moving, hitting or casting
    int32_t steps = 0;     // 0: until removed
    int32_t copies = 1;
    bool from_each = false;  // so many from each who gives it, not from all together
    int32_t times = 0;       // 0: without limit
    int32_t every = 0;       // steps between two effects; 0 works all the time
    EffectRange effects;
    StatusSkills when_given, when_ended, when_cut;

    bool prepares() const { return when_ended.bearers >= 0; }  // a blow of its bearer, which comes when it ends
};

/// A unit at a level, as the battle needs it.
struct FighterPlan {
    int32_t unit = 0, level = 1;
    int32_t kind = 0, race = 0, counters = 0, job = 0;
    int32_t move = UMVT_FLOOR, target = TGT_ALL, damage = DAM_AD;
    bool far = false, boss = false;
    float radius = 24, reach = 60;
    double magic_share = 1;  // its armour against magic, as a share of its armour
    int32_t reward = 0, lives = 1;
    int32_t revive = 0;  // steps until a fallen one stands up again, if it may
    BattleAttributes base;
    int16_t attack = -1;          // the normal attack
    std::vector<int16_t> skills;  // the rest
};

/// Which of a unit's skill lists a battle uses.
enum class SkillSet : uint8_t { field, players, tower };

class BattleBook {
public:
    /// From now on units come with these skills; those that are there keep theirs.
    void use(SkillSet set);

    int16_t fighter(int32_t unit, int32_t level);  // -1 for a unit that no table has
    /// The level that the unit's own allows, unless one is given.
    int16_t skill(int32_t trigger, int32_t unit_level, int32_t skill_level = 0);
    int16_t status(int32_t status, int32_t unit_level);

    const FighterPlan& fighter_plan(int16_t index) const { return fighters_[static_cast<size_t>(index)]; }
    const SkillPlan& skill_plan(int16_t index) const { return skills_[static_cast<size_t>(index)]; }
    const StatusPlan& status_plan(int16_t index) const { return statuses_[static_cast<size_t>(index)]; }
    std::span<const SkillEffect> effects(EffectRange range) const {
        return std::span(effects_).subspan(static_cast<size_t>(range.first), static_cast<size_t>(range.count));
    }

private:
    int16_t plain_attack(const JXUnitDT& row);
    bool full() const;
    bool has_numbers(EffectRange range) const;
    EffectRange add_effects(const std::vector<JXAttrExe>& operations, int32_t level);
    EffectRange add_effects(const std::vector<SkillEffect>& made);
    EffectRange with_status(EffectRange range, int32_t skill);
    SkillEffect make_effect(const JXAttrExe& operation, int32_t level);

    SkillSet set_ = SkillSet::field;
    int depth_ = 0;  // of rows that lead to other rows
    std::vector<FighterPlan> fighters_;
    std::vector<SkillPlan> skills_;
    std::vector<StatusPlan> statuses_;
    std::vector<SkillEffect> effects_;
    std::map<std::pair<int32_t, int32_t>, int16_t> fighter_of_, skill_of_, status_of_;  // by id and level
};
