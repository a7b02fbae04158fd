// What lives beside the views for as long as the client runs.

#include "app/connect_wait.h"
#include "app/events.h"
#include "app/game_notices.h"
#include "app/in_battle.h"
#include "app/in_game.h"
#include "app/text_check.h"
#include "app/update_check.h"
#include "base/times.h"
#include "device/app_life.h"
#include "tests/login/login_test.h"

namespace {

struct ServicesTest : LoginTest {
    ServicesTest() {
        start();
        wait_for([&] { return find("curServer"); });
    }
    void come_back_to_the_app() const {
        events().raise(EVN_IN_BACKGROUND, true);
        events().raise(EVN_IN_BACKGROUND, false);
    }
};

}  // namespace

TEST_F(ServicesTest, OneOverlayKeepsFingersAwayWhileTheLineIsMended) {
    set_battle_run(true);
    create_connect_wait();
    EXPECT_EQ(find("NetRecon"), nullptr);
    set_battle_run(false);
    create_connect_wait();
    create_connect_wait();
    tap("sel");
    EXPECT_EQ(find("flag"), nullptr);
    remove_connect_wait();
    EXPECT_EQ(find("NetRecon"), nullptr);
    tap("sel");
    EXPECT_NE(find("flag"), nullptr);
}

TEST_F(ServicesTest, EveryTextThatIsCheckedHearsItsOwnAnswerOnce) {
    write_file(files / "tables/filter_words.txt", "bad\n");
    std::string heard;
    const auto tell = [&](bool dirty, const std::string& text) {
        heard += (dirty ? "dirty " : "clean ") + text + "; ";
    };
    const Subscription checks[] = {text_safe_check("a BAD word", tell, true), text_safe_check("bad", tell),
                                   text_safe_check("good", tell)};
    text_safe_check("its view has closed", tell).end();
    client->stage().step(2);
    EXPECT_EQ(heard, "dirty a * word; dirty bad; clean good; ");
    EXPECT_FALSE(checks[0]);
}

TEST_F(ServicesTest, NewsWhileThePlayerPlaysAreOfferedAfterTheNextBattle) {
    come_back_to_the_app();
    pass(0.5);
    show_update_msg();
    EXPECT_TRUE(shown->boxes.empty());

    web.set_file("VerInf.csv", "AppVer,ResVer,ResUrl,AppUrl\n1.0.0,200,x,\n");
    come_back_to_the_app();
    ASSERT_TRUE(wait_for([&] {
        show_update_msg();
        return !shown->boxes.empty();
    }));
    press(0);
    EXPECT_EQ(client->run(), Client::kRelaunch);
    show_update_msg();
    press(1);  // not now
    show_update_msg();
    EXPECT_TRUE(shown->boxes.empty());
}

TEST_F(ServicesTest, BackKeyAsksAndPlayersCountAsOnlineEveryHalfHour) {
    client->stage().press_back();
    ASSERT_EQ(shown->boxes.size(), 1u);
    press(1);
    EXPECT_EQ(take_app_request(), AppRequest::Exit);

    const auto reported = [&] { return web.last_report().find("MyKey=RoleLogin") != std::string::npos; };
    ::in_game().on = true;
    begin_online_reports();
    client->stage().step(g_RepPiece - 1);
    EXPECT_FALSE(wait_for(reported, 0.5));
    EXPECT_TRUE(wait_for(reported, 2));
}

TEST(GameNotices, AreShownAtEvenDistancesWhileTheyLast) {
    renew_session();
    const ShownPopups& shown = ShownPopups::plug_in();
    const auto begin = static_cast<int32_t>(get_local_time());
    const auto count_at = [&](int32_t seconds) {
        set_server_time(begin + seconds);
        upadte_all_notice_items();
        upadte_all_notice_items();
        return shown.boxes.size();
    };
    NetNotice notice{.mNotId = 1, .mState = 1, .mPlayNum = 3, .mBeginTM = begin, .mEndTime = begin + 3600, .mNotUI = 1};
    add_notice_items({{notice}});
    EXPECT_EQ(count_at(0), 1u);
    add_notice_items({{notice}});  // as after a break
    EXPECT_EQ(count_at(1199), 1u);
    EXPECT_EQ(count_at(2500), 2u);  // the one at 1200 was missed
    EXPECT_EQ(count_at(3600), 2u);

    notice.mEndTime = begin + 9000;
    add_notice_items({{notice}});
    notice.mState = 0;  // withdrawn
    add_notice_items({{notice}});
    EXPECT_EQ(count_at(3700), 2u);
    renew_session();
}
