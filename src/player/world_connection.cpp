#include "player/world_connection.h"

#include "base/game_text.h"
#include "net/connection.h"
#include "player/change_bag.h"
#include "player/hand_downs.h"
#include "player/popups.h"
#include "protocol/login.h"

WorldConnection::WorldConnection(WorldLink& world) : world_(world) {
    node_.on([this](const MsgRepeatAcSC& end) { server_ends(end.mTypeOP == 1); });
    node_.on([this](const JxMsgLgnBlockSC& reply) {
        if (world_.in_game()) entered(reply.mRet);
    });
    battles_ = events().on(EVN_BAT_SCENE, [this](const bool& over) {
        in_battle_ = !over;
        if (over) battle_over();
    });
}

void WorldConnection::server_ends(bool server_closes) {
    jex_net().ShutdownAll();
    world_.recv_repeat_login();
    // The result of a battle can't come any more, but the player may see its end.
    closed_in_battle_ = server_closes && in_battle_;
    if (closed_in_battle_) return;
    events().raise(EVN_REPEAT_EVN);
    const auto say_why = [this, server_closes] { show_server_stop_msg(server_closes); };
    if (!server_closes || !AFTER_BATTLE_RESULT.ask(say_why)) say_why();
}

void WorldConnection::battle_over() {
    if (std::exchange(closed_in_battle_, false)) show_server_stop_msg(true);
}

void WorldConnection::show_server_stop_msg(bool server_closes) {
    events().raise(EVN_GUIDE_CLOSE);
    const std::string text = server_closes ? get_game_text(1090, "服务器已停服维护, 请稍后再来")
                                           : get_game_text(1087, "您的账号在异地登录, 请检查账号安全性");
    const auto leave = [this, server_closes] { world_.return_to_login(server_closes ? "ServerClosed" : "Relogin"); };
    popups().openTipBox({.text = text, .buttons = {{.on_click = leave}}, .locked = true, .stays = true});
}

void WorldConnection::entered(int code) {
    world_.remove_connect_wait();
    if (code != 1) return world_.show_login_er_msg(code, get_game_text(1080, "重链接失败, 请稍候再试"));
    change_battle_bag().begin_lists();
    get_packet_mgr().resend_failed();
    events().raise(EVN_RECONNECTED);
    world_.update_data_from_server();
}
