// Boxes, tips and waiting, in every state that players meet.

#include "app/view.h"
#include "common/cells/chest.h"
#include "common/cells/power_num.h"
#include "common/hub/unlock_tip.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "common/popups/message_box.h"
#include "common/popups/multiple_gift.h"
#include "common/popups/prompt.h"
#include "engine/label.h"
#include "engine/panel.h"
#include "engine/stage.h"
#include "engine/theme.h"
#include "player/as_thing.h"
#include "tables/hero/ids.h"
#include "tables/item.h"
#include "tables/skill.h"
#include "tables/unit.h"
#include "things.h"
#include "tour.h"

namespace {

bool visit(const char* name, double seconds, std::function<void()> open) {
    return tour.visit(
        name,
        [open = std::move(open)] {
            EndWaitLock();
            open();
        },
        seconds);
}

bool visit(const char* name, MessageBox box, std::function<BoxBody()> body = {}) {
    return visit(name, 1, [=] { openFuncBox(box, body ? body() : BoxBody()); });
}

// What is in them ----------------------------------------------------------------------------------------------------

const std::string kNews =
    "亲爱的城主，为了让灰潮退得更远，王城将在今晚{0xFFC93C23:00}至次日{0xFFC93C01:30}加固城墙。\n\n"
    "加固期间所有城门关闭，远征的队伍会自动回到营地，已经派出的任务不受影响。"
    "完工以后，每位城主都会在邮箱里收到一份谢礼：{0x6FE36A钻石三百枚、酒馆的招募令两张}，请在三日内领取。";

std::vector<Reward> some_things(size_t count, size_t heroes = 0) {
    std::vector<Reward> things;
    int32_t grade = 0;
    for (const JXUnitDT* unit : get_unit_kind_data(OBJT_HERO)) {
        if (things.size() >= heroes) break;
        things.push_back({.what = HeroDT{.mCfgID = unit->mUnitID, .mColor = grade += 2}, .no_detail = true});
    }
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        if (things.size() >= count) break;
        things.push_back({.what = ItemDT{.mCfgID = item.mItemID, .mCount = 3 + 70 * static_cast<int>(things.size())}});
    }
    return things;
}

std::vector<ItemCount> some_costs(size_t count) {
    std::vector<ItemCount> costs;
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        if (costs.size() < count) costs.push_back({item.mItemID, 3 + 70 * std::ssize(costs)});
    }
    return costs;
}

QvPanelSkl skill(int32_t level) { return {.mId = table_of<TriggerCsv>().rows().front().mTriggerSkill, .mLv = level}; }

// Every state --------------------------------------------------------------------------------------------------------

void show_mailed_rewards() {
    auto things = some_things(9);
    for (size_t i = 4; i < things.size(); ++i) things[i].mailed = 2;
    show_reward_window(things);
    stage().step(0.5);
    tap("btn_ok");
}

void show_chests() {
    Panel& ground = *show_view(Layer::Main, make_node<Panel>(Size{1080, 700}));
    ground.set_color(theme_color("panel"));
    ground.set_touch_enabled(true);
    float x = 180;
    for (const RewardState state : {REWARD_NOT_YET, REWARD_READY, REWARD_TAKEN, REWARD_NOT_YET}) {
        auto chest = make_node<BoxNode>();
        chest->set_name("chest");
        chest->updateRewardState(state);
        chest->setRewardShow(as_things(some_costs(4)));
        chest->label().set_text(std::to_string(static_cast<int>(x)));
        chest->set_anchor({0.5f, 0.5f});
        chest->set_position({x, 860});
        x += 240;
        show_view(Layer::Main, std::move(chest), {.place = Place::Own});
    }
    auto& last = static_cast<BoxNode&>(*get_dororu_scene()->layer(Layer::Main).children().back());
    last.setTouchNode();
    last.set_name("last");
    tap("last");
}

const std::vector<BoxButton> kOne{{}}, kTwo{{}, {}};
const BoxMemory kDontAsk{.key = "TOUR", .text = "本次登录不再提醒"};
const std::vector<BoxButton> kSlow{{.name = "确定", .delay = 2}, {.name = "我再考虑一下，先去看看别的"}};

