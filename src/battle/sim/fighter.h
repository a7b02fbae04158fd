#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "battle/sim/attributes.h"
#include "battle/sim/rules.h"
#include "tables/battle_config.h"

/// The two sides of a fight: the player's, at the bottom of the screen, and the other.
inline constexpr uint8_t OWN_SIDE = 0, FOE_SIDE = 1;
constexpr uint8_t other_side(uint8_t side) { return side ^ 1; }

struct BattlePoint {
    float x = 0, y = 0;
};

/// A place that a file or a caller names.
constexpr BattlePoint point_of(double x, double y) {
    const auto near = [](double value) {
        return static_cast<float>(within<double>(value, -BatRule::kFar, BatRule::kFar));
    };
    return {near(x), near(y)};
}

inline float distance_between(BattlePoint a, BattlePoint b) {
    return std::sqrt((a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y));
}
constexpr bool is_within(BattlePoint a, BattlePoint b, float distance) {
    return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y) <= distance * distance;
}

enum class FighterState : uint8_t {
    free,      // an empty place
    made,      // set up, not yet on the field
    onlooker,  // seen, but takes no part
    ready,
    fallen,  // lies there for a moment
};

/// A status that a fighter bears.
struct StatusOn {
    int16_t plan = -1;
    int32_t times = 0;
    int32_t ends = 0;  // step; 0: until removed
    int32_t next = 0;  // step of its next effect
    int32_t from = 0;  // who gave it
    float growth = 1;
    int32_t cast = 0;  // the use of an active skill that it comes from
};

struct SkillOn {
    int16_t plan = -1;
    bool spent = false;  // what happens once has happened; of who keeps others beside it: some are missing
    int32_t ready = 0;   // step
};

/// Who stands on the field. How a unit was put together lies in `Loadout`. What every step reads comes first, and side
/// by side, since a full field is larger than the processor's nearest memory.
struct alignas(64) Fighter {
    static constexpr size_t kStatuses = 12;
    static constexpr size_t kRowSkills = 8;  // each place has room for so many, so who enters in a step needs no more

    int32_t id = 0;  // never used twice within a battle
    int16_t plan = -1;
    FighterState state = FighterState::free;
    uint8_t side = 0;
    uint8_t move = UMVT_FLOOR;
    uint8_t wall = 0;      // its place on the wall, from 1
    bool guest = false;    // came with the battle and goes with it: enemies, called and entered units
    bool marches = false;  // towards the other castle; else it guards its post
    bool fixed = false;
    bool locked_facing = false;
    bool asked = false;    // by hand, for its active skill; it waits while there is nobody to use it on
    bool by_hand = false;  // so came the last use of it
    bool detours = false;  // to `via` first
    uint32_t flags = 0;

    BattlePoint at;
    float radius = 25, reach = 60;
    int32_t target = 0;
    int32_t busy = 0;        // step until which it can do nothing else
    int32_t ends = 0;        // a called unit's last step, or when a fallen one is cleared
    int32_t status_due = 0;  // step before which none of its statuses ends or strikes
    uint8_t status_count = 0;
    int16_t route = -1, leg = 0;  // tower defence

    BattlePoint step;  // where it moved last
    BattlePoint facing{0, 1}, home, via;
    double cool_down = 0;  // of the normal attack: from 1 down to 0
    double hp = 1, shield = 0, energy = 0;
    int32_t shield_ends = 0;

    SkillOn active;
    std::vector<SkillOn> skills;  // all others; a castle may be given any number
    BattleAttributes now;         // with statuses

    double dealt = 0, taken = 0;            // by its last blow, and from the last one on it
    int32_t hurt = 0;                       // step of the last blow it took
    int32_t bound_to = 0;                   // who taunted or charmed it
    int32_t master = 0;                     // who called it
    int32_t record = -1;                    // its line in the statistics
    int32_t attacks = 0, skills_used = 0;   // in this fight
    int32_t cast = 0;                       // the last use of its active skill, numbered through the battle,
    double cast_damage = 0, cast_care = 0;  // and what it has done so far; care is healing and shields
    float size = 1;                         // who is much stronger than its like is larger
    std::array<StatusOn, kStatuses> statuses;
    BattleAttributes ready;  // when the battle began

    bool has(int bit) const { return flags >> bit & 1; }
    void flag(int bit, bool on) { flags = on ? flags | 1u << bit : flags & ~(1u << bit); }
    bool fights() const { return state == FighterState::ready; }
    bool walks() const { return step.x != 0 || step.y != 0; }
    bool out_of_reach() const { return wall > 0 || has(BOF_GOD); }  // of all that enemies do
    bool invincible() const { return out_of_reach() || now[PROP_IsInvincible] > 0; }
    uint8_t foes() const { return now[PROP_IsDefect] > 0 ? side : other_side(side); }
    int32_t place() const { return id % BatRule::kFighters; }  // among the field's fighters
    double max_hp() const { return now[PROP_MaxHP]; }
    double max_energy() const { return now[PROP_MaxMP]; }
    double health() const { return max_hp() > 0 ? hp / max_hp() : 1; }
};

/// What somebody gave a unit before its attributes were worked out.
struct Loadout {
    /// A skill from an artifact, a technology or a card. It grows with its own level, or with the unit's.
    struct Extra {
        int32_t trigger = 0;
        std::optional<int32_t> level;
        friend bool operator==(const Extra&, const Extra&) = default;
    };
    struct Group {
        std::string name;
        AttrOperations operations;
    };
    int32_t level = 1, grade = 1, wake = 0;
    int32_t command = 0;  // a leader's, which says how strong its aura is
    int32_t slot = 0;     // PROP_SlotIdx: the group of an onlooker
    int64_t db_id = 0;
    double power = 0;
    double strength = 1;                                 // what its wave, its round or its master make of its row
    double health = 1;                                   // the share of its life that it comes with
    double auto_life = 0, life_share = 0;                // heals so much a second after so long without a blow
    int32_t call = 0;                                    // a unit that takes the place of those it calls,
    int16_t call_plan = -1;                              // as the battle's book has it
    std::vector<std::pair<int32_t, double>> properties;  // set, not added
    std::vector<Group> groups;
    std::vector<std::pair<int32_t, int32_t>> equipment;  // slot and item
    std::vector<Extra> skills;
    BattlePoint call_offset;               // from it to where those appear whom it calls,
    std::vector<BattlePoint> call_places;  // and from there to each one
    BattleAttributes grown;                // what came of it before equipment and bonuses, which count from that

    void set(int32_t property, double value);
    void push(const std::string& name, std::string_view text);  // adds to a group
    void drop(const std::string& name);
};
