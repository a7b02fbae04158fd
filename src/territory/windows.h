#pragma once

#include <cstdint>

#include "app/layers.h"

class LandItemData;
struct JxGetTaxOneKeyMsgAck;

// The territory's windows. Each lies in the folder of its theme, in a file of its own.

// cities/
void create_land_city_box(const LandItemData& city);  // to capture it, or to raise it
void show_governor_window(const LandItemData& city);
enum class Holdings { Cities = 1, Mines = 2 };
void show_holdings(Holdings tab = Holdings::Cities);
void create_land_city_reward();  // the bounty board

// mines/
void show_mine_popup(const LandItemData& mine, Layer layer = Layer::Main);

// sites/
void show_common_box(const LandItemData& site);  // to fight for a small site, or to use a spring
void show_mine_challenge(const LandItemData& mine);
void show_spring_sleep(const LandItemData& spring);
void show_market(const LandItemData& market);
void show_event_reward(const LandItemData& event);
void show_wanderer(const LandItemData& event);
void show_inn(const LandItemData& inn);

// tab/
void create_lord_title();
void show_tax_popup(const JxGetTaxOneKeyMsgAck& taxes);
