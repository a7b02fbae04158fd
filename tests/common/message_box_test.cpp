#include "common/popups/message_box.h"

#include "app/connect_wait.h"
#include "app/remind_once.h"
#include "base/log.h"
#include "common/hub/new_day.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "device/app_life.h"
#include "device/settings.h"
#include "engine/button.h"
#include "engine/label.h"
#include "tables/item.h"
#include "tests/common/windows_test.h"

namespace {

struct MessageBoxTest : WindowsTest {
    std::string heard;
    BoxButton button(std::string name) {
        return {.name = name, .on_click = [this, name] { heard += name; }};
    }
    std::string title() const {
        const auto* label = dynamic_cast<const Label*>(find("txt_title"));
        return label ? label->text() : "";
    }
};

}  // namespace

TEST_F(MessageBoxTest, EachWayOutCallsItsOwnButton) {
    const struct {
        const char *touched, *heard;
    } ways[] = {{"btn_ok", "yes"}, {"btn_cancel", "no"}, {"btn_close", "later"}, {"", "no"}};
    for (const auto& way : ways) {
        heard.clear();
        popups().openTipBox({.text = "?", .buttons = {button("yes"), button("no")}, .cross = button("later")});
        if (*way.touched) {
            (void)tap(way.touched);
        } else {
            tap_outside();
        }
        EXPECT_EQ(heard, way.heard);
        EXPECT_FALSE(find("Panel_4"));
    }
    popups().openTipBox({.text = "?", .buttons = {{}, button("no")}, .cross = BoxButton()});
    heard.clear();
    tap("btn_close");
    EXPECT_EQ(heard, "no");
    popups().openTipBox({.text = "!", .buttons = {button("yes")}, .locked = true});
    tap_outside();
    EXPECT_TRUE(find("Panel_4"));
    EXPECT_FALSE(find("btn_cancel"));
}

TEST_F(MessageBoxTest, AQuestionEndsWithTheDayAndAnswersNothing) {
    for (const bool question : {true, false}) {
        popups().openTipBox({.text = "?", .buttons = std::vector(question ? 2u : 1u, button("any"))});
        events().raise(EVN_NEW_DAY);
        EXPECT_EQ(find("Panel_4") == nullptr, question);
    }
    EXPECT_EQ(heard, "");
}

TEST_F(MessageBoxTest, BoxesAndToastsAreInTheMiddleOfEveryScreen) {
    for (const Size frame : {Size{1080, 2340}, Size{750, 1334}, Size{1536, 2048}, Size{1920, 1080}}) {
        root->remove();
        root = &tree.root().add(make_node<DORoruSCN>(frame));
        popups().openTipBox({.text = "one\ntwo\nthree\nfour\nfive", .buttons = {button("yes"), button("no")}});
        show_tips_pop("!");
        for (const Node* shown : {find("Panel_4"), find("msg")}) {
            const Vec2 middle = shown->to_world({shown->size().w / 2, shown->size().h / 2});
            EXPECT_LT((middle - Vec2{frame.w / 2, frame.h / 2}).length(), 1.5) << shown->name() << " in " << frame.w;
        }
    }
}

TEST_F(MessageBoxTest, CallbackMayDoWhateverItLikesToItsBox) {
    const auto ask = [this](std::function<void()> on_click) {
        popups().openTipBox({.title = "first", .text = "?", .buttons = {{.on_click = std::move(on_click)}}});
        EXPECT_TRUE(tap("btn_ok"));
    };
    ask([] { popups().openTipBox({.title = "second", .text = "!"}); });
    EXPECT_EQ(title(), "second");

    ask([] { RunWaitLock({.text = "loading"}); });
    EXPECT_EQ(title(), "");
    EXPECT_TRUE(find("JexWaitLock"));

    ask([] { LCRestartClient(); });  // between two frames, not here
    EXPECT_EQ(title(), "");
    EXPECT_EQ(take_app_request(), AppRequest::Restart);

    ask([this] { root->remove(); });  // as when the session ends
    EXPECT_FALSE(get_dororu_scene());
    popups().openTipBox({.text = "nobody sees this"});
}

TEST_F(MessageBoxTest, TheOnlyWayOnOutlastsOtherBoxesAndWaits) {
    popups().openTipBox({.text = "!", .buttons = {button("old")}, .locked = true, .stays = true});
    popups().openTipBox({.text = "!", .buttons = {button("relogin")}, .locked = true, .stays = true});
    RunWaitLock({});
    popups().openTipBox({.text = "leave?", .buttons = {button("leave "), button("stay ")}});
    tap_outside();
    tap("btn_ok");
    EXPECT_EQ(heard, "stay relogin");
    EXPECT_FALSE(find("btn_ok"));
}

