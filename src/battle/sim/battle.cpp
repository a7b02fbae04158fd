#include "battle/sim/battle.h"

#include <algorithm>

#include "battle/sim/growth.h"
#include "tables/castle/ids.h"
#include "tables/constant.h"
#include "tables/formation.h"

namespace {

constexpr float kWallTop = 530;

/// What protects heroes on a wall protects the wall, since all blows fall on it.
constexpr int32_t kLentToWall[] = {PROP_DogV,         PROP_CriticalB,  PROP_ComDmgRedu,    PROP_SkillDmgRedu,
                                   PROP_SiegeDmgRedu, PROP_CriticalR,  PROP_ReboundChance, PROP_ReboundAdd,
                                   PROP_DmgRedu,      PROP_BeTreatAdd, PROP_PVPDmgRedu};

template <class Visit>
void each(BattleField& field, Visit visit) {
    for (int32_t i = 0; i < field.used; ++i) {
        if (Fighter& fighter = field.fighters[static_cast<size_t>(i)]; fighter.state != FighterState::free)
            visit(fighter);
    }
}

/// Where those who enter start, where they pass, and where they take their posts.
std::optional<QvBornDT> layout_of(const BattleEntry& entry) {
    const std::string folder = "yzj/";
    const QvformCsv* form = get_qvform_of(entry.formation);
    if (!form) return std::nullopt;
    if (entry.layout == 0) return load_born_points(folder + (entry.own ? form->mLeadA : form->mLeadB));
    const auto& armies = entry.own ? form->mformatA : form->mformatB;
    const auto slot = static_cast<size_t>(entry.layout);
    return slot <= armies.size() ? load_born_points(folder + armies[slot - 1]) : std::nullopt;
}

void equip(Loadout& loadout, const BattleEntry& entry) {
    loadout.level = entry.level;
    loadout.command = entry.command;
    for (const auto& [property, value] : entry.properties) loadout.set(property, value);
    for (const auto& [name, text] : entry.groups) loadout.push(name, text);
}

/// A wound that it comes with is a share of its life, whatever bonuses add to that.
double first_life(const Loadout& loadout, const Fighter& fighter) {
    const double given = loadout.grown[PROP_CrrHP] > 0 ? loadout.grown[PROP_CrrHP] / loadout.grown[PROP_MaxHP] : 1;
    return std::max(fighter.max_hp() * std::min(loadout.health, given), 1.0);
}

/// Takes off all that a fight has left on it.
void freshen(Fighter& fighter) {
    fighter.status_count = 0;
    fighter.shield = fighter.cool_down = fighter.dealt = fighter.taken = 0;
    fighter.shield_ends = fighter.busy = fighter.ends = fighter.hurt = fighter.target = 0;
    fighter.at = fighter.home;
    fighter.step = {};
    fighter.asked = false;
}

}  // namespace

Battle::Battle() {
    field.sides[OWN_SIDE].castle_y = field.sides[OWN_SIDE].move_y = kWallTop;
    field.sides[FOE_SIDE].castle_y = 1660;
    field.sides[FOE_SIDE].move_y = 1760;
}

int32_t Battle::make(uint8_t side, int32_t unit) {
    const Fighter* made = add_fighter(field, field.book.fighter(unit, 1), side);
    return made ? made->id : 0;
}

void Battle::settle(int32_t id, FighterState state) {
    Fighter* fighter = field.find(id);
    if (!fighter) return;
    fighter->state = state;
    fighter->home = fighter->at;
    if (field.plan(*fighter).kind == OBJT_TOWER) {
        field.sides[fighter->side].castle = id;
        fighter->at = {BatRule::kWidth / 2, field.sides[fighter->side].castle_y};
    }
    refresh(id);
    fighter->hp = first_life(field.loadout(*fighter), *fighter);
    fighter->energy = within(std::max(fighter->now[PROP_IntMp], fighter->now[PROP_CrrMP]), 0.0, fighter->max_energy());
    if (running_ && fighter->fights()) take_part(*fighter);
}

