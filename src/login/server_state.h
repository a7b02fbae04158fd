#pragma once

#include <cstdint>
#include <string>

#include "base/json.h"
#include "engine/geometry.h"

class Image;
class Label;

/// Servers are hot, full, new, or under maintenance; two states have a meaning of their own.
enum ServerState : int32_t {
    SERVER_HOT = 1,
    SERVER_FULL = 2,
    SERVER_NEW = 3,
    SERVER_HIDDEN = 99,     // not for the public: no list shows it
    SERVER_REHEARSAL = 100  // under maintenance, while some accounts try it already
};

inline bool is_server_maintain(int32_t state) { return state < SERVER_HOT || state > SERVER_NEW; }

/// Whether the player may press Enter for the server that is chosen.
bool is_sta_open();
/// Whether the client may not go to a server by itself, without the player looking.
bool is_login_locked(int32_t state);

struct ServerLook {
    std::string mStaImg;
    Color mStaClr;
    std::string mStaTxt;
};
ServerLook get_server_staInf(int32_t state);
void show_server_state(int32_t state, Image& sign, Label& word);

/// One server of the web service's list. Numbers may come as texts.
struct ServerItem {
    int32_t wholeid = 0;
    std::string wholename;
    int32_t wholestat = 0;
    int32_t mSvrHot = 0;  // above 0: recommended
    int64_t mOpenTime = 0;
};
ServerItem safe_server_item(const Json& entry);

/// From now on this is the server that the player is about to enter.
void choose_server(const ServerItem& server);
