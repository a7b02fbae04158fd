#include "battle/sim/battle.h"

#include <algorithm>
#include <cmath>

#include "battle/sim/growth.h"
#include "tables/constant.h"
#include "tables/enemy_team.h"
#include "tables/formation.h"

namespace {

constexpr float kWallTop = 530;

int32_t steps(double seconds) {
    return static_cast<int32_t>(std::lround(std::clamp(seconds, 0.0, 86400.0) * BatRule::kStepsPerSecond));
}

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
    fighter->hp = std::max(fighter->max_hp() * field.loadout(*fighter).health, 1.0);
    fighter->energy = fighter->now[PROP_IntMp];
    if (field.fighting && fighter->fights()) begin_skills(*fighter);
}

void Battle::refresh(int32_t id) {
    Fighter* fighter = field.find(id);
    if (!fighter) return;
    // Its level may have changed since it was made, and with it what it can do.
    Loadout& loadout = field.loadout(*fighter);
    loadout.call_plan = loadout.call > 0 ? field.book.fighter(loadout.call, loadout.level) : int16_t{-1};
    const int32_t unit = field.plan(*fighter).unit;
    fighter->plan = field.book.fighter(unit, loadout.level);
    fighter->active = {};
    fighter->skill_count = 0;
    for (int16_t skill : field.plan(*fighter).skills) {
        const SkillPlan& plan = field.book.skill_plan(skill);
        if (plan.when == SkillWhen::aura)
            skill = field.book.skill(plan.id, loadout.level, std::max(loadout.command, 1));
        learn(field, *fighter, skill);
    }
    for (const Loadout::Extra& extra : loadout.skills)
        learn(field, *fighter, field.book.skill(extra.trigger, extra.level.value_or(loadout.level)));
    for (const int32_t trigger : gifts_of_equipment(unit, loadout.equipment).triggers) {
        learn(field, *fighter, field.book.skill(trigger, loadout.level));
    }
    work_out_attributes(field, *fighter);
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
        return BattlePoint{entry.place.x + point.x, entry.place.y + point.y};
    };
    const BattleSide& own = field.sides[OWN_SIDE];
    const float line = entry.own ? own.castle_y + 150 - 60.f * static_cast<float>(entry.layout) : entry.place.y;
    for (int32_t i = 0; i < std::min(entry.count, 60); ++i) {
        Fighter* fighter = field.find(make(side, entry.unit));
        if (!fighter) return;
        equip(field.loadout(*fighter), entry);
        fighter->guest = true;
        fighter->flag(BOF_RELIFE, entry.revives);
        fighter->marches = side == FOE_SIDE || field.marching;
        const BattlePoint post =
            place(BORN_END, i).value_or(BattlePoint{200 + static_cast<float>(i * 170 % 700), line});
        fighter->at = place(BORN_BGN, i).value_or(BattlePoint{post.x, entry.own ? own.move_y : entry.place.y});
        open_record(field, *fighter);
        settle(fighter->id);
        fighter->home = post;
        fighter->detours = place(BORN_MID, i).has_value();
        fighter->via = place(BORN_MID, i).value_or(post);
        if (layout) fighter->busy = field.now + steps(i * std::clamp(layout->mDelay, 0.0, 2.0));  // one after the other
        field.cue({.kind = BattleCue::enter, .fighter = fighter->id, .at = fighter->at});
    }
}