void Battle::take_part(Fighter& fighter) {
    fighter.fixed |= field.tower && fighter.has(BOF_GOD);  // who can't be reached there holds its point
    if (!fighter.fixed && !fighter.wall) fighter.marches = fighter.side == FOE_SIDE || field.marching;
    open_record(field, fighter);
    if (field.fighting) begin_skills(field, fighter);
}

void Battle::refresh(int32_t id) {
    Fighter* fighter = field.find(id);
    if (!fighter) return;
    // Its level may have changed since it was made, and with it what it can do.
    Loadout& loadout = field.loadout(*fighter);
    loadout.call_plan = loadout.call > 0 ? field.book.fighter(loadout.call, loadout.level) : int16_t{-1};
    const int32_t unit = field.plan(*fighter).unit;
    if (const int16_t plan = field.book.fighter(unit, loadout.level); plan >= 0) fighter->plan = plan;
    fighter->active = {};
    fighter->skills.clear();
    for (int16_t skill : std::vector(field.plan(*fighter).skills)) {  // a copy, since the book grows meanwhile
        if (const SkillPlan& plan = field.book.skill_plan(skill); plan.when == SkillWhen::aura)
            skill = field.book.skill(plan.id, loadout.level, std::max(loadout.command, 1));
        learn(field, *fighter, skill);
    }
    for (const Loadout::Extra& extra : loadout.skills)
        learn(field, *fighter, field.book.skill(extra.trigger, extra.level.value_or(loadout.level)));
    for (const auto& [trigger, star] : gifts_of_equipment(unit, loadout.equipment).skills)
        learn(field, *fighter, field.book.skill(trigger, star));
    work_out_attributes(field, *fighter);
    if (running_ && field.is_castle(*fighter)) strengthen_castle(*fighter);
}

void Battle::remove(int32_t id) {
    if (Fighter* fighter = field.find(id)) remove_fighter(field, *fighter);
}

void Battle::put_on_wall(int32_t id, int32_t place, BattlePoint at) {
    Fighter* fighter = field.find(id);
    if (!fighter) return;
    fighter->wall = static_cast<uint8_t>(std::clamp(place, 0, 255));
    fighter->flag(BOF_GOD, true);
    fighter->at = fighter->home = at;
}

void Battle::enter(const BattleEntry& entry) {
    const uint8_t side = entry.own ? OWN_SIDE : FOE_SIDE;
    each(field, [&](Fighter& fighter) {
        const bool watches = fighter.state == FighterState::onlooker && fighter.side == side;
        if (watches && entry.onlookers > 0 && field.loadout(fighter).slot == entry.onlookers)
            remove_fighter(field, fighter);
    });
    const std::optional<QvBornDT> layout = layout_of(entry);
    const auto place = [&](int32_t type, int32_t i) -> std::optional<BattlePoint> {
        const auto* points = layout ? layout->get_borns_of(type) : nullptr;
        if (!points || points->empty()) return std::nullopt;
        const auto& point = (*points)[static_cast<size_t>(i) % points->size()].mPos;
        return point_of(double{entry.place.x} + point.x, double{entry.place.y} + point.y);
    };
    const BattleSide& own = field.sides[OWN_SIDE];
    const float line =
        entry.own ? own.castle_y + 150 - 60.f * static_cast<float>(within(entry.layout, 0, 5)) : entry.place.y;
    for (int32_t i = 0; i < std::min(entry.count, 60); ++i) {
        Fighter* fighter = field.find(make(side, entry.unit));
        if (!fighter) return;
        equip(field.loadout(*fighter), entry);
        fighter->guest = true;
        fighter->flag(BOF_RELIFE, entry.revives);
        fighter->flag(BOF_IDLE_MOV, true);
        const BattlePoint post =
            place(BORN_END, i).value_or(BattlePoint{200 + static_cast<float>(i * 170 % 700), line});
        fighter->at = place(BORN_BGN, i).value_or(BattlePoint{post.x, entry.own ? own.move_y : entry.place.y});
        settle(fighter->id);
        fighter->home = post;
        fighter->detours = place(BORN_MID, i).has_value();
        fighter->via = place(BORN_MID, i).value_or(post);
        if (layout) fighter->busy = field.now + steps_of(i * within(layout->mDelay, 0.0, 2.0));  // one after the other
        field.cue({.kind = BattleCue::enter, .fighter = fighter->id, .at = fighter->at});
    }
}

