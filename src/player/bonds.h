#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "base/owner.h"

struct FetterCsv;

/// How far the player's bonds between heroes have come. Each level that a bond has reached strengthens all its members.
struct Bonds {
    std::map<int32_t, int32_t> reached;  // the level by bond; one without a level isn't here

    int32_t level(int32_t bond) const {
        const auto found = reached.find(bond);
        return found == reached.end() ? 0 : found->second;
    }
};
inline Bonds& bonds() { return session().get<Bonds>(); }

/// All levels that strengthen heroes of this unit.
std::vector<const FetterCsv*> bond_levels_of(int32_t unit);
const FetterCsv* next_bond_level(int32_t bond);  // none at its top
/// Whether a hero of this grade is what the next level of its bond asks for.
bool checkIsNeedHero(int32_t unit, int32_t grade);
