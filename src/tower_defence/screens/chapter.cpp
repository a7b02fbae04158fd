#include "tower_defence/screens/chapter.h"

#include "app/layers.h"
#include "base/format.h"
#include "common/cells/chest.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/progress.h"
#include "tower_defence/battle/battle.h"
#include "tower_defence/screens/entry.h"
#include "tower_defence/screens/level_map.h"
#include "tower_defence/screens/team_screen.h"
#include "tower_defence/tower_progress.h"

namespace {

constexpr auto kChapterName = "tdLvMap";
constexpr int kTeamZ = 2000;

struct TdStarBox {
    Widget *root, *holder;
    Label* needs;
    void bind(Binder& b) { b("", root)("icn", holder)("txts", needs); }
};

struct TdChapterLayout {
    static constexpr auto kLayout = "tdbat/TdChaps";
    Image* ground;
    Widget* maps;
    Label *title, *stars;
    Progress* bar;
    Button* back;
    std::array<Button*, TD_NUM_HARD> hards;
    std::array<TdStarBox, 2> boxes;
    void bind(Binder& b) {
        b("bkg", ground)("maps", maps)("chap/txts", title)("count", stars)("progs", bar)("back", back);
        b("Hard{n}", hards)("Prog{n}", boxes);
        QvTdMapLv::bind_points(b);
    }
};

class QvTdChapUI : public QVBaseUI {
public:
    QvTdChapUI(const QvTdChapCFG& chapter, TdEntry& entry)
        : ui_(load<TdChapterLayout>()), chapter_(chapter), entry_(&entry) {
        set_name(kChapterName);
        ui_.ground->set_picture(chapter.map_picture());
        ui_.title->set_text(format_text("第%d章节", {chapter.mChapter}));
        ui_.back->on_click([this] { onClose(); });
        for (size_t i = 0; i < chests_.size(); ++i) {
            chests_[i] = &ui_.boxes[i].holder->add(make_node<BoxNode>());
            NtfCenterNode(*chests_[i], *ui_.boxes[i].holder);
            chests_[i]->setTouchNode([this, i](RewardState state) { touch_box(i, state); });
        }
        for (size_t i = 0; i < ui_.hards.size(); ++i) {
            hard_places_[i] = ui_.hards[i]->position();
            ui_.hards[i]->on_click([this, i] { show_hard_levels(static_cast<int32_t>(i) + 1); });
        }
        listen(EVN_TD_MAP, [this](const TdVictory& victory) { on_custom_ref_map(victory); });
        listen(TOWER_DEF_STAGE, [this] { hear_progress(); });
        listen(TOWER_DEF_GET, [this] { updateRewardData(); });
        show_hard_levels(TD_HARD_COM);
    }

    void ref_td_level_map() {
        QvTdMapLv*& map = maps_[hard_];
        if (!map) {
            map = &ui_.maps->add(make_node<QvTdMapLv>(chapter_, [this](const QvTdLvCFG& level) { open_level(level); }));
            map->set_name("Map" + std::to_string(hard_));
            map->fill_level_points(hard_, layout());
        }
        for (const auto& [hard, other] : maps_) other->set_visible(hard == hard_);
    }

    void onClose() override {
        if (std::exchange(dirty_, false)) {
            JexSendMsgToS(TdMsgCSFullStar{TD_OPT_SELECT});
            if (entry_) entry_->updateEntryView();
        }
        remove();
    }

private:
    /// The other difficulties' buttons slide half out of the screen.
    void show_hard_levels(int32_t hard) {
        if (std::exchange(hard_, hard) == hard) return;
        for (size_t i = 0; i < ui_.hards.size(); ++i) {
            Button& button = *ui_.hards[i];
            const float aside = static_cast<int32_t>(i) + 1 == hard ? 0 : button.size().w / 2 - 10;
            button.stop_actions();
            button.set_touch_enabled(false);
            button.run(sequence(
                {move_to(0.3, hard_places_[i] - Vec2{aside, 0}), call([&button] { button.set_touch_enabled(true); })}));
        }
        updateRewardData();
        ref_td_level_map();
    }

    const QvTdChapRewardCFG* box_row(size_t box) const {
        const auto& rows = get_td_chapter_reward_cfg(chapter_.mChapter, hard_);
        return box < rows.size() ? rows[box] : nullptr;
    }

    void updateRewardData() {
        const QvTdChapCFG::StarCount count = chapter_.get_hard_starts(hard_, get_td_stars());
        ui_.stars->set_text(format_text("%d/%d", {count.mHasStars, count.mMaxStars}));
        ui_.bar->set_percent(count.percent());
        for (size_t i = 0; i < chests_.size(); ++i) {
            const QvTdChapRewardCFG* row = box_row(i);
            ui_.boxes[i].root->set_visible(row != nullptr);
            if (!row) continue;
            std::vector<ItemDT> inside;
            for (const auto& [item, number] : row->mReward) inside.push_back({.mCfgID = item, .mCount = number});
            chests_[i]->updateRewardState(get_tower_data_mgr().state_of(*row));
            chests_[i]->setRewardShow(std::move(inside));
            ui_.boxes[i].needs->set_text("x" + std::to_string(row->mNeedNum));
        }
    }

    void touch_box(size_t box, RewardState state) {
        if (state == REWARD_TAKEN) show_tips_pop(2131, "今日已领取");
        if (state == REWARD_READY) claim_.send(JexMsgTowerDefGetMsg{{box_row(box)->mID}});
    }

    void open_level(const QvTdLvCFG& level) {
        if (team_) team_->remove();
        if (!is_td_join_limit(&level) && entry_) team_ = &add(create_td_team(level, chapter_, *entry_.get()), kTeamZ);
    }

    /// After a break, or when a battle's verdict didn't come in time.
    void hear_progress() {
        if (std::exchange(shown_, get_td_stars()) != get_td_stars()) {
            dirty_ = true;
            for (const auto& [hard, map] : std::exchange(maps_, {})) map->remove();
        }
        updateRewardData();
        ref_td_level_map();
    }

    void on_custom_ref_map(const TdVictory& victory) {
        if (!victory.mLvCFG || victory.mOlds >= victory.mStar) return;
        dirty_ = true;
        get_tower_data_mgr().attach_td_level_stars(victory.mLvCFG->mTdLevel, victory.mStar);
        shown_ = get_td_stars();
        updateRewardData();
        if (const auto map = maps_.find(victory.mLvCFG->mHardLvl); map != maps_.end())
            map->second->ref_level_point(victory.mbPass, *victory.mLvCFG);
    }

    TdChapterLayout ui_;
    const QvTdChapCFG& chapter_;
    Weak<TdEntry> entry_;
    int32_t hard_ = 0;
    bool dirty_ = false;  // a battle has brought stars
    TdStars shown_ = get_td_stars();
    std::array<BoxNode*, 2> chests_{};
    std::array<Vec2, TD_NUM_HARD> hard_places_;
    std::map<int32_t, QvTdMapLv*> maps_;  // by difficulty
    Weak<> team_;
    RequestButton claim_{std::vector<Button*>{}};
};

}  // namespace

void create_td_model_level_map(const QvTdChapCFG& chapter, TdEntry& entry) {
    if (auto* open = dynamic_cast<QvTdChapUI*>(get_from_scene_main(kChapterName))) return open->ref_td_level_map();
    add_to_main_center(make_node<QvTdChapUI>(chapter, entry), true);
}