Battle::Supply Battle::heroes_supply(uint8_t side) const {
    Supply supply;
    const double health = get_const_value(CASTLE_ADD_RATIO, 0.5), armour = get_const_value2(CASTLE_ADD_RATIO, 0.5);
    for (const Fighter& fighter : field.fighters) {
        if (!fighter.fights() || fighter.side != side || field.plan(fighter).kind != OBJT_HERO) continue;
        supply.health += fighter.ready[PROP_MaxHP] * (health + fighter.ready[PROP_DefenseAdd]);
        supply.armour += fighter.ready[PROP_Armor] * (armour + fighter.ready[PROP_DefenseAdd]);
    }
    return supply;
}

void Battle::strengthen_castle(Fighter& castle) {
    const Supply supply = heroes_supply(castle.side);
    castle.ready.add(PROP_MaxHP, supply.health);
    castle.ready.add(PROP_Armor, supply.armour);
    each(field, [&](const Fighter& hero) {
        if (hero.side != castle.side || !hero.fights() || !hero.wall || field.plan(hero).kind != OBJT_HERO) return;
        for (const int32_t property : kLentToWall) castle.ready.add(property, hero.ready[property]);
    });
    apply_statuses(field, castle);
}

void Battle::set_bonus(uint8_t side, const std::vector<std::string>& attributes) {
    field.sides[side].bonus = {};
    for (const std::string& text : attributes) {
        const AttrOperations more = read_attr_operations(text);
        auto& list = field.sides[side].bonus.list;
        list.insert(list.end(), more.list.begin(), more.list.end());
    }
}

void Battle::prepare() {
    running_ = false;
    result_ = BattleResult::none;
    waves.clear();
    boss.clear();
    field.shots.clear();
    field.cues.clear();
    field.tower_news.clear();
    field.fighting = false;
    field.now = 0;
    each(field, [&](Fighter& fighter) {
        if (fighter.guest) return remove_fighter(field, fighter);
        fighter.record = -1;
        fighter.attacks = fighter.skills_used = 0;
        if (fighter.state == FighterState::made || fighter.state == FighterState::onlooker) return;
        // Whoever stood here before stands here again, fresh and at its post.
        freshen(fighter);
        settle(fighter.id);
    });
    for (BattleSide& side : field.sides) {
        side.records.clear();
        side.kills = 0;
        side.grid.clear();
        side.grid.sort();
        if (!field.find(side.castle)) side.castle = 0;
    }
    field.boss_damage = field.monster_damage = 0;
    field.bosses_fallen = 0;
    field.random = Random(setup.seed);
}

void Battle::restart() {
    each(field, [&](Fighter& fighter) { remove_fighter(field, fighter); });
    prepare();
}

void Battle::start() {
    if (running_) return;
    const double form = setup.luck ? BatRule::kForm * (2 * field.random.fraction() - 1) : 0;
    field.coefficient = (setup.coefficient > 0 ? setup.coefficient : 1) * (1 + form);
    field.players = setup.players;
    field.favoured = setup.favoured.race > 0 ? setup.favoured : FavouredRace{};
    field.sides[OWN_SIDE].keeps = setup.kind == BAT_KND_AUTO;
    field.ground.find_ways(field.sides[OWN_SIDE].castle_y, field.sides[FOE_SIDE].castle_y);
    field.marching = setup.players || field.sides[FOE_SIDE].castle > 0;
    // Only now is it known who stands together, which bonuses may count.
    count_heroes();
    each(field, [&](Fighter& fighter) {
        if (!fighter.fights()) return;
        refresh(fighter.id);
        take_part(fighter);
    });
    for (const BattleSide& side : field.sides) {
        if (Fighter* castle = field.find(side.castle)) strengthen_castle(*castle);
    }
    boss.learn(field);
    field.tired = first_tired_step();
    running_ = true;
}

