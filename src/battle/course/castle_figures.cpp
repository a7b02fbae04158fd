#include "battle/course/castle_figures.h"

#include <cmath>

#include "base/numbers.h"
#include "battle/world/world.h"
#include "engine/action.h"
#include "engine/label.h"
#include "player/battle_bag.h"

namespace {

/// Never both at once: they stand in the same place.
void swap_plates(Node& leaves, Node& comes) {
    for (Node* plate : {&leaves, &comes}) plate->stop_actions();
    leaves.run(fade_to(0.25, 0));
    comes.run(sequence({wait(0.25), fade_to(0.75, 1)}));
}

}  // namespace

void CastleFigures::Layout::bind(Binder& b) {
    b("plain", plain)("castleHP", castleHP)("castleDF", castleDF);
    b("CastleAtr", detailed)("txthp", txthp)("difHP", difHP)("txtdef", txtdef)("difDF", difDF);
}

CastleFigures::CastleFigures()
    : ui_(load<Layout>(Fit::Own)), mHPCastle(*ui_.txthp, *ui_.difHP), mDFCastle(*ui_.txtdef, *ui_.difDF) {
    ui_.detailed->set_cascade_opacity(true);
    ui_.detailed->set_opacity(0);
}

void CastleFigures::show(const BattleWorld& world, bool animate) {
    QvBagHERO castle(UNIT_CASTLE, UNIT_CASTLE);
    castle.mHeroLv = get_battle_bag().get_castle_level();
    castle.rebuild_props();
    const double life = castle.get_cur_atr(PROP_MaxHP), armour = castle.get_cur_atr(PROP_Armor);
    const BattleWorld::Supply heroes = world.get_heroes_supply();
    mHPCastle.update_more_atr(life, heroes.mAddHP, animate);
    mDFCastle.update_more_atr(armour, heroes.mArmor, animate);
    ui_.castleHP->set_text(get_num_show_by_type(std::round(life + heroes.mAddHP), NUM_SHOW_TYPE1));
    ui_.castleDF->set_text(get_num_show_by_type(std::round(armour + heroes.mArmor), NUM_SHOW_TYPE1));
}

void CastleFigures::fader_castle_life(bool fade_in) {
    mbOut = fade_in;
    if (!fade_in) swap_plates(*ui_.plain, *ui_.detailed);
}

void CastleFigures::tick(double dt) {
    mHPCastle.run_more_anima(dt);
    mDFCastle.run_more_anima(dt);
    if (mHPCastle.is_anima_over() && mDFCastle.is_anima_over() && std::exchange(mbOut, false))
        swap_plates(*ui_.detailed, *ui_.plain);
}