TEST_F(MessageBoxTest, ConfirmedChoiceIsKeptAndAnotherIsNot) {
    const auto ask = [](bool once) {
        popups().openTipBox({.text = "?",
                             .buttons = {{.on_click = [] {}}, {}},
                             .memory = BoxMemory{.key = "ASK", .text = "don't ask", .this_run_only = once}});
    };
    LCSetUserCfgInt("ASK", 0);
    ask(true);
    tap("CheckBox_gou");
    tap("btn_cancel");
    EXPECT_FALSE(is_tip_skip("ASK"));
    ask(true);
    tap("CheckBox_gou");
    tap("btn_ok");
    EXPECT_TRUE(is_tip_skip("ASK"));
    EXPECT_EQ(LCGetUserCfgInt("ASK"), 0);
    ask(false);
    tap("CheckBox_gou");
    tap("btn_ok");
    EXPECT_EQ(LCGetUserCfgInt("ASK"), 1);
}

TEST_F(MessageBoxTest, DelayedButtonCountsDownBeforeItWorks) {
    popups().openTipBox({.text = "?", .buttons = {{.name = "A", .on_click = [this] { heard += "A"; }, .delay = 3}}});
    const auto* button = dynamic_cast<Button*>(find("btn_ok"));
    std::string seen = button->title_text();
    for (int second = 0; second < 4; ++second) {
        tap("btn_ok");
        tick(1);
        seen += " " + button->title_text();
    }
    EXPECT_EQ(seen, "A(3s) A(2s) A(1s) A(0s) A");
    EXPECT_EQ(heard, "");
    tap("btn_ok");
    EXPECT_EQ(heard, "A");
}

TEST_F(MessageBoxTest, BoxIsNeverBehindALock) {
    for (const TouchLock lock : {TouchLock::Moment, TouchLock::Channel, TouchLock::Battle}) {
        lock_global_touch(lock);
        lock_global_touch(lock);
        popups().openTipBox({.text = "?", .buttons = {button("yes")}});
        tick(0.6);
        tap("btn_ok");
    }
    EXPECT_EQ(heard, "yesyesyes");
}

TEST_F(MessageBoxTest, WaitLockCallsOnlyWhenItsTimeIsUp) {
    RunWaitLock({.seconds = 1, .late = [this] { heard += "first"; }});
    RunWaitLock({.seconds = 1, .late = [this] {
                     heard += "late";
                     RunWaitLock({.seconds = 1, .late = [this] { heard += " again"; }});
                 }});
    tick(1.1);
    EXPECT_EQ(heard, "late");
    EXPECT_TRUE(find("JexWaitLock"));  // the one that the callback started
    tick(1);
    EXPECT_EQ(heard, "late again");
    EXPECT_FALSE(find("JexWaitLock"));
    RunWaitLock({.seconds = 1, .late = [this] { heard += "!"; }});
    EndWaitLock();
    tick(2);
    EXPECT_EQ(heard, "late again");
}

TEST_F(MessageBoxTest, WhileTheLineIsAwayOnlyThatIsSaid) {
    create_connect_wait();
    lock_global_touch(TouchLock::Battle);
    tick(1);
    const Node& plate = *find("GlobalBatTch")->children().front();
    EXPECT_FALSE(plate.visible());
    remove_connect_wait();
    tick(0.2);
    EXPECT_TRUE(plate.visible());
}

TEST_F(MessageBoxTest, ForgottenLockFreesTheGameInTheEnd) {
    const LogCapture log;
    lock_global_touch(TouchLock::Battle);
    tick(31);
    EXPECT_FALSE(find("GlobalBatTch"));
    EXPECT_TRUE(log.has("GlobalBatTch"));
}

TEST_F(MessageBoxTest, BuyerGetsWhatHeChoseWithinHisLimit) {
    table_of<JXItemCsv>().load();
    int64_t bought = 0;
    const BoxPurchase tickets{.goods = ItemDT{.mCfgID = 100002},
                              .price = {.mCfgID = 100001, .mCount = 50},
                              .allowed = [](int64_t count) { return count <= 3; },
                              .on_buy = [&](int64_t count) { bought = count; }};
    const struct {
        const char* steps;
        int64_t bought;
    } cases[] = {{"", 1}, {"++", 3}, {"+++++", 3}, {"-", 1}, {"++-", 2}};
    for (const auto& [steps, expected] : cases) {
        openFuncBox({.buttons = {{}, {}}}, tickets);
        for (const char* step = steps; *step; ++step) tap(*step == '+' ? "add" : "sub");
        tap("btn_ok");
        EXPECT_EQ(bought, expected) << steps;
    }
}

TEST_F(MessageBoxTest, ToastsLeaveEachOtherReadable) {
    for (const char* words : {"gold", "gems", "gems", "gems"}) {
        show_pop_tips(words);
        tick(0.2);
    }
    std::vector<Rect> grounds;
    for (const auto& toast : root->layer(Layer::Message).children()) {
        if (toast->name() == "toast") grounds.push_back(toast->bounding_box());
    }
    ASSERT_EQ(grounds.size(), 2u) << "the same words are said once";
    EXPECT_GE(grounds[0].y, grounds[1].y + grounds[1].h);
}
