#include "app/layers.h"
#include "common/cells/hero_cell.h"
#include "common/cells/reward_row.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "hero/details.h"
#include "instances/copy_view.h"
#include "instances/land_model.h"
#include "instances/rules.h"
#include "instances/windows.h"
#include "player/battle_bag.h"
#include "protocol/daily_battles.h"
#include "tables/game_text.h"
#include "tables/instances/ids.h"

namespace {

/// In colour where the player has him.
HeroNode& add_advised_hero(List& list, const ItemCount& hero) {
    HeroNode& cell = list.push(
        create_com_node_hero({.mCfgID = hero.mCfgID, .mColor = static_cast<int32_t>(hero.mCount), .mHideLv = true}));
    cell.set_size({132, 164});
    if (get_battle_bag().get_hero_of(hero.mCfgID).empty()) cell.setGray();
    return cell;
}

void look_at_advised_hero(int32_t unit) {
    const auto owned = get_battle_bag().get_hero_of(unit);
    if (owned.empty()) {
        show_hero_kind(unit);
    } else {
        createRoleDetailView(owned.front()->mDbID);
    }
}

struct RecommendLayout {
    static constexpr auto kLayout = "instances/ChallengeRecommend";
    List* list;
    void bind(Binder& b) { b("ListView_146", list); }
};

class ChallengeRecommend : public BaseTip {
public:
    explicit ChallengeRecommend(const DailyChalEntryCsv& entry) {
        List& list = *load<RecommendLayout>().list;
        for (const ItemCount& hero : entry.mRecomHeros) add_advised_hero(list, hero);
    }
};

struct MoreHeroes {
    static constexpr auto kTemplate = "more_heroes";
    Button* button;
    void bind(Binder& b) { b("btn_all", button); }
};

struct ChallengeLayout {
    static constexpr auto kLayout = "instances/ChallengeDetail";
    Image *ground, *sign;
    Label *name, *hint, *tries;
    Widget* none_left;
    Button *help, *sweep, *fight;
    RewardRow* rewards;
    List* heroes;
    TopThree best;
    void bind(Binder& b) {
        b("Image_bg", ground)("Image_tips2", sign)("txt_title", name)("Label_254", hint)("btn_help", help);
        b("none_left", none_left)("Label_num", tries);
        b("Button_mop", sweep)("Button_challenge", fight)("Panel_reward", rewards)("Panel_rank", best);
        b("Panel_hero", heroes).row<MoreHeroes>();
    }
};

/// One challenge: what it gives, whom to bring, and the way in.
class ChallengeDetail : public CopyView {
public:
    explicit ChallengeDetail(const DailyChalEntryCsv& entry);
    void onClose() override { ask_for_list(), remove(); }

private:
    StructChallengeInfo state() const { return *land_model().challenge(entry_.mChalType); }
    static void ask_for_list() { JexSendMsgToS(JexGetDailyChallengeMsg{}); }
    void show_heroes();
    void updateViewInfo();
    void start_battle();
    void back_from_battle(bool) override { ask_for_list(), best_.ask(); }

    ChallengeLayout ui_;
    const DailyChalEntryCsv entry_;
    BestThree best_{ui_.best, entry_.mChalType, dealt_score};
    RequestButton sweeping_{{ui_.sweep, ui_.fight}};
};

ChallengeDetail::ChallengeDetail(const DailyChalEntryCsv& entry) : ui_(load<ChallengeLayout>()), entry_(entry) {
    ui_.ground->set_picture(entry.mSubBkg);
    ui_.sign->set_picture(entry.mTipsImg2);
    ui_.name->set_text(instance_name(entry.mChalType));
    ui_.hint->set_text(get_text_info(entry.mTipsId));
    std::vector<ItemCount> rewards;
    for (const int32_t item : entry.mRewardShows) rewards.push_back({item, 0});
    ui_.rewards->show(rewards);
    show_heroes();
    updateViewInfo();

    ui_.help->on_click([this] { openRuleDescView(entry_.mChalType); });
    ui_.fight->on_click([this] { start_battle(); });
    ui_.sweep->on_click([this] {
        if (state().mChallengeTime <= 0) return show_tips_pop(1246, "扫荡次数不足");
        sweeping_.send(JexChallengeBattleMsg{entry_.mChalType});
    });
    on_message(*this, [](const JexChallengeBattleMsgAck& result) {
        if (result.mRet != 0 && result.mChallengeType == CHALLENGE_SWEEP) show_pop_tips("扫荡失败了");
    });
    listen(LAND_UPDATE, [this](int32_t what) {
        if (what == SID_CHAL) updateViewInfo();
    });
    best_.ask();
}

void ChallengeDetail::show_heroes() {
    constexpr size_t kPlaces = 12;
    const size_t all = entry_.mRecomHeros.size(), shown = all > kPlaces ? kPlaces - 1 : all;
    for (const ItemCount& hero : std::span(entry_.mRecomHeros).first(shown)) {
        add_advised_hero(*ui_.heroes, hero).getTouchNode().on_click([unit = hero.mCfgID] {
            look_at_advised_hero(unit);
        });
    }
    if (shown < all)
        ui_.heroes->add_row<MoreHeroes>().button->on_click(
            [this] { add_to_main_center(make_node<ChallengeRecommend>(entry_)); });
}

void ChallengeDetail::updateViewInfo() {
    const bool can = state().mChallengeTime > 0;
    ui_.tries->set_text(std::to_string(state().mChallengeTime));
    ui_.none_left->set_visible(!can);
    ui_.sweep->set_visible(can && state().mWipe > 0);
    ui_.fight->set_grey(!can);
    ui_.fight->set_title(can ? "挑战" : "今日次数已用完");
}

void ChallengeDetail::start_battle() {
    if (state().mChallengeTime <= 0) return show_tips_pop(1247, "挑战次数不足");
    QvBatArg battle = create_challenge_arg();
    battle.mBatDesc = instance_name(entry_.mChalType);
    battle.mCopyID = entry_.mChalCpyID, battle.mBossCfg = entry_.mBossCFG, battle.mClockSec = entry_.mClockSec;
    const auto& floors = get_daily_challenge_data(entry_.mChalType);
    const auto first = static_cast<size_t>(cal_wave_inf(state().mCurWave, 1).mStartIdx);
    for (size_t i = std::min(first, floors.size()); i >= 1 && i <= floors.size(); ++i) {
        battle.push_wave_config(floors[i - 1]->mCpyDiff, floors[i - 1]->mMonsterNum,
                                floors[i - 1]->get_chal_monster_wave("tz/"));
    }
    fight(std::move(battle));
}

}  // namespace

void open_challenge(const DailyChalEntryCsv& entry) { add_to_main_center(make_node<ChallengeDetail>(entry)); }
