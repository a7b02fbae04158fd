#include "battle/wall/strength.h"

#include "app/shared_values.h"
#include "battle/course/castle_figures.h"
#include "battle/course/race_bonus.h"
#include "battle/wall/hero_slot.h"
#include "battle/wall/manager.h"
#include "battle/wall/slots.h"
#include "player/battle_bag.h"

namespace {

constexpr float kFiguresBelowWall = 265;

}  // namespace

CastleStrength::CastleStrength(QvBatMgr& manager) : manager_(manager) {
    WallScene& scene = manager.get_qv_main();
    figures_ = &scene.get_battle_ui().add(make_node<CastleFigures>(), FLAG_Z_ORDER);
    figures_->set_anchor({0.5f, 0.5f});
    figures_->set_position({kDesignSize.w / 2, scene.get_wall_y() - kFiguresBelowWall});
}

CastleStrength::~CastleStrength() {
    if (figures_) figures_->remove();
}

void CastleStrength::update_castle_atr(bool animate) {
    const BattleWorld* world = manager_.get_qv_main().get_cpp_world();
    if (!world || !figures_) return;
    manager_.slots().show_castle_age(get_battle_bag().get_castle_level());
    init_expend_atrs();
    for (QvMainHero* hero : manager_.slots().heroes()) hero->reload_hero_equips();
    figures_->show(*world, animate);
}

void CastleStrength::show_castle_atr(bool show) {
    if (figures_) figures_->set_visible(show);
}

void CastleStrength::fader_castle_life(bool fade_in) {
    if (figures_) figures_->fader_castle_life(fade_in);
}

void CastleStrength::init_expend_atrs() {
    BattleWorld* world = manager_.get_qv_main().get_cpp_world();
    if (!world) return;
    mExAtrM = push_team_expend_atrs(true, manager_.get_my_team().mHero, *world);
    manager_.get_qv_main().on_race_bonus(mExAtrM);
}
