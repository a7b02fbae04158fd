#pragma once

#include <cstdint>
#include <string>

/// The frame under a hero's slot and the two pictures of its energy bar, in the colour of its grade.
struct SlotImages {
    std::string mSlotImg, mBarBkg, mBarNml;
};
SlotImages get_slot_battle_img(int32_t colour);  // GCO_*
SlotImages get_battle_slot_img(int32_t grade);
std::string get_leader_mark(int32_t grade);  // what a leader stands on: no brighter than orange
