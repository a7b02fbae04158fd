// The golden pyramid: every draw wins one of the cells that are left.

#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/coin_counter.h"
#include "activity/kit/draw.h"
#include "activity/kit/event_sounds.h"
#include "activity/kit/event_time.h"
#include "activity/kit/highlight_run.h"
#include "activity/kit/news.h"
#include "app/on_message.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "player/bag_update.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/can_afford.h"

namespace {

struct PyramidCell {
    ItemNode* prize;
    Widget* light;
    void bind(Binder& b) { b("icon", prize)("icon_bg_1", light); }
};

struct PyramidLayout {
    static constexpr auto kLayout = "activity/ActPyramidUI";
    std::array<PyramidCell, 10> cells;
    Label* time;
    CoinCounter masks;
    PriceButton draw;
    Button* rules;
    void bind(Binder& b) {
        b("icon_{n}", cells)("Label_time", time)("masks", masks)("Button_get", draw)("Button_tip", rules);
    }
};

class PyramidView : public BaseTip {
public:
    PyramidView() : ui_(load<PyramidLayout>()) {
        ui_.draw.button->on_click([this] { onClickGetBtn(); });
        ui_.rules->on_click([] { openRuleDescView(ACT_PYRAMID_ID); });
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == ACT_PYRAMID_ID || activity == SID_ACT_KFQD) draw_.refresh();
        });
        listen(BAG_UPDATE, [this] { show_cost(); });
        on_message(*this, [this](const JexMsgActPyramidGetMsgAck& won) {
            if (won.mRet == 0) updateLuckData(get_pyramid_data(won.mID));
        });
        updateView();
        JexSendMsgToS(JexMsgActPyramidDataMsg{});
    }

private:
    void updateView() {
        const auto& today = celebration().getKFQDData();
        const auto& drawn = celebration().getPyramidData();
        if (!today || !drawn) return;
        cost_ = getPyramidItemID(today->mMonth);
        ui_.masks.show(cost_->mCfgID);
        show_cost();
        count_down_to_end(*ui_.time, celebration().end());

        const std::vector<const ActCsvPyramid*> prizes = get_act_pyramid(today->mMonth);
        remaining_.clear();
        for (size_t place = 0; place < ui_.cells.size(); ++place) {
            ItemNode& cell = *ui_.cells[place].prize;
            if (place >= prizes.size() || prizes[place]->mReward.empty()) {
                cell.clear();
                continue;
            }
            const bool won = std::ranges::count(*drawn, prizes[place]->mID) > 0;
            const ItemCount& shown = prizes[place]->mReward.front();
            cell.updateView({.mCfgID = shown.mCfgID, .mCount = shown.mCount});
            cell.isCanClick(true);
            if (won) {
                cell.setGray();
            } else {
                cell.setNormal();
            }
            if (!won) remaining_.push_back(place);
        }
        ui_.draw.button->set_grey(remaining_.empty());
    }

    void show_cost() {
        if (cost_ && cost_->mCfgID != 0) ui_.draw.show(*cost_);
    }

    void onClickGetBtn() {
        if (!cost_ || draw_.busy()) return;
        if (remaining_.empty()) return show_pop_tips("已经全部抽取过了");
        if (!can_afford(*cost_)) return show_tips_pop(46000001, "道具不足");
        draw_.send(JexMsgActPyramidGetMsg{});
    }

    /// The light runs over the cells that were left before this draw.
    void updateLuckData(const ActCsvPyramid* prize) {
        if (!prize) return;
        const auto target = std::ranges::find(remaining_, static_cast<size_t>(prize->mPos - 1));
        if (target == remaining_.end()) return show_reward_window(as_rewards(prize->mReward));
        draw_.begin_show([rewards = as_rewards(prize->mReward)] { show_reward_window(rewards); });
        const HighlightRun light{
            .places = remaining_.size(), .laps = 3, .target = static_cast<size_t>(target - remaining_.begin())};
        run(light.play([this](size_t place) { light_cell(remaining_[place]); }, [this] { draw_.end_show(); }));
    }

    void light_cell(size_t lit) {
        play_sfx_audio(kLightStepSound);
        for (size_t place = 0; place < ui_.cells.size(); ++place) ui_.cells[place].light->set_visible(place == lit);
    }

    PyramidLayout ui_;
    EventDraw draw_{*this, {ui_.draw.button}, [this] { updateView(); }};
    std::optional<ItemCount> cost_;  // none before the first data
    std::vector<size_t> remaining_;  // cells, as they are shown
};

}  // namespace

void createPyramidView() { open_one<PyramidView>(); }
