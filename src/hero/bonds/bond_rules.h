#pragma once

#include <cstdint>
#include <vector>

struct FetterCsv;

/// The bonds of the table, then those that only the server knows.
std::vector<int32_t> getFetterList();

int32_t members_held(const FetterCsv& level);  // at the grade that it asks for

enum class BondStep { YES = 1, HERO_NO = 2, ITEM_NO = 3 };  // a missing hero counts before a missing item
BondStep bond_step(const FetterCsv& level);
bool can_raise_bond(int32_t bond);
