#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "protocol/dynamic_gift.h"

class Node;

// Actions that the server makes up: gifts that a hero's growth unlocks, and packs of materials.

/// Of those that ran when the server listed them, the ones that are shown: a hero's only once the player has met him.
std::vector<DynamicActivity> getDynamicGiftList(DynamicGiftType type);
const DynamicActivity* getDynamicGiftByID(int32_t action);  // of either type, shown or not
bool checkIsOpenDTGift(const DynamicActivity& action);
bool checkIsShowDTGift(int32_t type);

/// None before its last part has come.
const std::vector<DynamicGift>* getDynamicGiftDataByActID(int32_t action);
int32_t hero_of_action(int32_t action);  // 0 where nobody knows

/// The highest grade and the highest level among the player's copies of a hero; 0 without any.
struct HeroGrowth {
    int32_t mColor = 0, mHeroLv = 0;
};
HeroGrowth getHeroInfo(int32_t hero);

/// Where a gift stands.
struct DynamicGiftState {
    explicit DynamicGiftState(const DynamicGift& gift);

    int32_t price;  // whole yuan
    int32_t free_left, paid_left;
    bool unlocked;  // the player's best copy of the hero has the grade or the level

    bool is_done() const { return free_left <= 0 && paid_left <= 0; }
};
/// It runs, and one of its gifts can be taken for nothing.
bool has_free_dynamic_gift(const DynamicActivity& action);

/// For the purchase road: the server may change the price while an action runs.
std::optional<std::string> get_dynamic_offer(int32_t product);
int64_t get_dynamic_end();

void sendDynamicGiftListMsg();
void setDynamicGiftList(const std::vector<DynamicActivity>& actions);
void hear_dynamic_gifts(Node& world);

inline constexpr EventKey<int32_t> EVN_DYNAMIC_GIFTS{"DynamicGifts"};  // this action's gifts are others
