#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/event.h"
#include "player/things.h"
#include "protocol/formation.h"

struct JexMsgHeroUpdate;

// What the parts of the client tell each other: data that has changed, and requests to whoever stands above. An event
// with data says in its type what comes with it. Events that only one feature knows stand in that feature's folder.

/// A red dot to look at again, by its id.
struct RedDot {
    int32_t mRedId = 0;
};
/// A system whose red dots are to be built anew.
struct RedSystem {
    int32_t systemId = 0;
};
inline constexpr EventKey<RedDot> RED_UPDATE{"RED_UPDATE"};
inline constexpr EventKey<RedSystem> RED_INIT{"RED_INIT"};
inline constexpr EventKey<> RED_EQUIP_UPDATE{"RED_EQUIP_UPDATE"};

// Heroes
struct UseLevel {
    int64_t mDbID = 0;
    int32_t mHeroUseLv = 0;
};
inline constexpr EventKey<> HERO_DATA_EVENT{"HERO_DATA_EVENT"};
inline constexpr EventKey<> HERO_NUM_UPDATE{"HERO_NUM_UPDATE"};  // heroes came or went, or there is more room for them
inline constexpr EventKey<> HERO_ALTAR_INIT{"HERO_ALTAR_INIT"};  // all heroes have come from the server
inline constexpr EventKey<JexMsgHeroUpdate> HERO_ALTAR_EVENT{"HERO_ALTAR_EVENT"};
inline constexpr EventKey<JexMsgHeroUpdate> HERO_ATTR_EVENT{"HERO_ATTR_EVENT"};
inline constexpr EventKey<> HERO_WAKE_UPDATE{"HERO_WAKE_UPDATE"};
inline constexpr EventKey<> HERO_EQUIP_UPDATE{"HERO_eqp_UPDATE"};
inline constexpr EventKey<> REF_HERO_PROP{"REF_HERO_PROP"};
inline constexpr EventKey<> HERO_DRAW_SHOW{"HERO_DRAW_SHOW"};  // the handbook has come
inline constexpr EventKey<> HERO_DETAIL_UPDATE{"HERO_DETAIL_UPDATE"};
inline constexpr EventKey<std::vector<UseLevel>> ALTAR_USELV_UPDATE{
    "ATTAR_USELV_UPDATE"};                                 // the temple lends other levels
inline constexpr EventKey<> POWER_UPDATE{"POWER_UPDATE"};  // some unit's combat power is another one

// The player
inline constexpr EventKey<> INFO_INIT{"INFO_INIT"};
inline constexpr EventKey<> NAME_UPDATE{"NAME_UPDATE"};
inline constexpr EventKey<bool> HEAD_REF_RED{"HEAD_RED_REF"};  // whether a new avatar waits to be seen
inline constexpr EventKey<> EXP_UPDATE{"EXP_UPDATE"};
inline constexpr EventKey<> CURRENCY_UPDATE{"CURRENCY_UPDATE"};
inline constexpr EventKey<> MULITEM_UPDATE{"MULITEM_UPDATE"};
inline constexpr EventKey<> VIP_EXP_GET{"VIP_EXP_GET"};
inline constexpr EventKey<> ACT_COIN_UPDATE{"ACT_COIN_UPDATE"};
inline constexpr EventKey<std::vector<Reward>> LEVEL_UPDATE{"LEVEL_UPDATE"};  // with what the new level gives
inline constexpr EventKey<> LEVEL_CHANGE{"LEVEL_CHANGE"};

// Login, connection and world
inline constexpr EventKey<> EVN_JOIN_ERR{"CustomEvnJoinEr"};
inline constexpr EventKey<> EVN_LGN_NOTICE{"CustomNoticeLgn"};  // back in the foreground
inline constexpr EventKey<> EVN_GETS_EVN{"CustomEvnForceGet"};  // fetch the player's data again
inline constexpr EventKey<> EVN_HEART_EVN{"CustomEvnHeart"};    // send a heartbeat now
inline constexpr EventKey<> EVN_RECONNECTED{"Reconnected"};
inline constexpr EventKey<> EVN_LGN_EVN{"CustomEvnLgn"};
inline constexpr EventKey<> EVN_REPEAT_EVN{"CustomEvnRepeat"};  // the account is in use elsewhere
inline constexpr EventKey<bool> EVN_DEBUG_OP{"CustomEvnDebugOp"};