Battle::Supply Battle::heroes_supply(uint8_t side) const {
    Supply supply;
    const double health = get_const_value(CASTLE_ADD_RATIO, 0.5), armour = get_const_value2(CASTLE_ADD_RATIO, 0.5);
    for (const Fighter& fighter : field.fighters) {
        if (!fighter.fights() || fighter.side != side || field.plan(fighter).kind != OBJT_HERO) continue;
        supply.health += fighter.ready[PROP_MaxHP] * health;
        supply.armour += fighter.ready[PROP_Armor] * armour / MAX_GUARD;
        supply.dodge += fighter.ready[PROP_DogV];
        supply.thorns += fighter.ready[PROP_ReboundAdd];
    }
    return supply;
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
    each(field, [&](Fighter& fighter) {
        if (fighter.guest) return remove_fighter(field, fighter);
        fighter.record = -1;
        if (fighter.state == FighterState::made || fighter.state == FighterState::onlooker) return;
        // Whoever stood here before stands here again, fresh and at its post.
        fighter.status_count = 0;
        fighter.shield = 0;
        fighter.busy = fighter.hurt = fighter.target = fighter.taunted_by = 0;
        fighter.cool_down = 0;
        fighter.asked = false;
        fighter.at = fighter.home;
        settle(fighter.id);
    });
    for (BattleSide& side : field.sides) {
        side.records.clear();
        side.kills = 0;
        if (!field.find(side.castle)) side.castle = 0;
    }
    field.now = 0;
    field.boss_damage = field.monster_damage = 0;
    field.fighting = false;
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
    field.sides[OWN_SIDE].keeps = setup.kind == BAT_KND_AUTO;
    field.ground.find_ways(field.sides[OWN_SIDE].castle_y, field.sides[FOE_SIDE].castle_y);
    count_heroes();
    field.marching = setup.players || field.sides[FOE_SIDE].castle > 0;
    for (uint8_t side : {OWN_SIDE, FOE_SIDE}) {
        Fighter* castle = field.find(field.sides[side].castle);
        if (!castle) continue;
        const Supply supply = heroes_supply(side);
        refresh(castle->id);
        castle->ready[PROP_MaxHP] += supply.health;
        castle->ready[PROP_Armor] += supply.armour;
        castle->ready[PROP_DogV] += supply.dodge;
        castle->ready[PROP_ReboundAdd] += supply.thorns;
        apply_statuses(field, *castle);
        castle->hp = std::max(castle->max_hp() * field.loadout(*castle).health, 1.0);
    }
    each(field, [&](Fighter& fighter) {
        if (!fighter.fights()) return;
        open_record(field, fighter);
        if (!fighter.fixed && !fighter.wall) fighter.marches = fighter.side == FOE_SIDE || field.marching;
    });
    boss.learn(field);
    // Who only has to hold out, or counts what it does to a boss, isn't helped by tired fighters.
    const bool tires = setup.kind != BAT_KND_AUTO && !field.tower && !setup.challenge && setup.ends != BATEND_TIME;
    field.tired = !tires ? INT32_MAX : steps(setup.players ? BatRule::kPlayersTired : BatRule::kTired);
    running_ = true;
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
    last_ = field.now + steps(setup.clock);
    waves.begin(field, setup.kind == BAT_KND_AUTO);
    boss.begin(field);
    each(field, [&](Fighter& fighter) {
        if (fighter.fights()) begin_skills(fighter);
    });
}

void Battle::begin_skills(Fighter& fighter) {
    fire(field, fighter, SkillWhen::start, nullptr);
    // Skills that come by themselves don't all come at once.
    for (size_t i = 0; i < fighter.skill_count; ++i) {
        const SkillPlan& skill = field.book.skill_plan(fighter.skills[i].plan);
        if (skill.when != SkillWhen::timer) continue;
        fighter.skills[i].ready =
            field.now + static_cast<int32_t>(skill.cool_down * (0.2 + 0.4 * field.random.fraction()));
    }
}

void Battle::step() {
    if (!running_) return;
    ++field.now;
    field.tower_news.clear();
    if (!field.fighting && field.now >= steps(setup.delay)) begin_fight();
    if (field.fighting) waves.run(field);
    sort_into_cells(field);
    if (field.fighting) boss.run(field);
    land_shots(field);
    for (int32_t i = 0; i < field.used; ++i) {
        Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (fighter.state == FighterState::fallen) clear_fallen(fighter);
        if (!fighter.fights()) continue;
        if (fighter.status_count > 0) run_statuses(field, fighter);
        if (!fighter.fights()) continue;
        regain(fighter);
        if (!field.fighting || field.peace) continue;
        const bool by_hand = fighter.side == OWN_SIDE && fighter.wall > 0 && !auto_skills && !fighter.asked;
        if (!by_hand && field.now >= fighter.busy && cast_active(field, fighter)) continue;
        think(field, fighter);
    }
    walk(field);
    judge();
}

