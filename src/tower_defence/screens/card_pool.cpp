#include "tower_defence/screens/card_pool.h"

#include "base/format.h"
#include "battle/course/unit_grid.h"
#include "common/cells/hero_grid.h"
#include "common/cells/tab_bar.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "player/battle_bag.h"
#include "tower_defence/guide_steps.h"

namespace {

bool stands_on_points(int32_t kind) { return kind == OBJT_HERO || kind == OBJT_BUILD; }

auto joining_in(const QvTeamTd& team) {
    return [&team](const QvBagHERO& unit) {
        if (team.has_mbr_of(unit.get_db_id())) return Joining::member;
        return team.has_same_unit(unit.get_cfg_id()) ? Joining::twin : Joining::free;
    };
}

}  // namespace

void TdCrdPolUI::Layout::bind(Binder& b) {
    b("lst", grid)("title", title)("heroB", pages)("save", save)("fold", fold);
    b("empty", nothing)("empty/txt_empty", why_nothing);
}

TdCrdPolUI::TdCrdPolUI(QvTdPolCrd pool, QvTeamTd& team, Calls calls)
    : ui_(load<Layout>()), mCrdPol(std::move(pool)), team_(team), calls_(std::move(calls)) {
    set_name("tdPol");
    ui_.pages->set_tabs({{OBJT_HERO, get_team_name(OBJT_HERO)}, {OBJT_BUILD, get_team_name(OBJT_BUILD)}}, OBJT_HERO,
                        [this](int kind) {
                            if (kind != mSelKind) on_change_page(kind);
                        });
    ui_.pages->set_visible(false);
    ui_.save->on_click([this] { OnClickSaveTdBTN(); });
    ui_.fold->on_click([this] { remove(); });
    update_save_btn(false);  // until something has changed
    guide_target(*this, GUIDE_STEP1026, [this] { return next_guard(); });
    guide_target(*this, GUIDE_STEP1027, [this] { return can_save_ ? ui_.save : ui_.fold; });
    edit_with(*ui_.grid, joining_in(team_), [this](int64_t unit) { apply_td_team_change(unit); });
}

void TdCrdPolUI::sim_touch_tab_btn(int32_t kind) {
    if (kind != mSelKind && !(stands_on_points(kind) && stands_on_points(mSelKind))) on_change_page(kind);
}

void TdCrdPolUI::on_change_page(int32_t kind) {
    mSelKind = kind;
    ui_.title->set_text(get_team_name(kind));
    ui_.title->set_visible(!stands_on_points(kind));
    ui_.pages->set_visible(stands_on_points(kind));
    if (stands_on_points(kind)) ui_.pages->choose(kind);
    const std::vector<int64_t> cards = in_editor_order(mCrdPol.get_unit_cards(kind), joining_in(team_));
    ui_.grid->show(cards);
    ui_.nothing->set_visible(cards.empty());
    ui_.why_nothing->set_text(format_text("还没有能上场的%s", {get_team_name(kind)}));
    if (!cards.empty()) ui_.grid->jump_to(cards.front());
}

void TdCrdPolUI::apply_td_team_change(int64_t unit) {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(unit);
    if (mSelKind == OBJT_NONE || !held) return say_team_broken();
    if (!team_.remove_mbr_of(unit)) {
        if (team_.is_team_full(held->get_unit_kind())) return say_team_full();
        team_.add_bag_team_mbr(held);
    }
    calls_.changed();
    update_save_btn(team_.is_full_team());
}

void TdCrdPolUI::update_save_btn(bool on) {
    can_save_ = on;
    ui_.save->set_dimmed(!on);
}

void TdCrdPolUI::OnClickSaveTdBTN() {
    if (!can_save_) {
        const int32_t missing = get_td_max_mbrs() - team_.get_mbr_counts();
        return show_pop_tips(missing > 0 ? format_text("还差%d位，带满后才能保存", {missing}) : "队伍没有变化");
    }
    if (!team_.send_td_team()) return say_team_full();
    update_save_btn(false);
    calls_.saved();
    remove();
}

/// The guide has a few guards chosen, one after the other.
GuideAnswer TdCrdPolUI::next_guard() {
    constexpr size_t kEnough = 4;
    if (team_.guards().size() >= kEnough || team_.is_team_full(OBJT_HERO)) return GuideAnswer::already();
    for (const int64_t unit : ui_.grid->seen()) {
        const QvBagHERO* held = get_battle_bag().get_bag_hero(unit);
        if (held && !team_.has_same_unit(held->get_cfg_id())) return ui_.grid->cell_of(unit);
    }
    return team_.guards().empty() ? GuideAnswer() : GuideAnswer::already();
}
