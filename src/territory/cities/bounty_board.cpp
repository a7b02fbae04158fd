// The bounties on offer, under way and done.

#include <algorithm>
#include <map>

#include "app/colours.h"
#include "app/remind_once.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/item_cell.h"
#include "common/kit/kit_parts.h"
#include "common/kit/names.h"
#include "common/kit/pages.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "common/popups/message_box.h"
#include "double_reward/double_reward.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/item.h"
#include "tables/territory/ids.h"
#include "territory/cities/bounties.h"
#include "territory/cities/bounty_rules.h"
#include "territory/events.h"
#include "territory/guide_steps.h"
#include "territory/registry.h"
#include "territory/windows.h"

namespace {

constexpr std::string_view kRefreshQuestion = "KEY_1001";

int32_t speed_up_item() { return get_const_whole(SPEED_TASK_CONST); }

/// Dark enough for paper.
Color as_ink(Color colour) {
    const auto dark = [](uint8_t part) { return static_cast<uint8_t>(part * 0.62f); };
    return {dark(colour.r), dark(colour.g), dark(colour.b)};
}

bool has_or_is_told(int32_t gems, int64_t price) {
    const bool enough = get_battle_bag().get_my_unique_item(gems) >= price;
    if (!enough) show_tips_pop(46000003, "钻石不足");
    return enough;
}

struct BountyRow {
    static constexpr auto kTemplate = "Panel_item";
    ItemNode* reward;
    Image* quality;
    Label *name, *duration, *clock;
    std::array<Image*, 6> stars;
    Node* way;
    Progress* bar;
    PriceButton dispatch, speed_up;
    Button* claim;
    JxStructRewardTask task;
    int64_t mLessTime = 0;

    void bind(Binder& b) {
        b("Panel_prop", reward)("Image_icon", quality)("Label_name", name)("panel_star/star_{n}", stars)("Label_time",
                                                                                                         duration);
        b("Image_barBg", way)("ProgressBar_39", bar)("Label_40", clock);
        b("Button_dispatch", dispatch)("Button_speed", speed_up)("Button_getReward", claim);
    }

    const JXRwdTaskCsv& row() const { return *get_cfg_rwd_task_data(task.mRewardID); }

    void show(const JxStructRewardTask& shown, bool doubled) {
        task = shown;
        reward->updateView({row().mRewardID, row().mRewardNum});
        reward->isCanClick(true);
        add_double_log(reward, doubled);
        show_bounty_name(*name, row());
        if (const auto icon = get_reward_icon(row().mRwdTaskColor)) quality->set_picture(*icon);
        for (size_t i = 0; i < stars.size() && std::cmp_less(i, row().mRwdTaskColor); ++i)
            stars[i]->set_picture("icons/icnstar/icon_yx_star01big.png");
        duration->set_text(format_game_text(1231, "任务时长:%d小时", {row().mRwdTaskTime}));
        dispatch.icon->set_picture(getItemIconByCfgID(get_const_whole(DO_TASK_CONST_ID)));
        dispatch.price->set_text(std::to_string(whole_part(get_const_value2(DO_TASK_CONST_ID))));

        duration->set_visible(task.mIsTaskEnd == BOUNTY_OFFERED);
        way->set_visible(task.mIsTaskEnd != BOUNTY_OFFERED);
        dispatch.button->set_visible(task.mIsTaskEnd == BOUNTY_OFFERED);
        claim->set_visible(task.mIsTaskEnd == BOUNTY_DONE);
        show_time();
    }

    void show_time() {
        mLessTime = seconds_left_of(task, row(), get_local_time());
        bar->set_percent(100 - 100 * static_cast<float>(mLessTime) /
                                   static_cast<float>(std::max<int64_t>(row().seconds(), 1)));
        clock->set_text(mLessTime > 0 ? to_hh_mm_ss(static_cast<double>(mLessTime)) : get_game_text(1906, "已完成"));
        speed_up.button->set_visible(mLessTime > 0);
        if (mLessTime > 0) speed_up.show({speed_up_item(), get_speed_up_price(mLessTime)});
    }
};

struct BountyBoardLayout {
    static constexpr auto kLayout = "territory/LandCityReward";
    List* list;
    Node *nothing, *price, *struck;
    Button *refresh, *claim_all, *level, *help;
    Label *level_number, *warrants, *refresh_items, *listed_price, *halved_price;
    Image *refresh_item, *price_icon;
    Node* free;
    void bind(Binder& b) {
        b("ListView_4", list)("Label_noTask", nothing)("Button_oneKey", claim_all)("btn_help", help).row<BountyRow>();
        b("Button_level", level)("Label_lv", level_number)("Image_dpBg/txt_count", warrants);
        b("Image_rpBg/txt_count", refresh_items)("Image_rpBg/icon_count", refresh_item);
        b("Button_refresh", refresh)("Button_refresh/price", price)("Label_free", free)("Image_prop", price_icon);
        b("Label_num", listed_price)("struck", struck)("Label_51", halved_price);
    }
};

class LandCityReward : public QVBaseUI {
public:
    LandCityReward();

private:
    void take(const JxGetTotalTaskMsgAck& page);
    void take(const JxOptTaskMsgAck& done);
    void updateListView();
    void updateItemFromList(const JxStructRewardTask& task);
    void updatePropView();
    void schedulerUpdate();
    static int32_t level() { return get_rwd_lv(std::max(count_castles(), 1)); }

