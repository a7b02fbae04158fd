#include "battle/placement/hud.h"

#include "app/debug.h"
#include "app/effects.h"
#include "base/format.h"
#include "base/numbers.h"
#include "base/times.h"
#include "battle/course/battle_debug.h"
#include "battle/course/battle_options.h"
#include "battle/course/castle_bar.h"
#include "battle/course/castle_figures.h"
#include "battle/placement/placed_team.h"
#include "battle/placement/roster.h"
#include "battle/world/world.h"
#include "common/cells/power_num.h"
#include "engine/action.h"
#include "engine/button.h"

void PlacementButtons::bind(Binder& b) {
    b("backBTN", back)("btnSave", save)("btnStart", start)("btnPause", pause)("btnFast", fast)("DebugCpy{n}", debug);
}

struct PlacementHudLayout {
    static constexpr auto kLayout = "placement/BattlePvP";
    PlacementButtons buttons;
    Node *placing, *fighting, *high, *low, *middle, *wall, *far_wall, *figures, *own_bonus, *other_bonus;
    Node *own_power, *other_power, *own_digits, *other_digits, *counts, *tools, *mirrors, *watching;
    std::array<Node*, 4> kinds;
    std::array<Label*, 4> placed;
    Label *clock, *waves, *coefficient;
    void bind(Binder& b) {
        buttons.bind(b);
        b("placing", placing)("BatInf", fighting)("high", high)("low", low)("middle", middle);
        b("wall", wall)("far_wall", far_wall)("figures", figures)("Atr1", own_bonus)("Atr2", other_bonus);
        b("bPower", own_power)("tPower", other_power)("bPower/val", own_digits)("tPower/val", other_digits);
        b("teamInf", counts)("txt{n}", kinds)("txt{n}/txt01", placed);
        b("clock", clock)("txtWave", waves)("tools", tools)("mirrors", mirrors)("difCoef", coefficient)("watching",
                                                                                                        watching);
    }
};

namespace {

template <class Part>
Part& add_centred(Node& place, Owned<Part> part) {
    Part& put = place.add(std::move(part));
    NtfCenterNode(put, place);
    return put;
}

void show_power_in(Node& place, double power) {
    place.remove_children();
    Owned<Node> digits = show_power_num(power);
    digits->set_scale(std::min({0.8f, place.size().w / std::max(digits->size().w, 1.f)}));
    add_centred(place, std::move(digits));
}

}  // namespace

PlacementHud::PlacementHud(BattleCourse& battle, PlacementUse use, Node& field, const PlacementGround& ground)
    : battle_(battle), use_(use), ui_(std::make_unique<PlacementHudLayout>(load<PlacementHudLayout>())) {
    set_anchor({});
    ui_->high->set_position(ui_->high->position() - Vec2{0, get_ios_top()});
    ui_->middle->set_anchor({0.5f, 0.5f});
    ui_->middle->set_position(field.transform()({kDesignSize.w / 2, ground.height / 2}));
    mCastle1 = &add_centred(*ui_->wall, make_node<CastleBar>(true, field, 134));
    set_wall_width(ui_->wall->size().w);
    if (use != PlacementUse::Copy)
        mCastle2 = &add_centred(*ui_->far_wall, make_node<CastleBar>(false, field, ground.castle_y(false) - 40));
    mAtrCastle = &add_centred(*ui_->figures, make_node<CastleFigures>());
    mAtrCastle->fader_castle_life(false);
    own_bonus_ = &add_centred(*ui_->own_bonus, make_node<RaceBonusButton>());
    other_bonus_ = &add_centred(*ui_->other_bonus, make_node<RaceBonusButton>());
    if (Owned<Node> strip = add_batscn_debug(battle)) add_centred(*ui_->tools, std::move(strip));

    const bool watches = use == PlacementUse::Watch;
    const bool has_opponent = watches || use == PlacementUse::Duel;
    for (Node* own : {ui_->low, ui_->own_power, ui_->counts}) own->set_visible(!watches);
    ui_->watching->set_visible(watches);
    ui_->high->set_visible(has_opponent);
    ui_->other_power->set_visible(watches || (has_opponent && battle.get_battle_arg().mbVieawT));
    ui_->buttons.save->set_visible(use == PlacementUse::Defence);
    ui_->buttons.start->set_visible(use == PlacementUse::Duel || use == PlacementUse::Copy);
    ui_->buttons.fast->set_grey(!is_fast_on());
    ui_->mirrors->set_visible(is_debug() && use != PlacementUse::Copy && !watches);
    update_target_pvp_team_inf(0);
}
PlacementHud::~PlacementHud() = default;

