#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>

struct JXItemCsv;
struct JXUnitDT;

/// Combat power: one number for each unit, summed up for teams and players. Nothing here is rounded; what is shown or
/// sent is the whole number below.

/// What a hero has by its level and grade alone. 0 for other units.
double power_of_base_hero(int32_t level, int32_t grade, const JXUnitDT* unit);

/// Who wears a thing. Things are worth more the stronger their wearer is; in the bag they have none.
struct Wearer {
    const JXUnitDT* unit = nullptr;
    double base_power = 0;  // of `power_of_base_hero`
};

double power_of_equip(const JXItemCsv* item, const std::optional<Wearer>& wearer = {});
double power_of_subs(const JXItemCsv* item, const std::optional<Wearer>& wearer = {});  // accessories
double power_of_item(int32_t item, const std::optional<Wearer>& wearer = {});           // either
double power_of_artifact(int32_t artifact, int32_t level, std::span<const int32_t> inlaid_relics,
                         const std::optional<Wearer>& wearer = {});

/// An extra attribute of a rune: its group, and whom it helps.
struct RuneExtra {
    int32_t group = 0;
    int32_t target = 0;  // 1 to 6, see kRuneTargets
};

/// What a slot with this rune gives to units of each kind. `nurtured` are the attributes that the slot has gained.
std::map<int32_t, double> slot_rune_power(int32_t rune, const std::map<int32_t, double>& nurtured,
                                          std::span<const RuneExtra> extras);

/// The player's own castle and archers.
double cal_my_castle_battle_power();
double cal_my_arch_battle_power();

/// Leaders, armies, buildings, archers and castles; 0 for all others. Only leaders have a command level. The temple and
/// the runes are always the player's own, also for somebody else's units.
double cal_unit_power(int32_t level, int32_t kind, int32_t unit, std::optional<int32_t> command_level = {});
