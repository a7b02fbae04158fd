#pragma once

#include "device/http.h"
#include "device/web_service.h"
#include "standin/web.h"
#include "tests/game_test.h"

/// The game with its web service, for purchases that are played by touches. Who only needs a product delivered says
/// `pay_for` (standin/till.h).
class PayingTest : public GameTest {
public:
    WebService web{account};

    /// Until the web service has answered everything, the game server has delivered, and the screen can be touched. Who
    /// is asked whether his balance may pay says yes.
    static void settle() {
        await_web();
        if (sees(kAsks)) tap("Button_sure"), await_web();
    }
    static void await_web() {
        EXPECT_TRUE(hands::wait_until([] { return http_requests_under_way() == 0; }));
        pass(1.1);
    }
    static constexpr const char* kAsks = "是否继续购买";

protected:
    PayingTest() { find_web_service(); }
    /// Once more after `enter_again`.
    void find_web_service() {
        web_identity().base_url = web.address();
        web_identity().sign_key = WebService::sign_key();
    }
};