void Battle::regain(Fighter& fighter) {
    if (fighter.shield > 0 && field.now >= fighter.shield_ends) fighter.shield = 0;
    if (fighter.ends > 0 && field.now >= fighter.ends) {  // a called unit's time is over
        fighter.state = FighterState::fallen;
        fighter.ends = field.now + BatRule::kFall;
        field.cue({.kind = BattleCue::fall, .fighter = fighter.id, .at = fighter.at});
        return;
    }
    if (!field.fighting || field.now % BatRule::kStepsPerSecond != fighter.id % BatRule::kStepsPerSecond) return;
    gain_energy(field, fighter, fighter.now[PROP_ResMPTime]);
    const BattleSide& side = field.sides[fighter.side];
    if (side.keeps && side.castle == fighter.id) heal(field, nullptr, fighter, fighter.max_hp() * BatRule::kMending);
    const Loadout& loadout = field.loadout(fighter);
    if (loadout.life_share > 0 && field.now - fighter.hurt > steps(loadout.auto_life)) {
        heal(field, nullptr, fighter, fighter.max_hp() * loadout.life_share);
    }
}

void Battle::clear_fallen(Fighter& fighter) {
    const int32_t revive = field.plan(fighter).revive;
    if (fighter.has(BOF_RELIFE) && revive > 0 && !fighter.has(BOF_CALL)) {
        if (field.now < fighter.ends - BatRule::kFall + revive) return;
        fighter.state = FighterState::ready;
        fighter.status_count = 0;
        fighter.ends = 0;
        apply_statuses(field, fighter);
        fighter.hp = fighter.max_hp();
        fighter.at = fighter.home;
        field.cue({.kind = BattleCue::enter, .fighter = fighter.id, .at = fighter.at});
        return;
    }
    if (field.now >= fighter.ends) remove_fighter(field, fighter);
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
    fighter->asked = !field.fighting || !cast_active(field, *fighter);
    return true;
}

double Battle::castle_share(uint8_t side) const {
    const Fighter* castle = field.find(field.sides[side].castle);
    return castle ? std::clamp(castle->hp / castle->max_hp(), 0.0, 1.0) : 1;
}

double Battle::boss_share() const {
    const Fighter* strongest = nullptr;
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!fighter.fights() || fighter.side != FOE_SIDE || !fighter.has(BOF_BOSS)) continue;
        if (!strongest || fighter.max_hp() > strongest->max_hp()) strongest = &fighter;
    }
    return strongest ? std::clamp(strongest->hp / strongest->max_hp(), 0.0, 1.0) : 0;
}

void Battle::judge() {
    if (!field.fighting) return;
    const auto fallen = [&](uint8_t side) {
        const Fighter* castle = field.find(field.sides[side].castle);
        return field.sides[side].castle > 0 && (!castle || !castle->fights());
    };
    const auto nobody = [&](uint8_t side, bool who_walks = false) {
        for (int32_t i = 0; i < field.used; ++i) {
            const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
            if (fighter.side != side || !fighter.fights() || fighter.id == field.sides[side].castle) continue;
            if (!who_walks || !(fighter.fixed || fighter.wall > 0)) return false;
        }
        return true;
    };
    if (fallen(OWN_SIDE)) return finish(BattleResult::lose);
    if (fallen(FOE_SIDE)) return finish(BattleResult::win);
    if (waves.over() && !boss.active() && setup.ends != BATEND_TIME && field.sides[FOE_SIDE].castle == 0 &&
        nobody(FOE_SIDE))
        return finish(BattleResult::win);
    if (field.players && nobody(OWN_SIDE, true) && nobody(FOE_SIDE, true)) {
        // Nobody is left to storm a castle: the healthier one has held out.
        return finish(castle_share(OWN_SIDE) > castle_share(FOE_SIDE) ? BattleResult::win : BattleResult::lose);
    }
    if (setup.ends == BATEND_BOSS && boss.beaten()) return finish(BattleResult::win);
    if (!field.tower && field.sides[OWN_SIDE].castle == 0 && nobody(OWN_SIDE)) return finish(BattleResult::lose);
    if (field.now < last_ || setup.kind == BAT_KND_AUTO) return;
    // The clock says how long one has to hold out.
    if (setup.ends == BATEND_TIME || setup.challenge) return finish(BattleResult::over);
    finish(setup.ends == BATEND_BOSS || field.players ? BattleResult::lose : BattleResult::win);
}

void Battle::finish(BattleResult result) {
    if (!running_) return;
    running_ = false;
    result_ = result;
}
