#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_MYGAME = 21500;  // mini-games

inline constexpr ConstantId DROP_GAME_TIME = 28001;
inline constexpr ConstantId DROP_BOMB_RATE = 28002;
inline constexpr ConstantId DROP_GET_BOMB_POINT = 28003;
inline constexpr ConstantId DROP_GET_GREEN_POINT = 28011;  // for the first colour; the others have the next ids
inline constexpr ConstantId FRAME_GAME_TIME = 28021;
inline constexpr ConstantId FRAME_GET_POINT = 28022;
inline constexpr ConstantId FRAME_DROP_TIME1 = 28023;
inline constexpr ConstantId FRAME_DROP_TIME2 = 28024;

namespace CIDEnum {
inline constexpr ConstantId getPropTimes = 5143;
inline constexpr ConstantId goldDayLimit = 5151;
inline constexpr ConstantId goldWeekLimit = 5152;
inline constexpr ConstantId getPropShowId = 5157;
}  // namespace CIDEnum
