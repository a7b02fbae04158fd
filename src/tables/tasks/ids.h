/*
 * Compile-time ids for tasks: one system id and three RedId values.
 */
#pragma once

#include "tables/id_types.h"

inline constexpr SystemId SID_TASK_ID = 60100;  // tasks

inline constexpr RedId RID_TASK_104002 = 104002;
inline constexpr RedId RID_TASK_104003 = 104003;
inline constexpr RedId RID_TASK_104004 = 104004;
