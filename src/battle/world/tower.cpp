// What a world does in tower defence only: its map, and what it tells of it.

#include <cmath>

#include "battle/world/tower_land.h"
#include "battle/world/world.h"

namespace {

constexpr float kFinger = 80;

/// Hears a tap on a point of the map. The scene below hears it too, since it may be meant for the leader.
class PointTouch : public Widget {
public:
    PointTouch(const TowerMap::Point& point, std::function<void()> tapped) : tapped_(std::move(tapped)) {
        set_name(point.name);
        set_size({2 * kFinger, 2 * kFinger});
        set_anchor({0.5f, 0.35f});
        set_position({point.at.x, point.at.y});
        set_touch_enabled(true);
        set_swallow(false);
    }
    void touched(const Touch& touch) override {
        if (touch.phase == TouchPhase::Ended && (touch.now - touch.start).length() < kFinger / 2) tapped_();
    }

private:
    std::function<void()> tapped_;
};

}  // namespace

/// Puts it into the scene, and hears the taps on its points.
void BattleWorld::load_map(const std::string& map) {
    BattleField& field = battle_.field;
    if (tower_land_) tower_land_->remove();
    if (!field.map.load(map, field.ground) || !scene_) return;
    tower_land_ = &scene_->add(make_tower_land(field.map, scene_->size()), -10);
    for (const TowerMap::Point& point : field.map.points) {
        tower_land_->add(make_node<PointTouch>(point, [this, name = point.name] {
            if (state_ == BAT_RUN) emit(TowerNews{TowerNews::ClickPNT{name}});
        }));
    }
}

bool BattleWorld::report_tower() {
    if (!std::exchange(told_.points, true)) {
        for (const int32_t type : {TDP_LEAD, TDP_KEYP, TDP_BORN, TDP_BORM}) {
            if (!emit(TowerNews{TowerNews::ShowPNT{type}})) return false;
        }
    }
    if (const int32_t wave = battle_.waves.wave(); wave != told_.wave) {
        told_.wave = wave;
        if (!emit(TowerNews{TowerNews::EnableWave{wave, battle_.waves.waves()}})) return false;
    }
    const std::vector<BattleField::TowerNews> news = battle_.field.tower_news;  // the receiver may change the field
    for (const BattleField::TowerNews& one : news) {
        const bool told = one.caller      ? report_call(one)
                          : one.lives > 0 ? emit(TowerNews{TowerNews::EscapeTd{one.reward, one.lives}})
                                          : emit(TowerNews{TowerNews::DropTd{one.reward}}) &&
                                                emit(TowerNews{TowerNews::LeaderLearns()});
        if (!told) return false;
    }
    return report_leader();
}

/// A barracks at one of the map's points calls soldiers: the point shows how long that takes.
bool BattleWorld::report_call(const BattleField::TowerNews& call) {
    const Fighter* caller = battle_.field.find(call.caller);
    const TowerMap::Point* point = caller ? battle_.field.map.near(caller->at, kFinger) : nullptr;
    return !point || emit(TowerNews{TowerNews::BuildPNT{point->name, call.seconds}});
}

bool BattleWorld::report_leader() {
    const Fighter* leader = nullptr;
    for (int32_t i = 0; i < battle_.field.used; ++i) {
        const Fighter& fighter = battle_.field.fighters[static_cast<size_t>(i)];
        // One that was put there anew counts before the one that still lies where it fell.
        const bool better = fighter.fights() || (!leader && fighter.state == FighterState::fallen);
        if (better && fighter.side == OWN_SIDE && battle_.field.plan(fighter).kind == OBJT_LEAD) leader = &fighter;
    }
    if (!leader) return true;
    const auto life = static_cast<int32_t>(std::ceil(100 * leader->hp / std::max(leader->max_hp(), 1.0)));
    const bool walks = leader->fights() && leader->walks();
    const bool stopped = std::exchange(told_.leader_walks, walks) && !walks;
    if (std::exchange(told_.leader, life) != life && !emit(TowerNews{TowerNews::LeaderLife{life}})) return false;
    return !stopped || emit(TowerNews{TowerNews::LeaderStops()});
}
