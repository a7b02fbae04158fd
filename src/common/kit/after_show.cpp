#include "common/kit/after_show.h"

#include <algorithm>
#include <map>

#include "app/timers.h"
#include "base/owner.h"
#include "engine/node.h"

namespace {

struct Shows {
    struct Awaited {
        Weak<Node> show;
        std::function<void()> tell;
    };
    std::map<int, Awaited> awaited;
    int numbers = 0;
};
Shows& shows() { return session().get<Shows>(); }

void tell_now(int number) {
    if (auto awaited = shows().awaited.extract(number)) awaited.mapped().tell();
}

void look_for_cut_off() {
    const auto& awaited = shows().awaited;
    const auto cut_off =
        std::ranges::find_if(awaited, [](const auto& one) { return !one.second.show || !one.second.show->shown(); });
    if (cut_off != awaited.end()) tell_now(cut_off->first);
    if (!awaited.empty()) add_common_timer(0.1, look_for_cut_off);
}

}  // namespace

std::function<void()> tell_after(Node& show, std::function<void()> tell) {
    const int number = ++shows().numbers;
    if (shows().awaited.empty()) add_common_timer(0.1, look_for_cut_off);
    shows().awaited[number] = {&show, std::move(tell)};
    return [number] { tell_now(number); };
}
