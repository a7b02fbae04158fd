#include "battle/wall/castle_figures.h"

#include <cmath>

#include "base/numbers.h"
#include "engine/action.h"
#include "engine/label.h"

namespace {

void fade_plate(Node& plate, bool in) {
    plate.stop_actions();
    plate.run(fade_to(1, in ? 1 : 0));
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

void CastleFigures::show(Figure life, Figure armour, bool animate) {
    mHPCastle.update_more_atr(life.own, life.added, animate);
    mDFCastle.update_more_atr(armour.own, armour.added, animate);
    ui_.castleHP->set_text(get_num_show_by_type(std::round(life.own + life.added), NUM_SHOW_TYPE1));
    ui_.castleDF->set_text(get_num_show_by_type(std::round(armour.own + armour.added), NUM_SHOW_TYPE1));
}

void CastleFigures::fader_castle_life(bool fade_in) {
    fade_plate(*ui_.plain, fade_in);
    mbOut = fade_in;
    if (!fade_in) fade_plate(*ui_.detailed, true);
}

void CastleFigures::tick(double dt) {
    mHPCastle.run_more_anima(dt);
    mDFCastle.run_more_anima(dt);
    if (mHPCastle.is_anima_over() && mDFCastle.is_anima_over() && std::exchange(mbOut, false))
        fade_plate(*ui_.detailed, false);
}
