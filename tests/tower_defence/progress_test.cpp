#include "player/little_game.h"
#include "tower_defence/tower_progress.h"

TEST_F(LittleGame, DailyBoxOfTowerDefence) {
    hear_tower_messages(world);
    note_red_dots();
    receive(JexMsgTowerDefDataMsgAck{0, {{1, 2}}, {}, 0});
    EXPECT_EQ(heard, "");
    receive(JexMsgTowerDefDataMsgAck{0, {{2, 3}}, {8}, 1});
    EXPECT_EQ(heard, "403001 400000 ");
    EXPECT_TRUE(get_tower_data_mgr().has_full_star_level());
    EXPECT_EQ(get_tower_data_mgr().get_prize_sta(8), 1);
    receive(TdMsgSCFullStar{0, TD_OPT_SELECT, REWARD_TAKEN, 60});
    EXPECT_FALSE(td_red_can_join());
    receive(TdMsgSCFullStar{0, TD_OPT_SELECT, REWARD_READY, 60});
    EXPECT_TRUE(td_red_can_join());
}
