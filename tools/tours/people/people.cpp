// Chat, friends, mail, the profile and the monument.

#include "common/hub/game_world.h"
#include "common/hub/tab_scene.h"
#include "social/card/player_card.h"
#include "standin/bag.h"
#include "standin/neighbours.h"
#include "standin/social/social.h"
#include "tables/item_kinds.h"
#include "tables/profile/ids.h"
#include "tables/ranking/ids.h"
#include "tables/social/ids.h"
#include "tools/tours/tour.h"

namespace {

void walk_through_chat() {
    open_system(C_CHAT_ID);
    take_picture("chat_world");
    type("Image_input/edit", "大家好，我是新来的");
    tap("Button_emoji");
    tap("emoji_2");
    take_picture("chat_emoji");
    tap("Button_fs");
    say(stand_in(), CHAT_WORLD, kFirstNeighbour + 6, "欢迎！酒馆今天有活动<goto_1>");
    for (const char* news : {"瞭望塔来报：东边的灰潮退了三里，今夜宜出城。城门照常在四点换岗。",
                             "钟楼敲响了：小城主 升到了 60 级。", "驿站提醒：信件会过期，附件请早些收下。"})
        say(stand_in(), CHAT_SYSTEM, 0, news);
    pass(0.5);
    take_picture("chat_sent");
    for (const auto& [tab, picture] :
         {std::pair{"系统", "chat_system"}, {"跨服", "chat_far"}, {"公会", "chat_guild"}}) {
        tap(std::string("ListView_14/@") + tab);
        take_picture(picture);
    }
    say(stand_in(), CHAT_PRIVATE, kFirstNeighbour + 9, "在吗？");
    tap("ListView_14/@私聊");
}

void walk_through_friends() {
    open_system(SID_FRIEND);
    tap("ListView_39/rows/#0/Button_send");
    pass(2);
    take_picture("friends");
    tap("Button_manager");
    take_picture("friends_add");
    tap("tabs/@好友申请");
    take_picture("friends_applications");
    tap("tabs/@删除好友");
    take_picture("friends_delete");
    tap("tabs/@黑名单");
}

void open_card_of_a_friend() {
    createPlayerInfoView(kFirstNeighbour + 1);
    pass(0.5);
}

void open_settings_window() {
    open_system(SID_USER);
    tap("btn3");
}

void open_first_board() {
    open_system(SID_WZFB);
    tap("item_2");
    pass(0.5);
}

const bool people_visits[] = {
    tour.visit("chat_strip",
               [] {
                   switch_bottom_button("cityBTN");
                   pass(0.5);
                   take_picture("chat_strip_lines");
                   tap("chatMiniPanel/Button_emoji");
                   take_picture("chat_strip_emoji");
                   tap("chatMiniPanel/emoji_9");
               }),
    tour.visit("chat_private", walk_through_chat),
    tour.visit_prepared(
        "chat_read_only", [](StandIn& servers) { servers.account.main_stage = 10; }, [] { open_system(C_CHAT_ID); }),
    tour.visit("friends_black_list", walk_through_friends),
    tour.visit("player_card", open_card_of_a_friend),
    tour.visit("player_report", [] { open_card_of_a_friend(), tap("Button_jb"), tap("CheckBox_2"); }),
    tour.visit("player_hero", [] { open_card_of_a_friend(), tap("heroes/hero1"); }),
    tour.visit("mail", [] { open_system(SID_MAIL); }),
    tour.visit("mail_letter", [] { open_system(SID_MAIL), tap("list/rows/#0"); }),
    tour.visit("mail_of_a_neighbour", [] { open_system(SID_MAIL), tap("list/rows/#9"); }),
    tour.visit("profile", [] { open_system(SID_USER); }),
    tour.visit("profile_hero", [] { open_system(SID_USER), tap("heroes/hero1"); }),
    tour.visit("profile_avatars", [] { open_system(SID_USER), tap("btn_gear"), tap("rows/#1/face_2"); }),
    tour.visit("profile_frames", [] { open_system(SID_USER), tap("btn_gear"), tap("tabs/@头像框"); }),
    tour.visit("profile_rename", [] { open_system(SID_USER), tap("change"); }),
    tour.visit("profile_gift_code", [] { open_system(SID_USER), tap("btn2"); }),
    tour.visit("profile_settings", open_settings_window),
    tour.visit("profile_more_settings", [] { open_settings_window(), tap("other"); }),
    tour.visit(
        "profile_level_up", [] { change_item(stand_in(), ITM_MY_EXP, 18'000), wait_for("lvAni"); }, 1.5),
    tour.visit("rank_monument", [] { open_system(SID_WZFB); }),
    tour.visit("rank_board", open_first_board),
    tour.visit("rank_milestones", [] { open_first_board(), tap("Button_reward"); }),
};

}  // namespace
