#include "app/arc.h"
#include "app/effects.h"
#include "base/game_text.h"
#include "base/log.h"
#include "castle/next_steps.h"
#include "castle/statue_bonus.h"
#include "castle/units/talent_page.h"
#include "castle/units/unit_panel.h"
#include "common/cells/power_num.h"
#include "common/hub/red_dot.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "tables/building.h"
#include "tables/castle/ids.h"
#include "tables/power.h"
#include "tables/skill.h"
#include "tables/unit.h"

namespace {

constexpr int32_t kLevelsATalent = 10;

/// A locked building has one view. An owned one has two tabs: its levels, and the talents that they earn.
class BuildDetailInfo : public UnitPanel {
public:
    explicit BuildDetailInfo(int32_t building);

private:
    enum BuildType { ACTIVATE = 1, UP = 2, COMMAND = 3 };

    void add_tabs();
    void updateInfoWithType(int mode);
    void updateBuildUpInfo();
    void show_anew() override { updateBuildUpInfo(); }
    void show_points();
    void on_raised(const JexBuildUpMsgAck& done);
    void fly_talent_point();

    Label* points_ = nullptr;  // on the talents' tab
};

BuildDetailInfo::BuildDetailInfo(int32_t building) : UnitPanel(building, get_build_top_image(building)) {
    ui_.life.box->set_visible(false);
    ui_.defence.box->set_visible(false);
    ui_.talent_bar->set_visible(!was_locked_);
    add_tabs();
    update_red_func2(step_.button(), RID_BUILD_309008, building);
    updateInfoWithType(was_locked_ ? ACTIVATE : UP);
    on_message(*this, [this](const JexBuildUpMsgAck& done) { on_raised(done); });
    on_message(*this, [this](const JexBuildDetailMsgAck& detail) {
        show_points();
        if (detail.mRet == 0 && detail.mUid == get_role_id() && detail.mBuildingID == unit_) catch_up();
    });
    if (was_locked_) return;

    on_message(*this, [this](const JexTalentUpMsgAck&) { show_points(); });
    on_message(*this, [this](const JexTalentResetMsgAck&) { show_points(); });
    ui_.back_page->add(make_talent_page(building));
    JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = building, .mUid = get_role_id()});
}

void BuildDetailInfo::add_tabs() {
    show_tabs(!was_locked_);
    ui_.tabs->set_tabs({{UP, get_game_text(1617, "升级")}, {COMMAND, get_game_text(1988, "天赋")}}, UP,
                       [this](int mode) { updateInfoWithType(mode); });
    Widget &levels = *ui_.tabs->tab(UP), &talents = *ui_.tabs->tab(COMMAND);
    levels.set_name("Button_level");
    talents.set_name("Button_talend");
    update_red_func2(levels, RID_BUILD_309007, unit_);
    update_red_func2(talents, RID_BUILD_309010, unit_);
    points_ = &talents.add(make_node<Label>("", "bad"));
    points_->set_font_size(theme_text("tab").size);
    points_->set_name("TechNum");
    points_->set_anchor({0, 0.5f});
    points_->set_position({talents.size().w / 2 + 46, talents.size().h / 2});
    show_points();
}

void BuildDetailInfo::updateInfoWithType(int mode) {
    ui_.front->set_visible(mode != COMMAND);
    ui_.back_page->set_visible(mode == COMMAND);
    // Red is lost on the golden tab.
    points_->set_color(mode == COMMAND ? theme_color("ink") : theme_text("bad").color);
    updateBuildUpInfo();
}

void BuildDetailInfo::updateBuildUpInfo() {
    const int32_t level = std::max(own_level_of(unit_), 1), in_ten = (level - 1) % kLevelsATalent;
    show_values({.attack = add_shenx_prop(PROP_Attack, values().attack, SHENX_BULD)});
    const JXUnitDT* row = get_unit_data(unit_);
    ui_.notes[0].show(row ? get_skill_cfg_data(row->get_build_skill_id(), level) : nullptr);
    const UpgradeStep step = next_step_of(unit_);
    ui_.talent_progress->set_percent(static_cast<float>(in_ten + 1) * 100 / kLevelsATalent);
    ui_.talent_in->set_text(step.at_top ? "" : format_text("再升%d级", {kLevelsATalent - in_ten}));
    step_.show({.step = step,
                .action = is_locked() ? get_game_text(1991, "解锁") : get_game_text(1990, "研发"),
                .send = [this](RequestButton& request) { request.send(JexBuildUpMsg{unit_}); },
                .top_words = get_game_text(1989, "建筑等级已达上限"),
                .limit_words = "城堡达到%s可继续升级",
                .on_leave = [this] { onClose(); }});
}

void BuildDetailInfo::show_points() {
    const int32_t points = get_battle_bag().mAchievePoint;
    points_->set_text(points > 0 ? format_text("(%d)", {points}) : "");
}

void BuildDetailInfo::on_raised(const JexBuildUpMsgAck& done) {
    if (done.mRet != 0) return log_line("BUILD_UP_MSG_ACK: msg error .. " + std::to_string(done.mRet), "");
    if (done.mBuildingID != unit_) return;
    if (was_locked_) return announce_unlock();
    const double power = cal_unit_power(done.mNewLevel, OBJT_BUILD, unit_);
    showBatAni(power, power - cal_unit_power(done.mNewLevel - 1, OBJT_BUILD, unit_));
    updateBuildUpInfo();
    flash();
    if (done.mNewLevel % kLevelsATalent == 1) {
        fly_talent_point();
    } else {
        show_points();
    }
}

void BuildDetailInfo::fly_talent_point() {
    const auto middle_of = [this](const Node& node) {
        return ui_.ground->from_world(node.to_world({node.size().w / 2, node.size().h / 2}));
    };
    const Vec2 from = middle_of(*ui_.talent_icon), to = middle_of(*ui_.tabs->tab(COMMAND));
    const Vec2 bend{from.x + 160, (from.y + to.y) / 2};
    Image& point = ui_.ground->add(make_node<Image>(ui_.talent_icon->picture()), 1000);
    point.set_name("flying_point");
    point.set_anchor({0.5f, 0.5f});
    point.set_position(from);
    const auto arrive = [this, to] {
        Skeleton& burst = ui_.ground->add(CreateSkeletonAnimation("atlres/uiskle/tubiao_bao", "tubiao_bao"), 1000);
        burst.set_name("baoAnim");
        burst.set_position(to);
        burst.remove_at_end();
        show_points();
    };
    point.run(sequence({arc_to(0.3, from, bend, to), scale_to(0.1, 1.3f), wait(0.1), scale_to(0.1, 1), wait(0.1),
                        call(std::function<void()>(arrive)), remove_self()}));
}

}  // namespace

Owned<UnitPanel> make_building_panel(int32_t building) { return make_node<BuildDetailInfo>(building); }
