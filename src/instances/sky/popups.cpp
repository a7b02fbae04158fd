#include "instances/sky/popups.h"

#include "app/layers.h"
#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/kit/request_button.h"
#include "engine/button.h"
#include "engine/label.h"
#include "instances/land_model.h"
#include "instances/rules.h"
#include "instances/windows.h"
#include "net/packet_mgr.h"
#include "protocol/tower.h"
#include "tables/instances/sky.h"

namespace {

struct FloorBoxLayout {
    static constexpr auto kLayout = "instances/CopyCommonBox";
    Label* title;
    RewardRow* rewards;
    Button *play, *quick;
    void bind(Binder& b) { b("txt_title", title)("Panel_77", rewards)("btn_play", play)("btn_playQuick", quick); }
};

class CopyCommonBox : public BaseTip {
public:
    CopyCommonBox(const std::string& title, const CopyCsvSky& floor, int32_t quick,
                  const std::function<void(int32_t)>& start) {
        const auto ui = load<FloorBoxLayout>();
        ui.title->set_text(title);
        ui.rewards->show(floor.mPassReward);
        ui.quick->set_visible(quick != 0);
        ui.quick->set_title("直上" + format_game_text(1276, "第%d层", {quick}));
        ui.play->on_click([this, start, to = floor.mTowerH] { start(to), onClose(); });
        ui.quick->on_click([this, start, quick] { start(quick), onClose(); });
    }
};

struct LevelRewardLayout {
    static constexpr auto kLayout = "instances/CopyLevelReward";
    Label* title;
    List* list;
    void bind(Binder& b) { b("txt_title", title)("ListView_46", list); }
};

/// The extra rewards of one tower.
class CopyLevelReward : public BaseTip {
public:
    CopyLevelReward(int32_t tower, int32_t passed) : ui_(load<LevelRewardLayout>()), tower_(tower), passed_(passed) {
        ui_.title->set_text(instance_name(tower) + "奖励");
        tiers_.on_claim(JexGetTowerRewardMsg::kId, [this](int32_t floor) {
            const bool all = floor >= kAllFrom;
            if (all && !begin_for_all(JexGetTowerRewardMsg::kId)) return;
            JexSendMsgToS(JexGetTowerRewardMsg{tower_, TOWER_EXTRA, all ? waiting_ : std::vector{floor}});
        });
        listen(LAND_UPDATE, [this](int32_t what) {
            if (what == tower_) show();
        });
        show();
    }

private:
    static constexpr int32_t kAllFrom = 15;  // from this floor on, one touch takes all that wait

    void show() {
        const JexGetTowerDetailMsgAck* known = land_model().floors(tower_);
        const auto is_claimed = [&](int32_t floor) {
            return known && std::ranges::count(known->mVecAddRewardLayer, floor) > 0;
        };
        std::vector<Tier> tiers;
        waiting_.clear();
        const int32_t step = SKY_TABLE_STEP_ADD();
        for (int32_t floor = step; const CopyCsvSky* row = get_copy_sky_data(tower_, floor); floor += step) {
            if (row->mAddReward.empty()) continue;
            const Claim state = is_claimed(floor) ? Claim::Taken : floor <= passed_ ? Claim::Ready : Claim::NotYet;
            if (state == Claim::Ready) waiting_.push_back(floor);
            tiers.push_back({floor, instance_name(tower_) + format_game_text(1288, "到达%d层", {floor}),
                             as_rewards(row->mAddReward), Tier::Way{passed_, floor}, state,
                             state == Claim::NotYet ? get_game_text(1903, "未通关") : ""});
        }
        tiers_.show(std::move(tiers));
    }

    LevelRewardLayout ui_;
    TierList tiers_{*ui_.list};
    int32_t tower_, passed_;
    std::vector<int32_t> waiting_;
};

}  // namespace

void open_floor_box(const std::string& title, const CopyCsvSky& floor, int32_t quick,
                    std::function<void(int32_t)> start) {
    add_to_main_center(make_node<CopyCommonBox>(title, floor, quick, start));
}

void create_copy_level_reward(int32_t towerID, int32_t passLayer) {
    add_to_main_center(make_node<CopyLevelReward>(towerID, passLayer));
}
