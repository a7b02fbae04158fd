#include "login/role_name.h"

#include "base/random.h"
#include "base/server_name.h"
#include "tables/nickname.h"

namespace {

constexpr int kNamesOfTable = 6;

}  // namespace

std::string get_random_char(int count) {
    constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    std::string text = "!";
    for (int i = 0; i < count; ++i) text += kLetters[static_cast<size_t>(LCRandAB(0, kLetters.size() - 1))];
    return text;
}

std::string draw_role_name(int attempt) {
    const std::string name = attempt > kNamesOfTable ? "" : get_random_nickStr();
    return name.empty() ? "G" + std::to_string(get_cur_svrid()) + get_random_char(6) : name;
}
