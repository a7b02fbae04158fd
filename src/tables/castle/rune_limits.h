#pragma once

#include <cstdint>

#include "base/cells.h"

// What the constants say of runes.

inline constexpr int32_t kRuneSlots = 5, kRuneGrades = 10;

int32_t getOpenLv(int32_t slot);      // main stages to clear before it takes a rune; 0 for what is no slot
int32_t getMaxAddNum();               // lines for extra attributes on the best rune
int32_t getOpenNum(int32_t grade);    // so many of them are open at a grade,
int32_t getOpenGrade(int32_t lines);  // and this grade opens so many
int32_t getMaxAppraiseNum();          // in one request
ItemCount getAppraiseCost();          // of one rune
