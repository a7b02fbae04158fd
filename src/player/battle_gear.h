#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// What a unit takes into a battle besides its level: the battle's own object is built from it, and takes it over again
/// when something changes while the battle runs.
struct BattleGear {
    /// Takes the place of the object's group of this name; without texts it only removes that one.
    struct Group {
        std::string name;
        std::vector<std::string> texts;  // attribute operations, one or several joined by |
    };
    struct Worn {
        int32_t slot = 0;
        int32_t item = 0;
    };

    std::vector<Group> groups;
    std::vector<Worn> equips;                  // all that it wears; the object takes the rest off
    int32_t artifact = 0, artifact_level = 0;  // its skill; the attributes are among the groups
    int64_t db_id = 0;

    Group& group(std::string name) { return groups.emplace_back(Group{std::move(name), {}}); }
};