int32_t Battle::first_tired_step() const {
    // Who only has to hold out, or counts what it does to a boss, isn't helped by tired fighters.
    if (setup.kind == BAT_KND_AUTO || setup.challenge || setup.ends == BATEND_TIME) return INT32_MAX;
    if (setup.players) return steps_of(BatRule::kPlayersTired);
    const double all_came = setup.delay + waves.longest();
    return steps_of(field.tower ? all_came + BatRule::kTired : std::max(all_came, BatRule::kTired));
}

void Battle::count_heroes() {
    for (BattleSide& side : field.sides) {
        side.races.fill(0);
        side.jobs.fill(0);
    }
    each(field, [&](const Fighter& fighter) {
        const FighterPlan& plan = field.plan(fighter);
        if (plan.kind != OBJT_HERO || !fighter.fights()) return;
        BattleSide& side = field.sides[fighter.side];
        if (plan.race > 0 && plan.race < 7) ++side.races[static_cast<size_t>(plan.race)];
        if (plan.job > 0 && plan.job < 5) ++side.jobs[static_cast<size_t>(plan.job)];
    });
}

void Battle::begin_fight() {
    field.fighting = true;
    last_ = field.now + steps_of(setup.clock);
    sort_into_cells(field);
    each(field, [&](Fighter& fighter) {
        if (fighter.fights() && !fighter.has(BOF_CALL)) begin_skills(field, fighter);
    });
    waves.begin(field, setup.kind == BAT_KND_AUTO);
    boss.begin(field);
}

void Battle::step() {
    if (!running_) return;
    ++field.now;
    field.tower_news.clear();
    if (!field.fighting && field.now >= steps_of(setup.delay)) begin_fight();
    if (field.fighting) waves.run(field);
    sort_into_cells(field);
    if (field.fighting) boss.run(field, setup.ends != BATEND_BOSS);
    land_shots(field);
    for (int32_t i = 0; i < field.used; ++i) {
        Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (fighter.state == FighterState::fallen) clear_fallen(fighter);
        if (fighter.fights() && fighter.status_count > 0 && field.now >= fighter.status_due)
            run_statuses(field, fighter);
        if (fighter.fights()) regain(fighter);
        if (!fighter.fights() || !field.fighting || field.peace) continue;
        const bool guards = fighter.wall > 0 && fighter.side == OWN_SIDE && field.plan(fighter).kind == OBJT_HERO;
        think(field, fighter, guards && !auto_skills && !fighter.asked);
    }
    walk(field);
    if (const BattleResult result = judge(); result != BattleResult::none) finish(result);
}

void Battle::regain(Fighter& fighter) {
    if (fighter.shield > 0 && field.now >= fighter.shield_ends) fighter.shield = 0;
    if (fighter.ends > 0 && field.now >= fighter.ends) return fall(field, fighter, nullptr);  // its time is over
    if (!field.fighting || (field.now + fighter.place()) % BatRule::kStepsPerSecond != 0) return;
    gain_energy(field, fighter, fighter.now[PROP_ResMPTime]);
    if (fighter.hp >= fighter.max_hp()) return;
    if (field.sides[fighter.side].keeps && field.is_castle(fighter))
        heal(field, nullptr, fighter, fighter.max_hp() * BatRule::kMending);
    const Loadout& loadout = field.loadout(fighter);
    if (loadout.life_share > 0 && field.now - fighter.hurt > steps_of(loadout.auto_life))
        heal(field, nullptr, fighter, fighter.max_hp() * loadout.life_share);
}

void Battle::clear_fallen(Fighter& fighter) {
    const int32_t revive = fighter.has(BOF_RELIFE) ? field.plan(fighter).revive : 0;
    if (revive == 0) {
        if (field.now >= fighter.ends) remove_fighter(field, fighter);
        return;
    }
    if (field.now < fighter.ends - BatRule::kFall + revive) return;
    freshen(fighter);
    fighter.state = FighterState::ready;
    apply_statuses(field, fighter);
    fighter.hp = fighter.max_hp();
    field.cue({.kind = BattleCue::enter, .fighter = fighter.id, .at = fighter.at});
}

