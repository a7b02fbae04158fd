#include "activity/celebration/novice.h"

#include "activity/celebration/seven_days.h"
#include "activity/celebration/state.h"
#include "base/text.h"
#include "player/battle_bag.h"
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

bool getLoginLog() { return novice_visits().is_login_log; }

void setLoginLog(bool fresh) { novice_visits().is_login_log = fresh; }
