#include "app/effects.h"
#include "app/layers.h"
#include "app/sounds.h"
#include "castle/runes/rune_parts.h"
#include "castle/runes/rune_views.h"
#include "castle/sounds.h"
#include "common/cells/upgrade_panel.h"
#include "common/kit/locks.h"
#include "common/popups/desc_view.h"
#include "common/popups/item_card.h"
#include "common/popups/reward_window.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "tables/castle/ids.h"
#include "tables/rune.h"

namespace {

constexpr double kLongestForging = 5;  // seconds

struct RuneMakeLayout {
    struct Step {
        Widget *step, *dot;
        Image* ground;
        Label* name;
        void bind(Binder& b) { b.self(step)("bkg", ground)("tx1", name)("Red", dot); }
    };

    static constexpr auto kLayout = "castle/RuneMake";
    Button *help, *forge;
    Widget *anvil, *costs;
    ItemNode* preview;
    std::array<ItemNode*, 3> materials;
    Label *name, *condition;
    std::array<Step, kRuneGrades> steps;
    void bind(Binder& b) {
        b("Button_help", help)("Button_make", forge)("Image_rune", anvil)("centerNode", preview);
        b("costs", costs)("Image_prop{n}", materials)("Label_runeName", name)("Label_tips", condition)("Step{n}",
                                                                                                       steps);
    }
};

/// Forges one rune of a kind, in the grade that the player picks.
class RuneMake : public QVBaseUI {
public:
    explicit RuneMake(int32_t kind);
    void onClose() override;

private:
    bool is_open(int32_t grade) const;
    void show_steps();
    void update_make_info();
    void showMakeSkel(int32_t rune);

    const int32_t kind_;
    int32_t grade_ = 1;
    RuneMakeLayout ui_;
    RequestButton request_{{ui_.forge}};
};

RuneMake::RuneMake(int32_t kind) : kind_(kind), ui_(load<RuneMakeLayout>()) {
    set_name("RuneMake");
    add_touch_layout(false);
    int32_t grade = 0;
    for (const auto& step : ui_.steps) {
        if (is_open(++grade)) grade_ = grade;
        step.step->on_click([this, grade] {
            grade_ = grade;
            update_make_info();
        });
    }
    for (ItemNode* cell : ui_.materials) {
        cell->getTouchNode().on_click(
            [cell] { openItemDetailsView({.thing = {.mCfgID = cell->getItemData().mCfgID}}); });
    }
    ui_.help->on_click([] { openRuleDescView(SID_RUNE_10404); });
    ui_.forge->on_click([this] {
        if (can_forge(kind_, grade_)) request_.send(JexMakeRuneMsg{.mType = kind_, .mGrade = grade_, .mCount = 1});
    });
    on_message(*this, [this](const JexMakeRuneMsgAck& done) {
        if (done.mRet == 0) showMakeSkel(done.mRuneObj.mCfgID);
    });
    listen(BAG_UPDATE, [this] { update_make_info(); });
    update_make_info();
}

bool RuneMake::is_open(int32_t grade) const {
    const RuneCsvMake* recipe = get_rune_make_data(kind_, grade);
    return recipe && get_battle_bag().get_main_cur_wave() >= recipe->mBuildCondition;
}

void RuneMake::show_steps() {
    int32_t grade = 0;
    for (const auto& step : ui_.steps) {
        const int look = ++grade == grade_ ? 1 : is_open(grade) ? 2 : 3;
        step.ground->set_picture("institute/rune/FWDZ_n1_bg" + std::to_string(look) + ".png");
        step.name->set_color(theme_color(look == 1 ? "white" : look == 2 ? "sky" : "grey"));
        step.dot->set_visible(can_forge(kind_, grade));
    }
}

void RuneMake::update_make_info() {
    show_steps();
    const RuneCsvMake* recipe = get_rune_make_data(kind_, grade_);
    const bool open = is_open(grade_);
    ui_.condition->set_text(recipe && !open ? "主线通关数达到：" + std::to_string(recipe->mBuildCondition) : "");
    ui_.forge->set_visible(open);
    ui_.costs->set_visible(open);
    show_button_ready(*ui_.forge, can_forge(kind_, grade_));
    for (size_t i = 0; open && i < ui_.materials.size(); ++i) {
        const ItemCount cost = number_at(recipe->mBuildCost, i);
        ui_.materials[i]->updateView({.mCfgID = cost.mCfgID, .mCount = cost.mCount});
        ui_.materials[i]->setExtreNum(get_battle_bag().get_my_unique_item(cost.mCfgID));
    }
    const RuneCsvCompose* rune = get_rune_kind_item(kind_, grade_);
    ui_.name->set_text(rune ? rune->get_item_name() : "");
    if (rune) {
        ui_.preview->updateView({.mCfgID = rune->mCfgID});
    } else {
        ui_.preview->clear();
    }
}

void RuneMake::showMakeSkel(int32_t rune) {
    lock_world_touch(kLongestForging);
    play_sfx_audio(kSoundForge);
    if (Node* earlier = ui_.anvil->child("makeSkel")) earlier->remove();
    Skeleton& sparks = ui_.anvil->add(CreateSkeletonAnimation("atlres/uiskle/XLD_baodian", "animation"), 10);
    sparks.set_name("makeSkel");
    sparks.set_position({ui_.anvil->size().w / 2, ui_.anvil->size().h / 2});
    sparks.set_scale(2);
    sparks.on_cue([rune](const std::string& cue) {
        if (cue != "next") return;
        EndWaitLock();
        show_reward_window({{.what = ItemDT{.mCfgID = rune, .mCount = 1}}});
    });
}

void RuneMake::onClose() {
    events().raise(refreshMainView, kind_);
    remove();
}

}  // namespace

void open_rune_forge(int32_t kind) { add_to_main_center(make_node<RuneMake>(kind)); }