bool Battle::use_trigger(int32_t id, int32_t trigger) {
    Fighter* fighter = field.find(id);
    if (!fighter) return false;
    Loadout& loadout = field.loadout(*fighter);
    if (running_ && fighter->fights()) return use_skill(field, *fighter, field.book.skill(trigger, loadout.level));
    // It keeps it, however often the fight is prepared.
    if (std::ranges::find(loadout.skills, trigger, &Loadout::Extra::trigger) == loadout.skills.end())
        loadout.skills.push_back({trigger});
    return true;
}

bool Battle::release(int32_t id) {
    Fighter* fighter = field.find(id);
    if (!running_ || !fighter || !fighter->fights() || !can_cast_active(*fighter)) return false;
    fighter->asked = true;
    if (field.fighting) cast_active(field, *fighter);
    return true;
}

double Battle::castle_share(uint8_t side) const {
    const Fighter* castle = field.find(field.sides[side].castle);
    return castle ? within(castle->health(), 0.0, 1.0) : 1;
}

double Battle::boss_share() const {
    const Fighter* strongest = nullptr;
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!fighter.fights() || fighter.side != FOE_SIDE || !fighter.has(BOF_BOSS)) continue;
        if (!strongest || fighter.max_hp() > strongest->max_hp()) strongest = &fighter;
    }
    return strongest ? within(strongest->health(), 0.0, 1.0) : 0;
}

BattleResult Battle::judge() const {
    if (!field.fighting || setup.kind == BAT_KND_AUTO) return BattleResult::none;  // the idle show never ends
    const auto fallen = [&](uint8_t side) {
        const Fighter* castle = field.find(field.sides[side].castle);
        return field.sides[side].castle > 0 && (!castle || !castle->fights());
    };
    const auto nobody = [&](uint8_t side, bool who_walks = false) {
        for (int32_t i = 0; i < field.used; ++i) {
            const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
            if (fighter.side != side || !fighter.fights() || field.is_castle(fighter)) continue;
            if (!who_walks || !(fighter.fixed || fighter.wall > 0)) return false;
        }
        return true;
    };
    const BattleResult defeat = setup.challenge ? BattleResult::over : BattleResult::lose;
    const bool storms = field.sides[FOE_SIDE].castle > 0, all_came = waves.over() && !boss.active();
    if (fallen(OWN_SIDE)) return defeat;
    if (fallen(FOE_SIDE)) return BattleResult::win;
    // Waves of which none ever came are no victory; a rival without defenders is.
    if (all_came && !storms && !field.players && field.sides[FOE_SIDE].records.empty()) return BattleResult::left;
    if (all_came && !storms && setup.ends != BATEND_TIME && nobody(FOE_SIDE)) return BattleResult::win;
    if (setup.ends == BATEND_BOSS) {
        const bool beaten = boss.active() ? boss.beaten() : waves.bosses() > 0 && field.bosses_fallen >= waves.bosses();
        if (beaten) return BattleResult::win;
    }
    if (field.players && all_came && nobody(OWN_SIDE, true) && nobody(FOE_SIDE, true)) {
        // Nobody is left to storm a castle: the healthier one has held out.
        return castle_share(OWN_SIDE) > castle_share(FOE_SIDE) ? BattleResult::win : BattleResult::lose;
    }
    if (!field.tower && field.sides[OWN_SIDE].castle == 0 && nobody(OWN_SIDE)) return defeat;
    if (field.now < last_) return BattleResult::none;
    if (setup.ends == BATEND_TIME || setup.challenge) return BattleResult::over;
    // Time is on the side of who defends.
    return setup.ends == BATEND_BOSS || field.players || storms ? BattleResult::lose : BattleResult::win;
}

void Battle::finish(BattleResult result) {
    if (!running_) return;
    running_ = false;
    result_ = result;
}
