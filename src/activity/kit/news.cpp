#include "activity/kit/news.h"

#include "common/hub/calendar.h"
#include "common/hub/red_rule.h"
#include "gifts/menu_news.h"

void tell_of_activity(int32_t system, std::initializer_list<int32_t> reds) {
    events().raise(EVN_ACTIVITY, system);
    for (const int32_t red : reds) add_dirty_red(red);
}

/// The server refuses to tell of an event that doesn't run.
AskWhen with_activities(double seconds, int32_t event) {
    return {.in_hall = seconds, .on_new_day = true, .also_on = &EVN_ASK_ACTIVITIES, .only_if = [event] {
                return getActOpenState() && (event == 0 || is_in_its_time(event));
            }};
}