// Main screen and menus
inline constexpr EventKey<std::string> EVN_BTM_TO{"CustomSwitchMain"};  // the tab to bring to the front
inline constexpr EventKey<bool> EVN_SHOW_CITY{"CustomEvnShowCity"};
inline constexpr EventKey<bool> EVN_SHOW_LORD{"CustomEvnShowLord"};
inline constexpr EventKey<> EVN_CITY_MENU{"RefCityMenu"};
inline constexpr EventKey<> EVN_MALL_RED{"EvnRefMallRed"};
inline constexpr EventKey<> EVN_REF_POWER{"CustomRefPower"};

// Campaign and battles
inline constexpr EventKey<> MAIN_STATE_UPDATE{"MAIN_STATE_UPDATE"};  // another stage is the highest one passed
inline constexpr EventKey<bool> EVN_GJ_PRIZE{"CustomEvnGuaJi"};
inline constexpr EventKey<TeamMemberType> EVN_REF_TEAM{"CustomEvnRefTeam"};  // this group's units look different now
inline constexpr EventKey<bool> EVN_BAT_SCENE{"CustomEvnBatScn"};            // false: begun, true: over
inline constexpr EventKey<> EVN_CLOSE_AUTO{"CloseAuto"};
inline constexpr EventKey<> EVN_TEAM_ATR{"TeamAtrUI"};
inline constexpr EventKey<int32_t> EVN_CHANGE_PKPAGE{"CustomEvnPkPage"};  // units of this kind, OBJT_*, are touched
inline constexpr EventKey<> EVN_SHOW_JUMP{"CustomShowJump"};
inline constexpr EventKey<std::vector<Reward>> COPY_JUMP_GET{"copyJumpGet"};  // gained by skipping tower floors
inline constexpr EventKey<> PVP_BATTLE_END{"PVP_BATTLE_END"};

// Castle and temple
inline constexpr EventKey<> EVN_REF_MAGIC{"CustomEvnRefMagic"};
inline constexpr EventKey<int32_t> EVN_REF_STAR_TEMPLE{"CustomEvnRefStarTemple"};  // the constellation, 0 for all
inline constexpr EventKey<> EVN_REF_ARTIF{"CustomEvnRefArtif"};
inline constexpr EventKey<> EVN_REF_TRAIN{"RefArchTrain"};
inline constexpr EventKey<> EVN_REF_RUNE{"RefRuneCulture"};
inline constexpr EventKey<> EVN_REF_CAST{"RefCastleUp"};
/// A statue that rose from one level to another; kind 0: whatever the statues show.
struct StatueChange {
    int32_t mShxType = 0, mPreLv = 0, mNewLv = 0;
};
inline constexpr EventKey<StatueChange> MAIN_SHENX_UPDATE{"RefShenX"};

// Gems, one for each view. The flag: the change came from a touch, so the view may celebrate it.
inline constexpr EventKey<> MDM_BAG_UPDATE{"RefDmdBag"};
inline constexpr EventKey<> MDM_HERO_UPDATE{"RefDmdHero"};
inline constexpr EventKey<bool> MDM_VIEW_UPDATE{"RefDmdView"};
inline constexpr EventKey<> MDM_SELE_UPDATE{"RefDmdSele"};
inline constexpr EventKey<> MDM_REST_UPDATE{"RefDmdReset"};
inline constexpr EventKey<bool> MDM_GRDE_UPDATE{"RefDmdGrade"};

// Novice guide
inline constexpr EventKey<> EVN_GUIDE_CLOSE{"GuideClose"};

// Territory
inline constexpr EventKey<> LORD_RUN_UPDATE{"runLordUpdate"};
inline constexpr EventKey<> LORD_PvP_RED{"LordRefPvPRed"};
inline constexpr EventKey<> EVN_CLOSE_DBL{"RefCloseDouble"};

// Guild
inline constexpr EventKey<> EVN_GUILD_KAO{"EvnGuildKao"};

/// The usual ones in one word.
inline void update_red_dot(int32_t id) { events().raise(RED_UPDATE, {id}); }
inline void init_red_dots(int32_t system) { events().raise(RED_INIT, {system}); }
/// The views that show this group of the team look at it again.
inline void send_ref_battle_team_event(TeamMemberType group) { events().raise(EVN_REF_TEAM, group); }
