#include "tests/hands/gate.h"

#include "base/server_name.h"
#include "common/hub/game_world.h"
#include "game.h"
#include "login/game_server.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "player/profile.h"
#include "protocol/catalogue.h"
#include "protocol/login.h"
#include "standin/server.h"
#include "tables/load_steps.h"
#include "tests/hands/hands.h"

void hands::set_up_game(StandIn& servers) {
    load_all_tables();
    add_all_messages(get_packet_mgr().catalogue);
    create_battle_bag();
    servers.plug_in();
    add_features();
}

bool hands::pass_gate(StandIn& servers) {
    get_qvlogin_inf().user_id = servers.account.user_id;
    get_qvlogin_inf().role_id = servers.account.role_id;
    get_qvlogin_inf().mLastSvrNm = std::to_string(servers.account.server_id) + "区";
    set_cur_svrid(servers.account.server_id);
    const Subscription welcome = wait_for_message([](const JxMsgLgnBlockSC& login) {
        take_profile(login);
        enter_game_world();
    });
    NtfConnectGameServer("127.0.0.1", 1);
    return wait_until(get_battle_world);
}

bool hands::await_hall() {
    if (!wait_until(is_data_update)) return false;
    pass(1.5);
    return true;
}