    void refresh();
    void claim(std::vector<int64_t> tasks);
    void speed_up(const BountyRow& row);
    std::vector<int64_t> completed() const;

    BountyBoardLayout ui_;
    std::map<int64_t, JxStructRewardTask> allReward;
    Pages<JxStructRewardTask> pages_;
    std::vector<BountyRow*> rows_;
    int32_t rwdCard = 0, freeFresh = 0;
    int overdue_ = 0;                            // seconds for which a bounty has been at its end
    std::optional<RefreshPrice> refresh_price_;  // as it is shown; none until the list that goes with it has come
    bool renewed_ = false;  // the list has come since the last refresh, perhaps before the word that it is done
    bool is_double_tag = getActDoubleSysID() == SID_TASK;
    RequestButton asks_{{ui_.refresh, ui_.claim_all}};
};

LandCityReward::LandCityReward() : ui_(load<BountyBoardLayout>()) {
    set_name("LandCityReward");
    guide_target(*this, GUIDE_STEP148, [this] { return rows_.empty() ? nullptr : rows_.front()->dispatch.button; });
    ui_.refresh->on_click([this] { refresh(); });
    ui_.claim_all->on_click([this] { claim(completed()); });
    ui_.level->on_click([] { show_bounty_level(level()); });
    ui_.help->on_click([] { openRuleDescView(SID_TASK); });
    const auto show_level = [this] { ui_.level_number->set_text(std::to_string(level())); };
    show_level();
    listen(EVN_NEXT_SITE, show_level);  // a task may open the board before the castles are known
    listen(ACT_DOUBLE_UPDATE, [this] {  // the server halves the price at once
        if (std::exchange(is_double_tag, getActDoubleSysID() == SID_TASK) != is_double_tag && refresh_price_)
            updateListView();
    });
    listen(BAG_UPDATE, [this] {  // without the item the server takes diamonds
        if (refresh_price_) updatePropView();
    });
    on_message(*this, [this](const JxGetTotalTaskMsgAck& page) { take(page); });
    on_message(*this, [this](const JxOptTaskMsgAck& done) { take(done); });
    every(1, [this](double) { schedulerUpdate(); });
    JexSendMsgToS(JxGetTotalTaskMsg{});
    add_mask_touch();
    onActionScale();
}

void LandCityReward::take(const JxGetTotalTaskMsgAck& page) {
    if (page.mRet != 0) return pages_.drop();
    rwdCard = page.mRwdCard, freeFresh = page.mFreeFresh;
    const auto whole = pages_.take(page.mTaskList, page.isLast());
    if (!whole) return;
    renewed_ = true;
    allReward.clear();
    for (const JxStructRewardTask& task : *whole) allReward[task.mLogicID] = task;
    updateListView();
}

void LandCityReward::take(const JxOptTaskMsgAck& done) {
    if (done.mRet != 0) return void(JexSendMsgToS(JxGetTotalTaskMsg{}));
    if (done.mOpt == BOUNTY_FRESH) {
        ui_.list->jump_to_start();
        if (renewed_) return;
        allReward.clear();  // the new list follows
        refresh_price_.reset();
    } else if (const auto* taken = std::get_if<BountyTaken>(&done.mOptResp)) {
        for (const JxStructRewardTask& task : taken->mTasks) allReward.erase(task.mLogicID);
        updateListView();
    } else if (const auto* sent = std::get_if<BountyDispatched>(&done.mOptResp)) {
        rwdCard = sent->mRwdCard;
        updateItemFromList(sent->mTask);
        events().raise(EVN_TASK_BTN_STATE, rwdCard);
    } else if (const auto* sped = std::get_if<BountySpedUp>(&done.mOptResp)) {
        updateItemFromList(sped->mTask);
    }
}

void LandCityReward::updateListView() {
    std::vector<JxStructRewardTask> tasks;
    for (const auto& [id, task] : allReward) tasks.push_back(task);
    const Vec2 seen = ui_.list->offset();
    rows_.clear();
    ui_.list->clear();
    for (const JxStructRewardTask& task : in_board_order(std::move(tasks))) {
        BountyRow& row = *rows_.emplace_back(&ui_.list->add_row<BountyRow>());
        row.show(task, is_double_tag);
        row.dispatch.button->on_click([this, &row] { show_dispatch_window(row.task, rwdCard); });
        row.speed_up.button->on_click([this, &row] { speed_up(row); });
        row.claim->on_click([this, &row] { claim({row.task.mLogicID}); });
    }
    ui_.list->set_offset(seen);
    ui_.nothing->set_visible(rows_.empty());
    updatePropView();
}

void LandCityReward::updateItemFromList(const JxStructRewardTask& task) {
    if (!get_cfg_rwd_task_data(task.mRewardID)) return;
    allReward[task.mLogicID] = task;
    for (BountyRow* row : rows_) {
        if (row->task.mLogicID == task.mLogicID) row->show(task, is_double_tag);
    }
    updatePropView();
}

void LandCityReward::updatePropView() {
    ui_.claim_all->set_visible(!completed().empty());
    setCanVal(ui_.claim_all->visible());
    const auto item = get_const_whole(CIDEnum::rwdRefreshDiaNum2);
    ui_.warrants->set_text(std::to_string(rwdCard));
    ui_.refresh_item->set_picture(getItemIconByCfgID(item));
    ui_.refresh_items->set_text(std::to_string(get_battle_bag().get_my_unique_item(item)));

    const RefreshPrice& price = refresh_price_.emplace(get_refresh_price(freeFresh, is_double_tag));
    const bool halved = price.by == RefreshPrice::Gems && is_double_tag;
    ui_.free->set_visible(price.by == RefreshPrice::Free);
    ui_.price->set_visible(price.by != RefreshPrice::Free);
    if (price.by == RefreshPrice::Free) return;
    ui_.price_icon->set_picture(getItemIconByCfgID(price.listed.mCfgID));
    ui_.listed_price->set_text(std::to_string(price.listed.mCount));
    ui_.halved_price->set_text(std::to_string(price.charged));
    ui_.halved_price->set_visible(halved);
    ui_.struck->set_visible(halved);
}

/// Only the server says that a bounty is done. Its clock may be behind, so it is asked until it does.
void LandCityReward::schedulerUpdate() {
    constexpr int kPause = 3;
    bool ran_out = false;
    for (BountyRow* row : rows_) {
        if (row->task.mIsTaskEnd != BOUNTY_RUNS) continue;
        row->show_time();
        ran_out |= row->mLessTime <= 0;
    }
    overdue_ = ran_out ? overdue_ + 1 : 0;
    if (overdue_ % kPause == 1) JexSendMsgToS(JxGetTotalTaskMsg{});
}

std::vector<int64_t> LandCityReward::completed() const {
    std::vector<int64_t> ids;
    for (const auto& [id, task] : allReward) {
        if (task.mIsTaskEnd == BOUNTY_DONE) ids.push_back(id);
    }
    return ids;
}

void LandCityReward::refresh() {
    if (asks_.waits()) return;
    if (!refresh_price_) return void(JexSendMsgToS(JxGetTotalTaskMsg{}));
    const auto send = [self = Weak(this)] {
        if (!self) return;
        self->renewed_ = false;
        self->asks_.send(JxOptTaskMsg{BOUNTY_FRESH, BountyFresh{}});
    };
    const RefreshPrice price = *refresh_price_;
    if (price.by != RefreshPrice::Gems || is_tip_skip(kRefreshQuestion)) return send();
    const JXItemCsv* gems = get_item_of(price.listed.mCfgID);
    const auto agree = [send, price] {
        if (has_or_is_told(price.listed.mCfgID, price.charged)) send();
    };
    popups().openTipBox(
        {.text = format_game_text(1961, "是否花费%d%s刷新当前任务", {price.charged, gems ? gems->get_item_name() : ""}),
         .buttons = {{.on_click = agree}, {}},
         .memory = create_skip_args(kRefreshQuestion)});
}

void LandCityReward::claim(std::vector<int64_t> tasks) {
    if (tasks.empty()) {
        show_tips_pop(46000122, "暂无可领取任务");
    } else {
        asks_.send(JxOptTaskMsg{BOUNTY_GETRWD, BountyTake{tasks}});
    }
}

void LandCityReward::speed_up(const BountyRow& row) {
    const int64_t price = get_speed_up_price(row.mLessTime);
    const auto agree = [self = Weak(this), price, task = row.task.mLogicID] {
        if (self && has_or_is_told(speed_up_item(), price))
            self->asks_.send(JxOptTaskMsg{BOUNTY_SPEEDEDUP, BountySpeedUp{task}});
    };
    openFuncBox({.text = format_game_text(35000143, "消耗砖石", {price}), .buttons = {{.on_click = agree}, {}}},
                BoxOwned{{speed_up_item()}});
}

}  // namespace

void show_bounty_name(Label& name, const JXRwdTaskCsv& task) {
    name.set_text(task.mRwdTaskName);
    if (const auto colour = get_name_color(task.mRwdTaskColor)) name.set_color(as_ink(c3b_parse(*colour)));
}

void create_land_city_reward() { add_to_main_center(make_node<LandCityReward>()); }
