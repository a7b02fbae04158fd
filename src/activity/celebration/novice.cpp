#include "activity/celebration/novice.h"

#include "activity/celebration/seven_days.h"
#include "activity/kit/event_time.h"
#include "base/text.h"
#include "common/hub/server_day.h"
#include "player/battle_bag.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/system.h"

namespace {

struct NoviceVisits {
    bool is_login_log = true;
};

NoviceVisits& novice_visits() { return session().get<NoviceVisits>(); }

}  // namespace

bool checkIsOpenActivity() {
    constexpr double kUsualLevel = 5;
    const SystemCsv* row = get_system_cfg(SID_ACT);
    return get_battle_bag().mPlyLvl >= (row ? to_number(row->mShowPara).value_or(kUsualLevel) : kUsualLevel);
}

bool checkKfqdIsOpen() { return celebration().runs(); }

bool checkXSActIsOpen() { return check7DGiftIsOpen() || checkKfqdIsOpen(); }

CelebrationDay day_of_novice_packs() {
    const int32_t past = std::max(get_server_day() - 1, 0);
    CelebrationDay day = celebration().getKFQDData().value_or(CelebrationDay{past / KFQD_DAY + 1, past % KFQD_DAY + 1});
    day.mMonth = std::max(day.mMonth, 1);
    return day;
}

int64_t end_of_novice_packs() {
    return celebration().getKFQDData() ? celebration().end()
                                       : getActEndTime(KFQD_DAY, day_of_novice_packs().mDay).value_or(0);
}

std::optional<TimeWindow> get_novice_pack_time() {
    if (get_novice_gift_list(day_of_novice_packs().mMonth).empty()) return {};
    return TimeWindow{0, end_of_novice_packs()};
}

bool getLoginLog() { return novice_visits().is_login_log; }

void setLoginLog(bool fresh) { novice_visits().is_login_log = fresh; }
