#pragma once

#include "tables/id_types.h"

inline constexpr SystemId C_CHAT_ID = 30400;     // chat, with its channels:
inline constexpr SystemId C_CHAT_SY_ID = 30401;  // system
inline constexpr SystemId C_CHAT_KF_ID = 30402;  // cross-server
inline constexpr SystemId C_CHAT_GH_ID = 30403;  // guild
inline constexpr SystemId C_CHAT_SJ_ID = 30404;  // world
inline constexpr SystemId C_CHAT_SL_ID = 30405;  // private
inline constexpr SystemId SID_MAIL = 60300;      // mail
inline constexpr SystemId SID_FRIEND = 60400;    // friends

// Mail
inline constexpr RedId RID_EMAIL_10202 = 102002;

// Friends
inline constexpr RedId RID_FRIEND_103003 = 103003;
inline constexpr RedId RID_FRIEND_103004 = 103004;

inline constexpr ConstantId FRIEND_MAX_NUM = 26001;
inline constexpr ConstantId FRIEND_SHIP_SEND_NUM = 26002;
inline constexpr ConstantId FRIEND_GET_SHIP_NUM = 26003;
