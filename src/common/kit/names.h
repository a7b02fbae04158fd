#pragma once

#include <cstdint>
#include <string>

#include "engine/geometry.h"

/// What the game's kinds are called and which pictures stand for them, the same on every screen. An unknown id has no
/// name: "".

std::string get_race_name_with_id(int32_t race);
std::string get_color_name_by_value(int32_t quality);  // 紫+
std::string get_job_name_with_id(int32_t job);
std::string get_equipPos_name_by_id(int32_t slot);   // EP_*
std::string get_copy_title_str(int32_t tower_copy);  // one of the sky towers
std::string get_rank_title_str(int32_t point_kind);  // daily points, weekly ones …

std::string getItemIconByCfgID(int32_t item);
std::string getRuneIconByCfgID(int32_t rune, bool big = false);
std::string getIconPathWithCfgId(int32_t unit);  // the head of a hero, "" for other units
std::string getIconPathWithDbid(int64_t hero);   // the same for one of the player's own
std::string getIconPathByIdx(int32_t tab);       // of the bag's tabs, from 0
std::string getHeroZSIconPath(int32_t picture);

/// The colours in which a thing's name is written; its outline is 2 wide.
struct ItemNameColor {
    Color text, outline;
};
ItemNameColor get_item_name_color_info(int32_t quality);
Color get_item_name_color(int32_t quality);  // without an outline; white for an unknown one
