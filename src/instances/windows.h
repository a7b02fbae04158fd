#pragma once

#include <cstdint>

class Node;
struct DailyChalEntryCsv;
struct StructMsgTower;

// The way from one window to the next.

void open_sky_city();
/// The floors of one tower. An `owner` goes when they close.
void on_enter_tower(const StructMsgTower& tower, Node* owner = nullptr);
void create_copy_level_reward(int32_t towerID, int32_t passLayer);

void open_daily_challenges();
void open_challenge(const DailyChalEntryCsv& entry);  // of which the server has told

void open_daily_trial();

void open_five_dragons();
enum S_TYPE : int { HURT = 1, REWARD = 2 };
void open_dragon_ranking(S_TYPE tab);
