// The scene's gold, and what the player does with it at the map's points.

#include <algorithm>
#include <vector>

#include "battle/sim/tower_map.h"
#include "battle/world/world.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "tower_defence/battle/scene.h"

namespace {

constexpr int kPanelZ = 9500;
constexpr float kAbove = 170, kBelow = 90, kBeside = 95;  // who stands on a point reaches so far from it
constexpr float kHead = 160, kFoot = 250;                 // the bars at the screen's edges

void say_gold_lacks() { show_pop_tips("金币不足"); }

/// How much of the roads lies under a panel; what two of them share counts twice.
int hidden_road(const TowerMap& map, const Rect& panel) {
    constexpr float kStep = 20, kHalfRoad = 40;
    const Rect over{panel.x - kHalfRoad, panel.y - kHalfRoad, panel.w + 2 * kHalfRoad, panel.h + 2 * kHalfRoad};
    int hidden = 0;
    for (const std::vector<BattlePoint>& road : map.routes) {
        for (size_t i = 1; i < road.size(); ++i) {
            const Vec2 from{road[i - 1].x, road[i - 1].y}, way = Vec2{road[i].x, road[i].y} - from;
            for (float at = 0; at < way.length(); at += kStep)
                hidden += over.contains(from + way * (at / way.length()));
        }
    }
    return hidden;
}

/// Above the point, below it or beside it: where the player still sees him who stands there, and most of who comes.
Vec2 panel_place(const TowerMap& map, Vec2 point, Size panel) {
    const float half = panel.w / 2, high = panel.h / 2, foot = get_td_more_h() / 2 + kFoot + high;
    const float head = TD_SCN_H - get_td_more_h() / 2 - kHead - high;
    const auto box_at = [&](Vec2 middle) { return Rect{middle.x - half, middle.y - high, panel.w, panel.h}; };
    const Rect figure{point.x - kBeside + 1, point.y - kBelow + 1, 2 * kBeside - 2, kAbove + kBelow - 2};
    const auto cost = [&](Vec2 middle) {
        const Rect covered = box_at(middle).meet(figure);
        return std::pair(covered.w * covered.h, hidden_road(map, box_at(middle)));
    };
    std::vector<Vec2> places;
    for (const float aside : {0.f, kBeside - half, half - kBeside, kBeside + half, -kBeside - half}) {
        for (const float up : {kAbove + high, -kBelow - high, 0.f}) {
            places.push_back({std::clamp(point.x + aside, half + 10, kDesignSize.w - half - 10),
                              std::clamp(point.y + up, foot, head)});
        }
    }
    return std::ranges::min(places, {}, cost);
}

}  // namespace

void QvTdBatScn::add_td_gold(int32_t gold) {
    if (purse_.add_td_gold(gold)) ref_td_gold();
}

bool QvTdBatScn::reduce_td_gold(int32_t price) {
    const bool paid = purse_.reduce_td_gold(price);
    if (paid) ref_td_gold();
    return paid;
}

void QvTdBatScn::ref_td_gold() {
    const int32_t gold = purse_.get_td_gold();
    ui_.gold->set_text(std::to_string(gold));
    if (panel_) panel_->ref_opt_inf(gold);

    const bool can_place =
        std::ranges::any_of(mTeamObj.guards(), [gold](const TdTeamMbr* guard) { return guard->can_be_placed(gold); });
    for (const auto& [name, any] : mTdPoints) {
        TdKeyPoint* point = key_point(name);
        if (point) {
            if (point->is_card_on()) {
                point->switch_td_up_icon(gold);
            } else {
                point->add_place_icon(can_place);
            }
        }
    }
}

TdKeyPoint* QvTdBatScn::key_point(const std::string& name) const {
    const auto found = mTdPoints.find(name);
    return found == mTdPoints.end() ? nullptr : dynamic_cast<TdKeyPoint*>(found->second);
}

void QvTdBatScn::on_click_td_point(TdKeyPoint& point) {
    remove_td_tips();
    const auto chosen = [this, &point](TdTeamMbr& member) { place_guard(point, member); };
    TdPointPanel& panel = field_.add(point.is_card_on() ? make_td_point_panel(point, deeds_at(point))
                                                        : make_td_card_panel(mTeamObj.guards(), chosen),
                                     kPanelZ);
    panel.set_anchor({0.5f, 0.5f});
    panel.set_position(panel_place(world().sim().field.map, point.get_base_pos(), panel.size()));
    panel.set_scale(0.8f);
    panel.run(ease_back_out(scale_to(0.12, 1.f)));
    panel.ref_opt_inf(purse_.get_td_gold());
    panel_ = &panel;
    looked_at_ = &point;
    point.show_reach();
}

void QvTdBatScn::place_guard(TdKeyPoint& point, TdTeamMbr& member) {
    if (member.is_used_up()) return show_pop_tips("该英雄已经上阵了");
    if (!member.can_be_placed(purse_.get_td_gold())) return say_gold_lacks();
    if (!point.place(member)) return show_pop_tips("数据异常");
    remove_td_tips();
    reduce_td_gold(member.get_mbr_upconst(1)->mCosts);
}

TdPointDeeds QvTdBatScn::deeds_at(TdKeyPoint& point) {
    const auto upgrade = [this, &point] {
        const TdUpCsv* next = point.next_level();
        if (!next) return;
        if (!reduce_td_gold(next->mCosts)) return say_gold_lacks();
        point.upgrade();
        ref_td_gold();
    };
    const auto gather = [this, &point] {
        remove_td_tips();
        set_touch_opt(TD_TCH_MEET);
        mPntOBJ = &point;
        point.show_gather_area();
    };
    const auto take_off = [this, &point] {
        const int32_t refund = point.refund();
        remove_td_tips();
        point.take_off();
        marks_.show_add_golds_eff(refund, point.get_base_pos());
        purse_.add_td_gold(refund);
        ref_td_gold();
    };
    return {upgrade, gather, take_off};
}

void QvTdBatScn::remove_td_tips() {
    if (panel_) panel_->remove();
    if (TdKeyPoint* point = std::exchange(looked_at_, {}).get()) point->hide_rang_flags();
}