const PlacementButtons& PlacementHud::buttons() const { return ui_->buttons; }

void PlacementHud::hide_pause_button() {
    Button &pause = *ui_->buttons.pause, &fast = *ui_->buttons.fast;
    pause.set_visible(false);
    fast.set_position(pause.position() - Vec2{20, 0});
}

void PlacementHud::update_my_pvp_team_inf(const PlacedTeam& team, const PlacementRoster& roster, bool animate) {
    for (size_t row = 0; const auto& [group, kind] : kPlacedKinds) {
        ui_->kinds[row]->set_visible(roster.is_unit_active(kind));
        ui_->placed[row++]->set_text(std::to_string(team.get_join_counts(kind)));
    }
    show_power_in(*ui_->own_digits, team.get_my_bat_power());
    if (const BattleWorld* world = battle_.get_cpp_world()) mAtrCastle->show(*world, animate);
}

void PlacementHud::update_target_pvp_team_inf(double power) { show_power_in(*ui_->other_digits, power); }

void PlacementHud::show_race_bonus(bool own, RaceBonus active) {
    (own ? own_bonus_ : other_bonus_)->show(std::move(active));
}

void PlacementHud::show_start_asked() { mAtrCastle->fader_castle_life(true); }

void PlacementHud::show_battle() {
    for (Node* gone : {ui_->placing, ui_->middle, ui_->figures}) gone->set_visible(false);
    ui_->fighting->set_visible(true);
    NtfRunfadeIn(*ui_->fighting, 0, 0.3);
    const float width = mCastle1->size().w;  // it takes the room of the castle's figures
    run(ease_sine_out(change(0.4, [this, width](Node&, float part) { set_wall_width(width + (880 - width) * part); })));
    show_castle(true, 100);
    show_castle(false, 100);
    show_clock();
    every(
        0.25, [this](double) { show_clock(); }, "clock");
}

void PlacementHud::set_wall_width(float width) {
    mCastle1->set_size({width, ui_->wall->size().h});
    mCastle1->layout().set_size(mCastle1->size());
    NtfCenterNode(mCastle1->layout(), *mCastle1);
    mCastle1->set_position({width / 2, ui_->wall->size().h / 2});
}

void PlacementHud::show_castle(bool own, double percent) {
    CastleBar* bar = own ? mCastle1 : mCastle2;
    if (!bar) return;
    bar->show_life(percent, battle_.get_cpp_world());
    (own ? ui_->own_bonus : ui_->other_bonus)->set_visible(percent > 0);
}

void PlacementHud::show_clock() {
    BattleWorld* world = battle_.get_cpp_world();
    if (!world || battle_.phase() > BattlePhase::Running) return;
    const Battle& fight = world->sim();
    const double fought = std::max(fight.seconds() - fight.setup.delay, 0.0);
    ui_->clock->set_text(format_seconds(std::max(fight.setup.clock - fought, 0.0)));
    ui_->waves->set_visible(world->get_max_wave() > 0);
    ui_->waves->set_text(format_text("%d/%d 波", {std::max(world->get_wave_num(), 1), world->get_max_wave()}));
}

void PlacementHud::update_dif_coef(double coefficient) {
    const double given = battle_.get_battle_arg().mAtrCoef;
    ui_->coefficient->set_visible(is_design_debug());
    ui_->coefficient->set_text(format_number_4f(given) + ", " + format_number_4f(coefficient) + ", " +
                               format_number_4f(given * coefficient));
}
