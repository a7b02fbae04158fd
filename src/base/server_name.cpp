#include "base/server_name.h"

#include "base/owner.h"

namespace {

struct CurrentServer {
    int64_t id = 0;
};

}  // namespace

int64_t get_cur_svrid() { return session().get<CurrentServer>().id; }
void set_cur_svrid(int64_t server) { session().get<CurrentServer>().id = server; }

std::string make_svr_name(int64_t role, std::string_view suffix) {
    return SvrIdfromRole(role) == get_cur_svrid() ? "" : get_svr_name(role, suffix);
}

std::string get_svr_name(int64_t role, std::string_view suffix) {
    const int64_t server = SvrIdfromRole(role);
    return server > 0 ? "[S" + std::to_string(server) + "]" + std::string(suffix) : "";
}
