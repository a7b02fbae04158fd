#include "social/chat/chat.h"

#include "base/clock.h"
#include "common/hub/game_world.h"
#include "common/hub/player_cards.h"
#include "engine/list.h"
#include "player/change_bag.h"
#include "player/events.h"
#include "social/card/player_card.h"
#include "social/chat/chat_ctrl.h"
#include "standin/guild/guild.h"
#include "tables/social/ids.h"
#include "tests/social/social_test.h"

namespace {

std::vector<int64_t> ids_of(const Talk& talk) {
    std::vector<int64_t> ids;
    for (const ChatLine& line : get_chat_ctrl().lines(talk)) ids.push_back(line.mMsgID);
    return ids;
}

void write(std::string_view words) {
    type("Image_input/edit", words);
    tap("Button_fs");
}

TEST_F(SocialTest, TheStripShowsThreeLinesInTheCityAndWelcomesOnceInAWhile) {
    enter();
    EXPECT_FALSE(find("chatMiniPanel"));
    EXPECT_TRUE(find("chatBtn/tipNode"));  // a private line waits
    tap("btmBTN/cityBTN");
    EXPECT_EQ(rows("ListView_34"), 3);
    EXPECT_EQ(text("ListView_34/#2"), "欢迎大家来到青砖要塞！");
    EXPECT_TRUE(find("chatMiniPanel/Image_tip"));

    say(servers, CHAT_WORLD, neighbour(30), "新的一句");
    say(servers, CHAT_KUAFU, neighbour(30), "别处的一句");
    pass(0.2);
    EXPECT_EQ(rows("ListView_34"), 3);
    EXPECT_EQ(text("ListView_34/#2"), name(30) + ": 新的一句");

    say(servers, CHAT_WORLD, neighbour(30), log.channels[CHAT_WORLD].lines.end()[-4].mMsgStr);  // a shared hero
    pass(0.2);
    const Node* shared = find("chatMiniPanel/@我的英雄");
    const Vec2 on_name = shared->to_world({shared->size().w - 20, shared->size().h / 2});
    tap_at({on_name.x / 1080, on_name.y / 1920});
    EXPECT_EQ(text("Image_lvBg/Label_num"), "120");
    go_back();

    for (int i = 0; i < 2; ++i) tap("chatMiniPanel/Button_emoji"), tap("emoji_4");  // no interval holds here
    EXPECT_EQ(asked<JexMsgChatSendMsg>(), 2);
    EXPECT_EQ(log.channels[CHAT_WORLD].lines.back().mMsgStr, "</emoji_4>");
    change_battle_bag().mNick = "新名字";
    events().raise(NAME_UPDATE);
    EXPECT_TRUE(text("ListView_34/#2").starts_with("新名字: "));
    tap("Button_chat");
    EXPECT_TRUE(find("ListView_1"));
    EXPECT_EQ(get_menu_btm_name(), "cityBTN");

    enter_again();
    tap("btmBTN/cityBTN");
    EXPECT_FALSE(sees("欢迎大家来到"));
}

TEST_F(SocialTest, OlderLinesComeByScrollingAndLeaveTheViewWhereItIs) {
    enter();
    open(C_CHAT_ID);
    auto* list = find_as<List>("ListView_1");
    ASSERT_EQ(list->count(), 20);
    EXPECT_EQ(list->offset().y, list->most_offset().y);

    const Node* first = list->row(0);
    list->scroll_to({0, 30}, 0);
    servers.trouble.late = 2;
    drag("ListView_1", Vec2{0, -200});
    pass(1);
    const float place = first->to_world({}).y;
    servers.trouble.late = 0;
    pass(1.5);
    EXPECT_EQ(list->count(), 30);
    EXPECT_EQ(list->index_of(*first), 10);
    EXPECT_NEAR(first->to_world({}).y, place, 1);

    say(servers, CHAT_WORLD, neighbour(2), "下面来了一句");
    pass(0.2);
    EXPECT_NEAR(first->to_world({}).y, place, 1);
    tap("Button_more");
    EXPECT_EQ(list->offset().y, list->most_offset().y);
    EXPECT_FALSE(find("Button_more"));

    tap("ListView_1/@我的英雄");  // beside the name
    const Node* shared = find("ListView_1/@我的英雄");
    const Vec2 on_name = shared->to_world({shared->size().w - 20, shared->size().h / 2});
    tap_at({on_name.x / 1080, on_name.y / 1920});
    EXPECT_EQ(text("Image_attackBg/Label_num"), "9650");
}

TEST_F(SocialTest, ALineIsSentOnceAndTheButtonCountsDownByTheSteadyClock) {
    enter();
    open(C_CHAT_ID);
    type("Image_input/edit", "加微信领奖");
    tap("Button_emoji");
    tap("emoji_3");
    servers.trouble.late = 1;
    tap("Button_fs");
    tap("Button_fs");
    ASSERT_TRUE(wait_until([] { return text("Button_fs") == "发送(5s)"; }));
    EXPECT_EQ(asked<JexMsgChatSendMsg>(), 1);
    EXPECT_EQ(log.channels[CHAT_WORLD].lines.back().mMsgStr, "*领奖</emoji_3>");
    EXPECT_EQ(text("Image_input/edit"), "");

    servers.trouble.late = 0;
    write("太快了");
    EXPECT_EQ(asked<JexMsgChatSendMsg>(), 1);
    const double now = game_clock().device();
    game_clock().set_device(now - 3600);
    pass(5);
    game_clock().set_device(now + 5);
    EXPECT_EQ(text("Button_fs"), "发送");

    servers.on([](const JexMsgChatSendMsg& ask) { return JexMsgChatSendMsgAck{2, ask.mChatType}; });
    tap("Button_fs");
    EXPECT_EQ(text("Image_input/edit"), "太快了");
    EXPECT_TRUE(dimmed("Button_fs"));

    servers.answer_as_usual<JexMsgChatSendMsg>(), pass(5);
    servers.trouble.late = 1;
    tap("Button_fs"), type("Image_input/edit", "下一句"), pass(2);
    EXPECT_EQ(log.channels[CHAT_WORLD].lines.back().mMsgStr, "太快了");
    EXPECT_EQ(text("Image_input/edit"), "下一句") << "the answer leaves what he has begun meanwhile";
}

TEST_F(SocialTest, WhoMayNotWriteIsToldWhy) {
    enter([&] { log.partners.clear(), account.of<Guilds>().own = 0; });
    open(C_CHAT_ID);
    for (const auto& [tab, refusal] : {std::pair{"公会", "请先加入公会"}, {"私聊", "请先选中私聊对象"}}) {
        tap(std::string("ListView_14/@") + tab);
        EXPECT_FALSE(dimmed("Button_fs"));
        write("有人吗");
        EXPECT_EQ(toast(), refusal);
    }
    tap("ListView_14/@系统");
    EXPECT_FALSE(find("Button_fs"));
    EXPECT_EQ(asked<JexMsgChatSendMsg>(), 0);
}

TEST_F(SocialTest, OnlyTheServersLinesHaveColours) {
    enter();
    open(C_CHAT_ID);
    say(servers, CHAT_WORLD, neighbour(20), "<#ff0000>红字<!>");
    say(servers, CHAT_SYSTEM, 0, "灰潮退了<#ff0000>三里<!>。");
    pass(0.5);
    EXPECT_TRUE(sees("<#ff0000>红字<!>"));
    tap("ListView_14/@系统");
    pass(0.5);
    EXPECT_TRUE(sees("灰潮退了三里。"));
}

TEST_F(SocialTest, NoChannelOpensBeforeTheFirstHundredYuan) {
    enter_as_newcomer([&] { account.main_stage = 10; });
    say(servers, CHAT_WORLD, neighbour(20), "谁有空");
    pass(0.3);
    EXPECT_FALSE(find("chatBtn/tipNode")) << "it would call him for ever";
    open(C_CHAT_ID);
    write("有人吗");
    EXPECT_EQ(toast(), "通关主线4关并且累充100元可解锁世界聊天");
    tap("ListView_14/@系统");
    EXPECT_TRUE(find("ListView_1"));
    EXPECT_EQ(asked<JexMsgChatSendMsg>(), 0);
}

TEST_F(SocialTest, APrivateTalkFromACardToItsEnd) {
    without_mood();
    enter([&] { log.partners.clear(); });
    open(C_CHAT_ID);
    say(servers, CHAT_WORLD, neighbour(20), "谁有空");
    pass(0.3);
    tap("ListView_1/?谁有空/head");
    tap("Button_sl");
    EXPECT_EQ(text("ListView_sl/rows/#0/Label_name"), name(20));
    write("我有空");
    EXPECT_EQ(rows("ListView_4"), 1);

    tap("ListView_14/@世界");
    ASSERT_TRUE(wait_for("ListView_14/#4/Image_hd"));
    EXPECT_EQ(text("ListView_14/#4/Label_14"), "1");
    tap("ListView_14/@私聊");
    EXPECT_EQ(rows("ListView_4"), 2);
    EXPECT_FALSE(get_chat_ctrl().has_unread());

    say(servers, CHAT_PRIVATE, neighbour(21), "还有我");
    pass(0.3);
    EXPECT_TRUE(find("ListView_sl/rows/#0/Image_hd"));
    tap("ListView_sl/rows/#1/Button_rem");
    EXPECT_FALSE(log.partners.contains(neighbour(20)));
    EXPECT_TRUE(find("ListView_4/@还有我"));
    tap("ListView_sl/rows/#0/Button_rem");
    EXPECT_EQ(rows("ListView_4"), 0);
}

TEST_F(SocialTest, WhatIsReadAlongIsNotUnread) {
    enter();
    open(C_CHAT_ID), pass(1);
    say(servers, CHAT_WORLD, neighbour(20), "谁有空"), pass(1);
    const int before = asked<JexMsgChatUnreadNumMsg>();
    ASSERT_TRUE(wait_until([&] { return asked<JexMsgChatUnreadNumMsg>() > before; }, 400));  // as for all open windows
    pass(2);
    EXPECT_EQ(get_chat_ctrl().getChatUnreadNum(CHAT_WORLD), 0);
}

TEST_F(SocialTest, PagesAndPushesThatCrossGiveEachLineOnceAndInOrder) {
    enter();
    const auto line = [](int64_t id) { return ChatLine{id, neighbour(1), 0, "第" + std::to_string(id) + "句"}; };
    servers.on([&](const JexMsgChatDataMsg& ask) {
        servers.push(JexMsgChatGetMsgAck{CHAT_WORLD, 0, {line(103), line(104)}});  // overtakes the page
        return JexMsgChatDataMsgAck{CHAT_WORLD, ask.mMsgID, ask.mMsgCount, {line(103), line(102), line(101)}, 1};
    });
    open(C_CHAT_ID);
    EXPECT_EQ(ids_of({CHAT_WORLD}), (std::vector<int64_t>{101, 102, 103, 104}));
    ASSERT_EQ(rows("ListView_1"), 4);
    EXPECT_TRUE(find("ListView_1/#0/@第101句") && find("ListView_1/#3/@第104句"));

    for (int64_t id = 105; id <= 400; ++id) servers.push(JexMsgChatGetMsgAck{CHAT_WORLD, 0, {line(id)}});
    ASSERT_TRUE(wait_until([] { return ids_of({CHAT_WORLD}).back() == 400; }));
    EXPECT_EQ(ids_of({CHAT_WORLD}).front(), 102);
    EXPECT_EQ(rows("ListView_1"), 299);
}

TEST_F(SocialTest, WhatWasSaidDuringABreakIsReadAfterIt) {
    enter();
    ChatLog::Talk& talk = log.partners.begin()->second;
    const auto miss_a_line = [&](const std::string& words) {
        write_line(log, talk, log.partners.begin()->first, words), ++talk.unread;
        reconnect();
    };
    createChatView(CHAT_PRIVATE), pass(0.5), tap("Button_close");
    miss_a_line("你掉线了？");
    EXPECT_TRUE(get_chat_ctrl().has_unread());
    createChatView(CHAT_PRIVATE), pass(0.5);
    EXPECT_TRUE(find("ListView_4/@你掉线了？"));
    write_line(log, log.channels[CHAT_WORLD], neighbour(30), "刚才真热闹");
    miss_a_line("又掉了？");
    EXPECT_TRUE(find("ListView_4/@又掉了？"));
    EXPECT_EQ(rows("ListView_4"), std::ssize(talk.lines));
    EXPECT_FALSE(get_chat_ctrl().has_unread());
    tap("Button_close"), tap("btmBTN/cityBTN");
    EXPECT_EQ(text("ListView_34/#2"), name(30) + ": 刚才真热闹");
}

TEST_F(SocialTest, ANewGuildHasATalkOfItsOwn) {
    enter();
    createChatView(CHAT_GUILD), pass(0.5);
    ASSERT_GT(rows("ListView_3"), 0);
    expel_player(servers), pass(0.3);
    EXPECT_EQ(rows("ListView_3"), 0);
    tap("Button_close");
    join_guild(servers, account.of<Guilds>().all[2], account.role_id), pass(0.3);
    createChatView(CHAT_GUILD), pass(0.5);
    EXPECT_EQ(rows("ListView_3"), 0);
}

TEST_F(SocialTest, WhatOthersWriteStaysPlainAndInItsBox) {
    enter([&] { find_person(account, neighbour(7))->mStrNick = "<#f00>\n\xff" + std::string(900, 'W'); });
    open(C_CHAT_ID);
    const auto* list = find_as<List>("ListView_1");
    for (const std::string& words :
         {std::string("<200><img kit/ground.png>{0xFF0000红}"), std::string(4000, 'W'), std::string(500, '\n'),
          std::string("\xe4\xb8"), std::string(), std::string(R"(<<{"TypeI":1,"Names":7,"CfgID":-1}>>)")}) {
        say(servers, CHAT_WORLD, neighbour(7), words);
        pass(0.2);
        Node& row = *list->row(list->count() - 1);
        EXPECT_LT(row.size().h, 1200);
        for (const char* part : {"Image_bg", "Label_name"}) EXPECT_LT(row.find(part)->size().w, 640) << part;
    }
    EXPECT_TRUE(find("ListView_1/@<200><img kit"));

    say(servers, CHAT_WORLD, neighbour(7), "<goto_1>");
    pass(0.2);
    tap("ListView_1/@点击前往");
    EXPECT_FALSE(find("ListView_1"));
}

TEST_F(SocialTest, AWeaponOnAForgedCardStaysOne) {
    enter();
    open(C_CHAT_ID);
    say(servers, CHAT_WORLD, neighbour(7),
        R"(<<{"TypeI":1,"CfgID":10105,"Level":1,"Grade":1,"WakeL":0,"Names":"谁都能写这样一行","Equip":)"
        R"([{"Key":1,"Val":501033,"mDmDLv":1,"mGrade":1}]}>>)");
    pass(0.2);
    tap("ListView_1/@谁都能写");
    tap("Image_equipBg1/cell");
    EXPECT_TRUE(sees("部位：")) << describe_screen();
}

TEST_F(SocialTest, CardsAreAskedForInSlicesAndOnlyOnce) {
    enter();
    std::vector<size_t> slices;
    servers.on([&](const JexMsgPlayerListInfo& ask) {
        slices.push_back(ask.mUidList.size());
        JexMsgPlayerListInfoACK cards;
        for (const int64_t id : ask.mUidList) cards.mUserInfoList.push_back({.mUid = id});
        return cards;
    });
    std::vector<int64_t> crowd;
    for (int64_t id = 1; id <= 230; ++id) crowd.push_back(id);
    for (int i = 0; i < 2; ++i) player_cards().want(crowd);
    pass(0.2);
    std::ranges::sort(slices);
    EXPECT_EQ(slices, (std::vector<size_t>{30, 100, 100}));
    EXPECT_TRUE(player_cards().find(230));
}

}  // namespace
