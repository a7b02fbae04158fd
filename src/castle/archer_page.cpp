#include "app/effects.h"
#include "app/sounds.h"
#include "base/log.h"
#include "base/numbers.h"
#include "battle/world/card.h"
#include "castle/next_steps.h"
#include "castle/pages.h"
#include "castle/sounds.h"
#include "common/cells/held_counter.h"
#include "common/cells/upgrade_panel.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "player/battle_bag.h"
#include "tables/battle_config.h"
#include "tables/castle/ids.h"
#include "tables/castle_stage.h"
#include "tables/constant.h"
#include "tables/unit.h"

namespace {

struct ArcherLayout {
    static constexpr auto kLayout = "castle/TrainingArcher";
    Label *level, *count, *attack;
    Widget *ranks, *step, *gold, *arrows;
    void bind(Binder& b) {
        b("Panel_info1/Label_desc", level)("Panel_info2/Label_desc", count)("Panel_info3/Label_desc", attack);
        b("ranks", ranks)("step", step)("gold", gold)("arrows", arrows);
    }
};

/// The archers in their ranks: each level brings one more, and once there are twenty, dresses one of them better.
class TrainingArcher : public QVBaseUI {
public:
    TrainingArcher();

private:
    void refresh();
    void show_figures(const ArcherInfo& archers);
    Vec2 place_of(int32_t archer) const;

    ArcherLayout ui_;
    UpgradePanel& step_ = add_upgrade_panel(*ui_.step);
    std::vector<JexNdCard*> figures_;
};

TrainingArcher::TrainingArcher() : ui_(load<ArcherLayout>()) {
    follow_held_item(*ui_.gold, get_const_whole(ARCHER_UP_PID));
    follow_held_item(*ui_.arrows, get_const_whole(ARCHER_ADV_PID), {});
    update_red_func2(step_.button(), RID_TRAIN_306005);
    refresh();
    listen(EVN_REF_TRAIN, [this] { refresh(); });
    on_message(*this, [this](const JexGetTrainingEntityMsgAck&) { refresh(); });
    on_message(*this, [this](const JexTrainingOpMsgAck& done) {
        if (done.mEntityType != TrainingType::ARCHER) return;
        if (done.mRet != 0) return show_tips_pop(get_game_text(1209, "操作失败"));
        if (done.mOptType != TrainingOpType::LVUP) return;
        play_sfx_audio(kSoundRaised);
        refresh();
    });
}

void TrainingArcher::refresh() {
    const ArcherInfo archers = get_archer_obj_inf();
    step_.set_visible(archers.mArch != nullptr);
    if (!archers.mArch) return log_line("TrainingArcher", "error : myArcher is nil");
    QvBagHERO unit = *archers.mArch;
    unit.rebuild_props();
    const std::string count = std::to_string(std::clamp(archers.mCurLv, 1, MAX_ARCHER)) + "/20";
    ui_.level->set_text(format_game_text(36001005, "等级：%s", {std::to_string(archers.mCurLv)}));
    ui_.count->set_text(format_game_text(36001006, "人数：%s", {count}));
    ui_.attack->set_text(format_game_text(36001007, "攻击：%s", {get_num_show(unit.get_cur_atr(PROP_Attack))}));
    step_.show({.step = archer_step(archers.mCurLv),
                .action = get_game_text(1617, "升级"),
                .send =
                    [id = unit.mCfgID](RequestButton& request) {
                        send_training(request, TrainingOpType::LVUP, TrainingType::ARCHER, id);
                    },
                .top_words = get_game_text(1455, "弓箭手方阵已满级"),
                .limit_words = "城堡达到%s可继续升级",
                .sends_when_held = true});
    show_figures(archers);
}

Vec2 TrainingArcher::place_of(int32_t archer) const {
    constexpr int32_t kInRank = 5;
    return {ui_.ranks->size().w / 2 + 150.f * static_cast<float>(archer % kInRank - kInRank / 2),
            150.f * static_cast<float>(archer / kInRank)};
}

void TrainingArcher::show_figures(const ArcherInfo& archers) {
    const JXUnitDT* unit = archers.mArch->get_hero_cfg();
    for (int32_t i = 0; unit && i < archers.mCount; ++i) {
        const std::string dress = get_archer_res(i < archers.mUpNum ? archers.mDress : archers.mDress - 1);
        const bool is_new = static_cast<size_t>(i) == figures_.size();
        if (is_new) {
            JexNdCard& added = ui_.ranks->add(make_node<JexNdCard>(), -i / 5);  // the front rank covers the next
            added.set_name("archer" + std::to_string(i + 1));
            added.set_my_res(dress);
            added.int_card(unit->mUnitResID);
            added.set_position(place_of(i));
            added.set_scale(0.95f);
            figures_.push_back(&added);
        }
        JexNdCard& figure = *figures_[static_cast<size_t>(i)];
        if (!figure.set_my_res(dress) && !is_new) continue;
        figure.play_anima(true, FACE_TO_BB, ANI_DJ);
        Skeleton& light = ui_.ranks->add(CreateSkeletonAnimation("atlres/skleff/YX_xuanren01", "play"), -10);
        light.set_position(place_of(i));
        light.remove_at_end();
    }
}

}  // namespace

Owned<Node> make_archer_page() { return make_node<TrainingArcher>(); }
