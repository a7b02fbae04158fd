#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_UNION = 11100;  // guild
inline constexpr SystemId SID_UNION_11101 = 11101;
inline constexpr SystemId SID_UNION_11103 = 11103;

enum GuildCopyKind : int32_t {
    UTAG_YACXN = 1,  // gloomy lair (normal)
    UTAG_YACXS = 2,  // gloomy lair (elite)
    UTAG_MWSN = 3,   // demon hunt
};

inline constexpr RedId RID_UNION_302002 = 302002;
inline constexpr RedId RID_UNION_302003 = 302003;
inline constexpr RedId RID_UNION_302004 = 302004;
inline constexpr RedId RID_UNION_302005 = 302005;
inline constexpr RedId RID_UNION_302006 = 302006;
inline constexpr RedId RID_UNION_302007 = 302007;

inline constexpr ConstantId UID_SD_OPEN = 25061;
inline constexpr ConstantId UID_DUNE_OPEN = 25062;
inline constexpr ConstantId UID_CREATE = 26011;
inline constexpr ConstantId UID_AWARD_NUM = 26013;
inline constexpr ConstantId UID_TASK_MAX = 26014;
