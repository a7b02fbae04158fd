// A gem and its next level: one step at a time, as many as the player can pay for, or all the way back.
#include "base/game_text.h"
#include "base/level_text.h"
#include "base/numbers.h"
#include "common/cells/upgrade_panel.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/message_box.h"
#include "engine/action.h"
#include "hero/gear/pieces.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/as_thing.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/gem.h"

namespace {

struct GemLayout {
    static constexpr auto kLayout = "gear/Gem";
    Node *frame, *all, *attributes, *gifts, *step;
    ItemNode* cell;
    Label *name, *level, *next_level, *gains;
    Image *arrow, *grade_dot;
    Button *reset, *grade, *climb;
    void bind(Binder& b) {
        b("frame", frame)("all", all)("gem", cell)("txt_name", name)("txt_level", level)("arrow", arrow);
        b("txt_gains", gains)("txt_next", next_level)("attributes", attributes)("gifts", gifts)("step", step);
        b("btn_reset", reset)("btn_grade", grade)("btn_grade/dot", grade_dot)("btn_climb", climb);
    }
};

class DmdView : public BaseTip {
public:
    explicit DmdView(const QvBagDmD& gem)
        : gem_(gem.mDbID), level_(gem.mDmDLv), ui_(load<GemLayout>()), step_(add_upgrade_panel(*ui_.step)) {
        ui_.climb->on_click([this] { ask_about_climb(); });
        ui_.reset->on_click([this] { ask_about_reset(); });
        ui_.grade->on_click([this] { show_dmd_grade_view(gem_); });
        listen(MDM_BAG_UPDATE, [this] { look_again(); });
        listen(BAG_UPDATE, [this] { show_climb(); });
        updateView(gem);
    }

private:
    const QvBagDmD* gem() const { return find_real_dmd(gem_); }

    /// The news of a new level may come before the reply to the request, or after it.
    void look_again() {
        const QvBagDmD* gem = this->gem();
        if (!gem) return onClose();  // used up for another one
        const int32_t before = std::exchange(level_, gem->mDmDLv);
        updateView(*gem);
        if (before < level_ && get_dmd_lvcfg(before) && get_dmd_lvcfg(level_)) celebrate(*gem, level_ - before);
    }

    void updateView(const QvBagDmD& gem) {
        const UpgradeStep step = gem_step(gem.mDmDLv);
        QvBagDmD next = gem;
        if (!step.at_top) ++next.mDmDLv;
        ui_.cell->updateView(gem.shown());
        show_item_name(*ui_.name, gem.get_item_cfg()->get_item_name(), gem.get_quality());
        ui_.level->set_text(level_text(gem.mDmDLv));
        ui_.next_level->set_text(level_text(next.mDmDLv));
        for (Node* part : std::initializer_list<Node*>{ui_.arrow, ui_.next_level}) part->set_visible(!step.at_top);
        show_gem_attributes(*ui_.attributes, gem, step.at_top ? nullptr : &next);
        show_gifts(gem);
        step_.show({.step = step,
                    .action = get_game_text(1617, "升级"),
                    .send = [this](RequestButton&) { raise_to(level_ + 1); },
                    .top_words = get_game_text(1462, "您已升到最高等级了"),
                    .short_words = get_game_text(46000004, "升级材料不足！")});
        ui_.climb->set_visible(!step.at_top);
        show_climb();
        ui_.reset->set_visible(gem.can_dwn_dmd_level());
        ui_.grade_dot->set_visible(find_gem_chances().can_raise_grade(gem));
        fit_frame(*ui_.frame, *ui_.all);
    }

    void show_climb() { ui_.climb->set_grey(get_payable_gem_level(level_) == level_); }

    /// What higher grades bring besides.
    void show_gifts(const QvBagDmD& gem) {
        constexpr float kWidth = 740;
        ui_.gifts->remove_children();
        for (const TipBonus::Line& gift : gem.get_gifts()) {
            auto line = cloneShowItem<TipAddProp>();
            line->row.updateView(gift, kWidth);
            ui_.gifts->add(std::move(line));
        }
    }

    void celebrate(const QvBagDmD& gem, int32_t levels) {
        std::string gains = "等级 +" + std::to_string(levels);
        for (const TipAttribute& gain : gem.get_more_lvup_base_attrs(levels)) {
            gains += "\n" + gain.mPropName + " +" + attribute_text(gain.mPropID, gain.mAttVal, NUM_SHOW_TYPE8);
        }
        ui_.gains->set_text(gains);
        ui_.gains->set_opacity(1);
        ui_.gains->run(sequence({wait(1), fade_to(0.7, 0)}), 1);  // in place of the last one
        sparkle_on(*ui_.cell);
    }

    void raise_to(int32_t level) {
        if (const QvBagDmD* gem = this->gem())
            asking_.send(CSDmdOpt{MSG_DMDOPT_LVUP, gem->mCfgID, gem_, DmdOptLvUp{level_, level}});
    }

    void ask_about_climb() {
        if (asking_.waits()) return;
        const int32_t from = level_, to = get_payable_gem_level(from);
        if (to == from) return show_tips_pop(46000004, "升级材料不足！");
        const auto agree = [view = Weak(this), from, to] {
            if (view && view->level_ == from) view->raise_to(to);
        };
        openFuncBox({.title = get_game_text(1181, "一键升级"), .buttons = {{.on_click = agree}, {}}},
                    BoxLevels{get_dmd_levels_cost(from, to), from, to});
    }

    void ask_about_reset() {
        if (asking_.waits()) return;
        BoxThings back;
        for (const ItemDT& thing : as_things(get_dmd_levels_cost(1, level_))) back.things.push_back({thing});
        const auto agree = [view = Weak(this), from = level_] {
            if (view && view->level_ == from) view->reset();
        };
        openFuncBox({.title = get_game_text(1015, "重置"),
                     .text = "宝石将回到1级，并返还升级用掉的全部材料：",
                     .buttons = {{.on_click = agree}, {}}},
                    std::move(back));
    }

    void reset() {
        if (const QvBagDmD* gem = this->gem())
            asking_.send(CSDmdOpt{MSG_DMDOPT_LVDOWN, gem->mCfgID, gem_, DmdOptLvDwn{level_, 1}});
    }

    const int64_t gem_;
    int32_t level_;  // as it is shown
    GemLayout ui_;
    UpgradePanel& step_;
    RequestButton asking_{{&step_.button(), ui_.climb, ui_.reset}};
};

}  // namespace

void show_dmd_view(int64_t gem) {
    if (const QvBagDmD* own = find_real_dmd(gem)) open_one<DmdView>(*own);
}
