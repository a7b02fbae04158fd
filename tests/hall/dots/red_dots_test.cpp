#include "standin/red_dots/red_dots.h"

#include "common/hub/red_dot.h"
#include "net/packet_mgr.h"
#include "protocol/bag.h"
#include "tables/profile/ids.h"
#include "tables/red_dot.h"
#include "tests/game_test.h"

using HallDots = GameTest;

TEST_F(HallDots, EveryWidgetThatTheTableNamesBearsItsMark) {
    enter();
    tap("btmBTN/cityBTN");
    for (const RedCsv& row : get_red_data()) {
        if (row.mClassN != "QvMainCity" && row.mClassN != "QvBarRight") continue;
        setRedDotStateEx(row.mRedId, true);
        EXPECT_TRUE(find(row.mWidGetN + "/redNdNa")) << row.mRedId;
    }
}

TEST_F(HallDots, TheServerHearsWhenWhatItLitGoesOut) {
    enter_as_newcomer();
    EXPECT_FALSE(getRedDotState(RID_USER_201010));
    JexSendMsgToS(JexGMMsg{account.role_id, GM_HEAD_FRAME, {10003}});
    pass(0.3);
    EXPECT_TRUE(getRedDotState(RID_USER_201010));
    setRedDotState(RID_USER_201030, false);
    pass(0.3);
    EXPECT_FALSE(getRedDotState(RID_USER_201010));
    EXPECT_FALSE(account.of<RedNews>().systems.contains(50500));
}
