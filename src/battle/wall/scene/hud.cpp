#include "battle/wall/scene/hud.h"

#include <algorithm>
#include <cmath>

#include "app/debug.h"
#include "app/effects.h"
#include "base/numbers.h"
#include "base/times.h"
#include "battle/course/battle_debug.h"
#include "battle/course/battle_options.h"
#include "battle/course/castle_bar.h"
#include "battle/course/course.h"
#include "battle/course/race_bonus.h"
#include "battle/world/world.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "player/level_skip.h"
#include "tables/battle_copy.h"

void WallButtons::bind(Binder& b) {
    b("btnStart", start)("backBTN", back)("btnPause", pause)("btnFast", fast)("btnAuto", automatic);
    b("circleNode", circle);
}

struct WallHudLayout {
    static constexpr auto kLayout = "battle/BattleMain";
    WallButtons buttons;
    Node *ground, *editing, *controls, *tools, *wall, *high, *top, *far_wall, *own_bonus, *other_bonus, *boss,
        *segments, *debug;
    Progress *waves, *boss_life;
    Label *name, *wave_text, *clock, *score, *boss_name, *coefficient, *difficulty;
    void bind(Binder& b) {
        buttons.bind(b);
        b("ground", ground)("editing", editing)("name", name)("controls", controls)("tools", tools)("wall", wall);
        b("high", high)("Atr1", own_bonus)("Atr2", other_bonus);
        b("far_wall", far_wall)("BatInf", top)("wave", waves)("txtWave", wave_text)("clock", clock)("score", score);
        b("boss", boss)("bossHP", boss_life)("hpSeg", segments)("txtBoss", boss_name);
        b("debug", debug)("difCoef", coefficient)("RndDif", difficulty);
    }
};

namespace {

template <class Part>
Part& put_in_middle(Node& place, Owned<Part> part) {
    Part& put = place.add(std::move(part));
    NtfCenterNode(put, place);
    return put;
}

std::string name_of_boss(BattleWorld& world) {
    const BattleField& field = world.sim().field;
    const auto boss = std::ranges::find_if(
        field.fighters, [](const Fighter& fighter) { return fighter.fights() && fighter.has(BOF_BOSS); });
    const JXUnitDT* row = boss == field.fighters.end() ? nullptr : get_unit_data(field.plan(*boss).unit);
    return row ? row->get_unit_name() : "";
}

}  // namespace

float wave_bar_percent(double spent, double longest) {
    return static_cast<float>(std::clamp(100 - spent / std::max(longest, 1.0) * 100, 0.0, 100.0));
}

WallHud::WallHud(BattleCourse& battle, const CopyBatCsv& copy, Node& field, float wall)
    : battle_(battle),
      ui_(std::make_unique<WallHudLayout>(load<WallHudLayout>())),
      mbWavBar(copy.has_wave_bar() && battle.get_battle_arg().mBossCfg.empty()) {
    set_anchor({0, 0});
    ui_->high->set_position(ui_->high->position() - Vec2{0, get_ios_top()});
    const QvBatArg& arg = battle.get_battle_arg();
    ui_->name->set_text(arg.what_is_fought());
    ui_->top->set_visible(!copy.has_top_castle());
    ui_->far_wall->set_visible(copy.has_top_castle());
    ui_->waves->set_visible(mbWavBar);
    ui_->debug->set_visible(is_debug());
    for (const auto& [option, open] :
         {std::pair{ui_->buttons.fast, is_fast_on()}, {ui_->buttons.automatic, is_auto_release_skill()}}) {
        option->set_grey(!open);
        option->set_opacity(open ? 1 : 0.5f);
    }
    mCastle1 = &put_in_middle(*ui_->wall, make_node<CastleBar>(true, field, wall - 40));
    own_bonus_ = &put_in_middle(*ui_->own_bonus, make_node<RaceBonusButton>());
    put_in_middle(*ui_->other_bonus, make_node<RaceBonusButton>());  // a copy's enemies have none
    if (Owned<Node> strip = add_batscn_debug(battle)) put_in_middle(*ui_->tools, std::move(strip));
    add_hp_bar_segment();
    show(Mode::Starting);
}
WallHud::~WallHud() = default;

