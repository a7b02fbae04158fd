#include "app/remind_once.h"

#include <set>

#include "base/owner.h"

namespace {

struct OneRmbKey {
    std::set<std::string, std::less<>> skipped;
    bool crystal_tip = false;
};

}  // namespace

bool is_tip_skip(std::string_view key) { return session().get<OneRmbKey>().skipped.contains(key); }

void set_tip_skip(std::string_view key, bool skip) {
    auto& skipped = session().get<OneRmbKey>().skipped;
    if (skip) {
        skipped.emplace(key);
    } else {
        skipped.erase(std::string(key));
    }
}

BoxMemory create_skip_args(std::string_view key) {
    return {.key = std::string(key), .text = "本次登录不再提醒", .this_run_only = true};
}

bool& AUTO_OPEN_CRYSTAL_TIPS() { return session().get<OneRmbKey>().crystal_tip; }