const bool visits[] = {
    visit("box_short", {.text = "网络中断，请重新登录", .buttons = kOne, .locked = true}),
    visit("box_question",
          {.title = "刷新", .text = "是否花费{0xFFC93C300钻石}刷新任务？", .buttons = kTwo, .memory = kDontAsk}),
    visit("box_remark", {.text = "城门今晚关闭，请早些回来。", .isSub = true, .buttons = kOne}),
    visit("box_long", {.title = "公告", .text = kNews, .buttons = {{.name = "知道了"}}}),
    visit("box_endless", {.title = "公告", .text = kNews + "\n\n" + kNews + "\n\n" + kNews, .buttons = kOne}),
    visit("box_slow", {.text = "只能免费领取任意1个宝箱，是否确定？", .buttons = kSlow, .cross = BoxButton{}}),
    visit("box_no_button", {.text = "今日奖励已领取，明日4点后可继续领取。"}),
    visit("box_things_few", {.title = "每日奖励", .buttons = {{.name = "领取"}}},
          [] { return BoxThings{some_things(3)}; }),
    visit("box_things_many", {.text = "升品材料中含有神话级英雄，是否消耗？", .buttons = kTwo},
          [] { return BoxThings{some_things(28, 9)}; }),
    visit("box_owned", {.text = "是否花费{0xFFC93C300钻石}重置英雄？", .buttons = kTwo},
          [] { return BoxOwned{as_thing(some_costs(2)[1])}; }),
    visit("box_skill_new", {.text = "解锁新技能，是否升级？", .buttons = kTwo},
          [] {
              return BoxSkills{some_costs(2), {skill(1)}};
          }),
    visit("box_skill_up", {.text = "技能升级，是否升级？", .buttons = kTwo},
          [] {
              return BoxSkills{some_costs(3), {skill(1), skill(2)}};
          }),
    visit("box_levels", {.title = "一键升级", .text = "将消耗以下资源", .buttons = kTwo},
          [] {
              return BoxLevels{some_costs(2), 21, 40};
          }),
    visit("box_purchase", {.title = "购买", .buttons = kTwo},
          [] { return BoxPurchase{.goods = ItemDT{.mCfgID = some_costs(3)[2].mCfgID}, .price = some_costs(2)[1]}; }),

    visit("toast_short", 0.8, [] { show_pop_tips("道具不足"); }),
    visit("toast_long", 0.8,
          [] { show_pop_tips("酒馆未开放，请通关主线{0x00FF0012关}，打败守在门口的灰狼，并把灯笼还给老板"); }),
    visit("toast_gain", 0.8, [] { show_tips_no_bg("城堡等级 +1\n攻击 +20\n生命 +350", 1200); }),
    visit("locked_feature", 1.2,
          [] { show_detail_tips("酒馆未开放，请通关主线{0x6FE36A2关}", "酒馆老板还在擦杯子，再打几关他就开门。"); }),
    visit("rewards_few", 2.5, [] { show_reward_window(some_things(3)); }),
    visit("rewards_rows", 2.2, [] { show_reward_window(some_things(12)); }),
    visit("rewards_many", 1.6,
          [] {
              show_reward_window(some_things(33, 8));
              stage().step(1);
              tap("LayerReward");
          }),
    visit("rewards_mailed", 3.2, [] { show_mailed_rewards(); }),
    visit("power_up", 1.2, [] { showBatAni(1284500, 3250); }),
    visit("rules", 1, [] { openRuleDescView(SID_ALTAR_MOD1); }),
    visit("rules_long", 1, [] { show_desc_view("酒馆", kNews + "\n\n" + kNews); }),
    visit("chests", 1, show_chests),
    visit("gift_in_steps", 1,
          [] { openItemMulGiftView(find_item([](const JXItemCsv& row) { return row.is_mul_item(); })); }),
    visit("prompt_skill", 1,
          [] {
              PopMsgView::open(POP_UP_SKILL_LEVEL)->setUpSkillInfo(skill(4), {{100002, 120, 300}, {100001, 5000, 800}});
          }),
    visit("prompt_heroes", 1, [] { PopMsgView::open(POP_BUY_HERO_NUMBER); }),
    visit("wait_lock", 1, [] { RunWaitLock({.seconds = 5, .text = "正在同步邮件 ..."}); }),
};

}  // namespace
