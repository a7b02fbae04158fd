#pragma once

#include <cstdint>
#include <string>

#include "base/owner.h"

/// Who is logged in, and where. The way in fills it; the rest of the client only reads it.
struct QvLoginInf {
    int64_t user_id = 0;  // the account's
    int64_t role_id = 0;  // the player's on the server that was entered

    std::string mToken;      // of the web service, then of the login server; the game server asks for it
    int32_t mLastSvrID = 0;  // the server that the player is about to enter; 0: none yet
    std::string mLastSvrNm;
    int32_t mLastSvrSt = 0;  // 1 hot, 2 full, 3 new, any other value: under maintenance
    int32_t mAccWhite = 0;   // 1: may enter servers under maintenance
    std::string mPartyID;    // the account's key at the web service
    int32_t mWholdId = 0;    // the server that was entered, as payments name it
};

inline QvLoginInf& get_qvlogin_inf() { return session().get<QvLoginInf>(); }
inline int64_t get_user_id() { return get_qvlogin_inf().user_id; }
inline int64_t get_role_id() { return get_qvlogin_inf().role_id; }
inline const std::string& get_login_token() { return get_qvlogin_inf().mToken; }
