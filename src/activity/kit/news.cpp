#include "activity/kit/news.h"

#include "common/hub/red_rule.h"

void tell_of_activity(int32_t system, std::initializer_list<int32_t> reds) {
    events().raise(EVN_ACTIVITY, system);
    for (const int32_t red : reds) add_dirty_red(red);
}
