// An event that the player has won: its reward waits, or a wanderer does.

#include "app/countdown.h"
#include "base/game_text.h"
#include "base/log.h"
#include "base/times.h"
#include "common/cells/hero_half.h"
#include "common/cells/reward_row.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "protocol/territory_site.h"
#include "tables/constant.h"
#include "tables/territory/ids.h"
#include "tables/territory/offers.h"
#include "tables/territory/site_events.h"
#include "territory/site_popup.h"
#include "territory/windows.h"

namespace {

/// What both windows do with their event.
class EventPopup : public SitePopup {
protected:
    explicit EventPopup(const LandItemData& event) : SitePopup(event) {
        on_message(*this, [this](const JxEventRewardMsgAck& done) {
            if (done.mTerritoryId != site.id()) return;
            if (done.mRet != 0) return log_line("事件操作失败", {{"ret", done.mRet}}), catch_up();
            if (done.mEventOptType == EVENT_INVITE) show_tips_pop(1925, "邀请成功");
            onClose();
        });
    }

    const JXEventCsv* row() const { return get_cfg_event_data(site.mCfgData.mTerrConfigId); }
    TerritoryEventObj event() const {
        const auto* known = site.record<TerritoryEventObj>();
        return known ? *known : TerritoryEventObj{};
    }
    void show_rewards(RewardRow& cells) const {
        std::vector<ItemCount> rewards;
        for (const CfgCountPair& reward : event().mRewardList) rewards.push_back({reward.mCfgID, reward.mCount});
        cells.show(rewards);
    }
};

struct EventRewardLayout {
    static constexpr auto kLayout = "territory/LandEventBusiness";
    SiteView view;
    Label *title, *price;
    RewardRow* rewards;
    Node *cost_box, *sold_out;
    Button* take;
    void bind(Binder& b) {
        b("", view)("txt_title", title)("rewards", rewards)("Image_diamondBg", cost_box)("Label_diamondValue", price);
        b("Label_soldOut", sold_out)("Button_buy", take);
    }
};

/// The first take is free, the next ones cost, and then it is sold out.
class LandEventBusiness : public EventPopup {
public:
    explicit LandEventBusiness(const LandItemData& event) : EventPopup(event), ui_(load<EventRewardLayout>()) {
        set_name("LandEventBusiness");
        ui_.view.show_land(site);
        ui_.title->set_text(site.mCfgData.mTerritoryName);
        ui_.take->on_click([this] { spend(take_, JxEventRewardMsg{site.id(), EVENT_REWARD}); });
        open(Asks::ForDetails);
    }

private:
    void redraw() override {
        const int32_t taken = event().mRewardCount;
        const bool sold_out = taken >= get_const_value(CIDEnum::businessmanBuyCount);
        show_rewards(*ui_.rewards);
        ui_.price->set_text(std::to_string(row() ? row()->mCostNum : 0));
        ui_.cost_box->set_visible(taken > 0 && !sold_out);
        ui_.sold_out->set_visible(sold_out);
        ui_.take->set_visible(!sold_out);
        ui_.take->set_title(taken > 0 ? "购买" : "领取");
        ui_.take->set_grey(!is_current());
    }

    EventRewardLayout ui_;
    RequestButton take_{{ui_.take}};
};

struct WandererLayout {
    static constexpr auto kLayout = "territory/LandEventWin";
    Label *title, *time;
    HeroHalf* hero;
    RewardRow* rewards;
    Button *receive, *invite;
    void bind(Binder& b) {
        b("txt_title", title)("Label_time", time)("hero", hero)("rewards", rewards);
        b("Button_receive", receive)("Button_go", invite);
    }
};

/// He stays for a while, and leaves a gift or follows the player to the inn.
class LandEventWin : public EventPopup {
public:
    explicit LandEventWin(const LandItemData& event) : EventPopup(event), ui_(load<WandererLayout>()) {
        set_name("LandEventWin");
        ui_.title->set_text(site.mCfgData.mTerritoryName);
        const auto told = [this](size_t place) {
            return row() ? static_cast<int32_t>(number_at(row()->mInnHero, place)) : 0;
        };
        ui_.hero->updateView({.mCfgID = told(0), .mHeroLv = 0, .mColor = told(1)});
        ui_.hero->showLv(false);
        ui_.receive->on_click([this] { spend(answer_, JxEventRewardMsg{site.id(), EVENT_REWARD}); });
        ui_.invite->on_click([this] { invite(); });
        open(Asks::ForDetails, false);
    }

private:
    void redraw() override {
        const int64_t came = is_current() ? event().mEventTime : get_local_time();
        show_rewards(*ui_.rewards);
        ui_.receive->set_grey(!is_current());
        ui_.invite->set_grey(!is_current() || why_no_room());
        count_down(
            *ui_.time,
            {.end = came + whole_part(get_const_value(CIDEnum::afterSaveTimes) * 3600), .words = [](int64_t left) {
                 const SplitTime time = split_time_seconds(static_cast<double>(left));
                 return format_game_text(1926, "%0.2d:%0.2d:%0.2d 后离开", {time.mHour, time.mMini, time.mSec});
             }});
    }

    static std::optional<std::string> why_no_room() {
        const LandList inns = get_capture_land_data(LAND_TYPE_INN);
        if (inns.empty()) return get_game_text(1927, "暂无开启的客栈");
        const JXInnCsv* inn = get_cfg_inn_data(inns.front()->mCfgData.mTerrConfigId);
        const auto* tables = inns.front()->record<TerritoryInnObj>();
        const auto is_seated = [](const InnGuestStruct& guest) { return guest.mDishes > 0; };
        if (inn && tables && std::ranges::count_if(tables->mInnGuestList, is_seated) >= inn->mHeroNumMax)
            return get_game_text(1928, "客栈已满");
        return std::nullopt;
    }

    void invite() {
        if (const auto why_not = why_no_room()) return show_pop_tips(*why_not);
        spend(answer_, JxEventRewardMsg{site.id(), EVENT_INVITE});
    }

    WandererLayout ui_;
    RequestButton answer_{{ui_.receive, ui_.invite}};
};

}  // namespace

void show_event_reward(const LandItemData& event) { add_to_main_center(make_node<LandEventBusiness>(event)); }
void show_wanderer(const LandItemData& event) { add_to_main_center(make_node<LandEventWin>(event)); }
