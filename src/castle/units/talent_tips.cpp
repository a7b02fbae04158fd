#include "castle/units/talent_tips.h"

#include "base/game_text.h"
#include "common/cells/upgrade_panel.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "engine/rich_text.h"
#include "protocol/building.h"
#include "tables/building_tech.h"

struct TalentTipsLayout {
    static constexpr auto kLayout = "castle/BuildTalentTips";
    Image* icon;
    Label *name, *level, *heading, *effect, *next_effect, *at_top, *closed;
    Widget* cost_box;
    HaveNeed cost;
    Button *up, *top;
    void bind(Binder& b) {
        b("Image_talent", icon)("Label_talentName", name)("Label_curLevel", level)("Label_cur", heading);
        b("Label_curDesc", effect)("Label_nextDesc", next_effect)("Label_levelMax", at_top)("Label_tips", closed);
        b("Image_45_0", cost_box)("Label_talentNum", cost)("Button_up", up)("Button_max", top);
    }
};

BuildTalentTips::BuildTalentTips(int32_t tech)
    : tech_(tech), ui_(std::make_unique<TalentTipsLayout>(load<TalentTipsLayout>())), request_({ui_->up}) {
    ui_->up->on_click([this] { press(); });
}

BuildTalentTips::~BuildTalentTips() = default;

void BuildTalentTips::show(TalentState state, int32_t points_left) {
    const JXTchOBJ* talent = get_tech_obj(tech_);
    if (!talent) return;
    const JXBldTchCsv *now = talent->get_tech_data(state.points), *next = talent->get_tech_data(state.points + 1);
    if (const JXBldTchCsv* shown = now ? now : next) {
        ui_->name->set_text(shown->mTechNm);
        ui_->icon->set_picture(shown->get_icon_img());
        create_rich_txt_node(shown->mDesc, *ui_->effect);
    }
    ui_->level->set_text(format_game_text(1997, "等级：%d/%d", {state.points, talent->mMaxPNT}));
    ui_->heading->set_text(state.points == 0 ? get_game_text(1998, "解锁效果") : get_game_text(1999, "本级效果"));
    create_rich_txt_node(next ? next->mDesc : "", *ui_->next_effect);

    const bool full = state.points >= talent->mMaxPNT;
    open_ = state.open, affordable_ = points_left > 0;
    ui_->at_top->set_visible(full);
    ui_->top->set_visible(full);
    ui_->up->set_visible(!full);
    ui_->closed->set_visible(!full && !open_);
    ui_->cost_box->set_visible(!full && open_);
    ui_->cost.show(points_left, 1);
    show_button_ready(*ui_->up, open_ && affordable_);
}

void BuildTalentTips::press() {
    const JXTchOBJ* talent = get_tech_obj(tech_);
    if (request_.waits() || !talent) return;
    if (!open_) return show_tips_pop(get_game_text(1621, "前置条件不满足"));
    if (!affordable_) return show_tips_pop(get_game_text(2005, "科技点不足"));
    request_.send(JexTalentUpMsg{.mBuildingID = talent->mBldID, .mTechID = tech_});
}
