#pragma once

#include "app/root_node.h"
#include "base/clock.h"
#include "base/text.h"
#include "common/hub/game_world.h"
#include "engine/label.h"
#include "engine/stage.h"
#include "hall/world.h"
#include "login/game_server.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/login.h"
#include "tests/game_test.h"

/// The hall's tests also look behind the screen.
struct HallTest : GameTest {
    DORoruSCN* root = get_dororu_scene();

    void enter_hall() {
        pass_gate();
        pass(2);
        ASSERT_TRUE(is_data_update());
    }
};
