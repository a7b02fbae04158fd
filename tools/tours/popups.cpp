// Boxes, tips and waiting, in every state that players meet.

#include "app/view.h"
#include "common/locks.h"
#include "common/message_box.h"
#include "common/toast.h"
#include "tables/item.h"
#include "tables/unit.h"
#include "tour.h"

namespace {

const std::string kLong =
    "亲爱的城主，为了让灰潮退得更远，王城将在今晚{0xFFC93C23:00}至次日{0xFFC93C01:30}加固城墙。\n\n"
    "加固期间所有城门关闭，远征的队伍会自动回到营地，已经派出的任务不受影响。"
    "完工以后，每位城主都会在邮箱里收到一份谢礼：{0x6FE36A钻石三百枚、酒馆的招募令两张}，请在三日内领取。";

std::vector<Reward> some_things(size_t count, bool with_heroes = false) {
    std::vector<Reward> things;
    if (with_heroes) {
        for (const JXUnitDT* unit : get_unit_kind_data(OBJT_HERO)) {
            if (things.size() >= count / 3) break;
            things.push_back(
                {.what = HeroDT{.mCfgID = unit->mUnitID, .mColor = 2 + static_cast<int>(things.size()) * 3}});
        }
    }
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        if (things.size() >= count) break;
        things.push_back({.what = ItemDT{.mCfgID = item.mItemID, .mCount = 3 + 70 * static_cast<int>(things.size())}});
    }
    return things;
}

struct KitLayout {
    static constexpr auto kLayout = "kit_sample";
    void bind(Binder&) {}
};
struct KitView : QVBaseUI {
    KitView() { load<KitLayout>(); }
};

/// Over a screen, as players see it.
bool visit(const char* name, std::function<void()> open, double seconds = 1) {
    return tour.visit(
        name,
        [open = std::move(open)] {
            EndWaitLock();
            show_view(Layer::Main, make_node<KitView>());
            open();
        },
        seconds);
}

bool text_box(const char* name, MessageBox box) {
    return visit(name, [box = std::move(box)] { popups().openTipBox(box); });
}

const bool boxes[] = {
    text_box("box_text_short", {.text = "网络中断，请重新登录", .buttons = {{}}, .locked = true}),
    text_box("box_text_question", {.title = "刷新",
                                   .text = "是否花费{0xFFC93C300钻石}刷新当前任务？",
                                   .buttons = {{}, {}},
                                   .memory = BoxMemory{.key = "TOUR", .text = "本次登录不再提醒"}}),
    text_box("box_text_long", {.title = "公告", .text = kLong, .buttons = {{.name = "知道了"}}}),
    text_box("box_text_endless",
             {.title = "公告", .text = kLong + "\n\n" + kLong + "\n\n" + kLong + "\n\n" + kLong, .buttons = {{}}}),
    text_box("box_text_countdown", {.text = "只能免费领取任意1个宝箱，是否确定？",
                                    .buttons = {{.name = "确定", .delay = 5}, {.name = "我再考虑一下，先去看看别的"}},
                                    .cross = BoxButton{}}),
    text_box("box_text_no_button", {.text = "今日奖励已领取，明日4点后可继续领取。"}),
    visit("box_things_few",
          [] { openFuncBox({.title = "每日奖励", .buttons = {{.name = "领取"}}}, BoxThings{some_things(3)}); }),
    visit("box_things_many",
          [] {
              openFuncBox({.text = "升品材料中含有神话级英雄，是否消耗？", .buttons = {{}, {}}},
                          BoxThings{some_things(28, true)});
          }),
    visit(
        "toast_short", [] { show_pop_tips("道具不足"); }, 0.8),
    visit(
        "toast_long",
        [] {
            show_pop_tips("酒馆未开放，请通关主线{0x00FF0012关}，打败守在门口的那只灰狼，并且把灯笼还给老板以后再来");
        },
        0.8),
    visit(
        "toast_gain", [] { show_tips_no_bg("城堡等级 +1\n攻击 +20\n生命 +350", 1200); }, 0.8),
    visit("wait_lock", [] { RunWaitLock({.seconds = 5, .text = "正在同步邮件 ..."}); }),
};

}  // namespace