const WallButtons& WallHud::buttons() const { return ui_->buttons; }

void WallHud::add_hp_bar_segment() {
    const Size strip = ui_->segments->size();
    for (float x = 100; x < strip.w; x += 100) {
        Image& mark = ui_->segments->add(make_node<Image>("batscn/ZD_XT_fengetiao.png"));
        mark.set_position({x, strip.h / 2});
    }
}

void WallHud::show(Mode mode) {
    if (mode == Mode::Over) return NtfRunfadeOut(*this, 0, 0.5);
    const auto appear = [](Node& part, bool shown) {
        if (shown && !part.visible()) NtfRunfadeIn(part, 0, 0.3);
        part.set_visible(shown);
    };
    const bool runs = mode == Mode::Marching || mode == Mode::Fighting;
    appear(*ui_->ground, mode == Mode::Editing || mode == Mode::Fighting);  // until then leader and armies wait there
    ui_->editing->set_visible(mode == Mode::Editing);
    ui_->buttons.pause->set_visible(is_bat_opt_lock());
    appear(*ui_->high, runs);
    appear(*ui_->wall, mode == Mode::Fighting);
    appear(*ui_->controls, mode == Mode::Fighting);
    if (mode == Mode::Marching) show_waves(0, 1);
    if (mode == Mode::Fighting) show_castle(100);  // its heroes have strengthened it
}

void WallHud::show_waves(double spent, double longest) {
    BattleWorld* world = battle_.get_cpp_world();
    if (!world) return;
    show_clock();
    mCastle1->show_numbers(world);
    if (!mbWavBar) return;
    ui_->waves->run_to(wave_bar_percent(spent, longest), spent > 0 ? 0.5 : 0);
    const QvBatArg& arg = battle_.get_battle_arg();
    const std::string name = arg.is_main_battle() ? format_text("第 %d 关", {arg.mStageID}) : arg.mBatTitle;
    const std::string wave = format_text("%d/%d 波", {std::max(world->get_wave_num(), 1), world->get_max_wave()});
    ui_->wave_text->set_text(name.empty() ? wave : name + " · " + wave);
}

/// Against a boss that comes in rounds also how far the player has got.
void WallHud::show_clock() {
    const Battle& fight = battle_.get_cpp_world()->sim();
    const double fought = std::max(fight.seconds() - fight.setup.delay, 0.0);
    ui_->clock->set_text(format_seconds(std::max(fight.setup.clock - fought, 0.0)));
    ui_->score->set_visible(fight.boss.active());
    if (!fight.boss.active()) return;
    const std::string damage = get_num_show_by_type(std::round(fight.boss.output(fight.field)), NUM_SHOW_TYPE8);
    ui_->score->set_text(format_text("第 %d 轮 · 伤害 %s", {fight.boss.round(), damage}));
}

void WallHud::show_boss(double percent) {
    ui_->boss->set_visible(percent > 0);
    ui_->boss_life->set_percent(static_cast<float>(percent));
    if (BattleWorld* world = battle_.get_cpp_world()) ui_->boss_name->set_text(name_of_boss(*world));
}

void WallHud::show_castle(double percent) { mCastle1->show_life(percent, battle_.get_cpp_world()); }

void WallHud::show_race_bonus(const std::vector<const AtrTeamCsv*>& active) { own_bonus_->show(active); }

void WallHud::update_dif_coef(double coefficient) {
    const QvBatArg& arg = battle_.get_battle_arg();
    ui_->coefficient->set_text(format_text("%.0f, %s, %s, %.0f", {arg.mDifCfg, format_number_2f(arg.mSupCoef),
                                                                  format_number_2f(coefficient), arg.mAtrCoef}));
}

void WallHud::show_jump_inf(const LevelSkip& stage) {
    ui_->difficulty->set_text(
        format_text("RDif: %.03f,  Day = %d\nWDif: %.03f\nPwr: %s",
                    {stage.mRndDif, stage.mDaySvr, stage.mWldDif, format_number_2f(stage.mPlyPwr)}));
}
