#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Players of many servers meet in rankings, arenas and chat; who comes from another one has its number before the
/// name: "[S12] 小明".
///
/// Role ids tell the server: each has room for a million roles, and the servers to play against number theirs so.
inline constexpr int64_t kRolesPerServer = 1'000'000;
constexpr int64_t SvrIdfromRole(int64_t role) { return role > 0 ? role / kRolesPerServer : 0; }

/// The server that the player has entered.
int64_t get_cur_svrid();
void set_cur_svrid(int64_t server);

/// The mark and the suffix for a role of another server, "" for one of the player's own.
std::string make_svr_name(int64_t role, std::string_view suffix = {});
/// The same for every role whose server is known.
std::string get_svr_name(int64_t role, std::string_view suffix = {});
