#include "battle/course/unit_grid.h"

#include <algorithm>

#include "base/game_text.h"
#include "common/cells/hero_grid.h"
#include "common/kit/toast.h"
#include "player/battle_bag.h"
#include "tables/unit.h"

TeamMemberType get_team_member_type(int32_t unit_kind) {
    return unit_kind == OBJT_RUNE ? TEAM_TYPE_RUNE : to_team_type(unit_kind);
}

std::string get_team_name(int32_t unit_kind) {
    switch (unit_kind) {
        case OBJT_LEAD: return get_game_text(1896, "领军");
        case OBJT_BUILD: return get_game_text(1897, "建筑");
        case OBJT_YJUN: return get_game_text(1898, "远征军");
        case OBJT_RUNE: return get_game_text(1899, "符文");
        default: return get_game_text(1895, "英雄");
    }
}

Joining joining_of(const QvBatTeam& team, const QvBagHERO& unit) {
    const TeamMemberType group = get_team_member_type(unit.get_unit_kind());
    if (team.has_team_member(group, unit.get_db_id())) return Joining::member;
    if (team.has_same_unit(group, unit.get_cfg_id())) return Joining::twin;
    const QvBagHERO* partner = unit.mSoulConnID > 0 ? get_battle_bag().get_bag_hero(unit.mSoulConnID) : nullptr;
    const bool keyless = partner && partner->mSoulConnKey == 0 && unit.mSoulConnKey == 0;
    return keyless && team.has_team_member(group, partner->get_db_id()) ? Joining::linked : Joining::free;
}

void edit_with(HeroGrid& grid, std::function<Joining(const QvBagHERO&)> joining, std::function<void(int64_t)> toggle) {
    const auto joining_by_id = [&grid, joining = std::move(joining)](int64_t id) {
        const QvBagHERO* unit = grid.hero_of(id);
        return unit ? joining(*unit) : Joining::free;
    };
    grid.mark_by([joining_by_id](int64_t id) {
        const Joining how = joining_by_id(id);
        return how == Joining::free ? NS_NORMAL : how == Joining::member ? NS_SELELCT : NS_LOCK;
    });
    grid.dress_by([](Cell& cell, int64_t) {
        if (Node* where = cell.find("where")) where->set_visible(false);  // it speaks of the main stage's line-up
    });
    grid.on_hero([&grid, joining_by_id, toggle = std::move(toggle)](int64_t id) {
        switch (joining_by_id(id)) {
            case Joining::twin: show_tips_pop(1880, "已加入同类型队员了"); break;
            case Joining::linked: show_tips_pop(91000021, "虚空链接限制"); break;
            default: toggle(id); grid.refresh();
        }
    });
}

std::vector<int64_t> in_editor_order(std::vector<const QvBagHERO*> units,
                                     const std::function<Joining(const QvBagHERO&)>& joining) {
    std::ranges::stable_sort(units, [](const QvBagHERO* a, const QvBagHERO* b) { return comp_unit_all(*a, *b); });
    std::ranges::stable_partition(units, [&](const QvBagHERO* unit) { return joining(*unit) == Joining::member; });
    std::vector<int64_t> ids;
    for (const QvBagHERO* unit : units) ids.push_back(unit->get_db_id());
    return ids;
}

void say_team_broken() { show_tips_pop(1881, "队伍异常，无法加入新队员"); }
void say_team_full() { show_tips_pop(1882, "队伍已满，无法加入新队员了"); }
