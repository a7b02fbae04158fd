#pragma once

#include <cstdint>
#include <vector>

struct PointCsv;

// Rewards for how many kinds of heroes the player has met.

enum class Milestone { Locked = 0, Claimed = 1, Reached = 2 };

std::vector<const PointCsv*> getTuJianPointData();  // by their ids
Milestone milestone_state(const PointCsv& milestone);
int32_t getHeroUnlockNum();

void create_tujian_reward_view();
