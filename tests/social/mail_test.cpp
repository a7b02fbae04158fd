#include "social/mail/mail_box.h"
#include "tables/item_kinds.h"
#include "tables/social/ids.h"
#include "tests/social/social_test.h"

namespace {

TEST_F(SocialTest, TheBoxComesInPagesAndIsEmptiedByTwoButtons) {
    enter();
    const int64_t gold = owned(ITM_MY_GOLD);
    tap("btmBTN/cityBTN");
    EXPECT_TRUE(find("mailBTN/redNdNa"));
    tap("mailBTN");
    pass(0.3);
    go_back();
    pass(0.3);
    EXPECT_TRUE(find("mailBTN/redNdNa"));  // the gifts still wait
    const int pages = asked<JexMsgMailListSend>();
    tap("mailBTN");
    EXPECT_EQ(rows("list/rows"), 10);
    EXPECT_TRUE(find("list/rows/#0/exTag"));  // five things
    scroll_to_end("list/rows");
    pass(0.5);
    EXPECT_EQ(rows("list/rows"), 13);
    EXPECT_EQ(asked<JexMsgMailListSend>(), pages + 2);

    tap("list/rows/#9");
    EXPECT_EQ(text("txt_3"), name(3));
    EXPECT_FALSE(find("btn_1"));
    tap("btn_2");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GOLD), gold + 8'888);
    tap("btn_1");
    EXPECT_FALSE(find("panel_email"));
    EXPECT_EQ(rows("list/rows"), 12);

    tap("btn_all_get");
    EXPECT_TRUE(close_rewards());
    tap("btn_all_get");
    EXPECT_EQ(toast(), "没有可领取的邮件");
    tap("btn_all_del");
    EXPECT_TRUE(find("panel_mail/empty"));
    go_back();
    EXPECT_FALSE(find("mailBTN/redNdNa"));
    open(SID_MAIL);
    EXPECT_EQ(rows("list/rows"), 0);
}

TEST_F(SocialTest, OnePageIsAskedForAtATimeUntilNothingNewComes) {
    enter();
    int answers = 0;
    servers.on([&](const JexMsgMailListSend&) {
        const int32_t id = 9 - std::min(answers++, 2);
        servers.push(JexMsgMailListResult{.isEnd = MAIL_MORE, .mSystemMails = {{id, 7}}});
        return JexMsgMailListResult{.isEnd = MAIL_LAST, .mPlayerMails = {{.mMailId = id}}};
    });
    servers.trouble.late = 0.5;
    open(SID_MAIL);
    for (int i = 0; i < 10; ++i) events().raise(MAIL_CHANGED), pass(0.3);  // the last row is filled again and again
    EXPECT_EQ(answers, 4);
    EXPECT_EQ(rows("list/rows"), 6);
}

TEST_F(SocialTest, WhoClaimsAnOldMailStillGetsThePagesOfThoseHeHasRead) {
    enter([&] {
        mails = {};
        for (int i = 0; i < 10; ++i) send_mail(servers, 6, {}, {{ITM_MY_GEMS, 1}});
        for (int i = 0; i < 12; ++i) send_mail(servers, 7, {}, {}), mails.system.back().mState = M_READ;
    });
    servers.trouble.late = 0.5;
    open(SID_MAIL), pass(0.2);
    tap("list/rows/#4"), pass(0.5);
    tap("btn_2"), close_rewards();
    tap_outside();
    servers.trouble.late = 0;
    for (int pages = 0; pages < 2; ++pages) scroll_to_end("list/rows"), pass(0.5);
    EXPECT_EQ(rows("list/rows"), 22);
}

TEST_F(SocialTest, ALetterThatComesMeanwhileStandsWhereAFreshBoxHasIt) {
    for (const int held : {0, 1, 12}) {
        SCOPED_TRACE(held);
        enter([&] {
            mails = {};
            for (int i = 0; i < held; ++i) send_mail(servers, 7, {}, {});
        });
        open(SID_MAIL), pass(1);
        send_mail(servers, 6, {}, {{ITM_MY_GEMS, 1}}), pass(1.5);
        const std::string kept = text("list/rows/#0");
        scroll_to_end("list/rows"), pass(0.5);
        EXPECT_EQ(rows("list/rows"), held + 1);
        go_back(), open(SID_MAIL), pass(1);
        EXPECT_EQ(text("list/rows/#0"), kept);
        go_back();
    }
}

TEST_F(SocialTest, ABoxThatDoesNotComeSaysSoAndCanBeLeft) {
    without_mood();
    enter();
    servers.on([](const JexMsgMailListSend&) {});
    open(SID_MAIL);
    pass(5);
    EXPECT_EQ(toast(), "拉取邮件失败");
    EXPECT_FALSE(find("empty")) << "nobody knows";
    servers.on([](const JexMsgMailListSend&) {
        return JexMsgMailListResult{.isEnd = MAIL_LAST, .mPlayerMails = {{.mMailId = 5}}};
    });
    EXPECT_TRUE(wait_for("list/rows/#0", 6));
    EXPECT_TRUE(go_back());
}

TEST_F(SocialTest, ALetterWithoutItsTemplateStillGivesItsThings) {
    enter([&] {
        mails = {};
        send_mail(servers, 9999, {}, {{ITM_MY_GEMS, 1}});
    });
    open(SID_MAIL);
    servers.push(JexMsgMailReadResult{.mMailId = 77});  // of no mail that is held
    pass(0.2);
    EXPECT_FALSE(find("panel_email"));
    tap("list/rows/#0");
    EXPECT_EQ(text("txt_d"), "      lostMail: 9999");
    EXPECT_TRUE(find("btn_2") && !find("btn_1"));
}

TEST_F(SocialTest, ALettersWordsAreFilledInLiterally) {
    enter([&] { account.nick = "甲：乙"; });
    const Mail mail(SystemMail{.mCfgID = 10, .mConPara = {"%s：", "stage"}});
    EXPECT_EQ(mail.greeting, "甲：乙大人:");
    EXPECT_TRUE(mail.mContent.starts_with("%s：日，你在关卡进度榜中")) << mail.mContent;
    EXPECT_EQ(Mail(PlayerMail{}).mSender, "要塞驿站");
}

}  // namespace
