#pragma once

#include <cstdint>

#include "base/cells.h"
#include "base/event.h"
#include "player/things.h"

struct QvBagArtifact;
struct QvBagDmD;

// The windows about what a hero wears. There is at most one of each; opened again, it takes the earlier one's place.

// Lists to choose from. They are one pop-up, which closes when the server has agreed.
void openEquipSelectView(int64_t hero, int32_t slot);  // EP_WEAPON to EP_JEWELTY
void open_artifact_catalogue(int64_t hero);            // all that can be made
void show_dmd_select(int64_t hero);
void setEquipSelectViewHide();

void openArtifactSelect(int64_t hero);  // the player's own, in place of the one that he wears

void createStrengthTip(int64_t hero, int32_t slot);
void createTrinketStrengthView(int64_t hero);
void show_dmd_view(int64_t gem);
void show_dmd_grade_view(int64_t gem);

/// Without an id of its own the artifact is still to be made; `hero` then puts it on, if he can and wears none.
void openArtifactUI(const ItemDT& artifact, int64_t hero);
void inlay_shown_artifact(int32_t relic, int32_t place);
int32_t take_level_before();      // of the artifact that was last strengthened; 0 when asked again
int64_t take_hero_of_composed();  // for whom the last one was made; 0 for nobody, and when asked again
void openArtifactNote(int32_t skill, int32_t artifact_level);
void openArtifactTip(const QvBagArtifact& artifact);
void open_gem_tip(const QvBagDmD& gem, int32_t grade_before);  // it has just risen from there
void openRelicCompose(int32_t relic);

void add_gear_reds();

inline constexpr EventKey<> EQUIP_UP_UPDATE{"EQUIP_UP_UPDATE"};
inline constexpr EventKey<> RELIC_POS_UPDATE{"RELIC_POS_UPDATE"};
inline constexpr EventKey<ItemDT> ARTIFACT_UPDATE{"ARTIFACT_UPDATE"};       // made, or a level higher
inline constexpr EventKey<ItemCount> RELIC_COM_UPDATE{"RELIC_COM_UPDATE"};  // so many of this relic were made
