#include "battle/world/spectacle.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "app/sounds.h"
#include "battle/world/looks.h"
#include "battle/world/object.h"
#include "engine/action.h"
#include "tables/skill.h"

namespace {

constexpr Color kGold = Color::hex(0xffd24a), kHealing = Color::hex(0x8af08a), kWound = Color::hex(0xff7a5a);
constexpr float kMiddle = 45;                    // of a body above its feet
constexpr int kEffectsZ = 7000, kScarsZ = 5460;  // above everybody; on the wall, behind its heroes
constexpr int kJolt = 7001;                      // the action that shakes a scene
constexpr int kStomp = 18;                       // steps of the battle from one of a boss's to the next

Vec2 middle_of(const BattleCue& cue) { return {cue.at.x, cue.at.y + kMiddle}; }

std::string place_text(BattlePoint at) {
    return std::to_string(std::lround(at.x)) + "," + std::to_string(std::lround(at.y));
}

float stray(float most) { return static_cast<float>(LCRandAB(-100, 100)) / 100 * most; }

/// Something flares up, so wide, in the colour of whoever did it.
void flash(BattleEffects& effects, std::string_view picture, Vec2 at, float width, Color color, float seconds,
           float wait = 0) {
    const Picture found = find_picture(std::string(picture));
    const float size = width / std::max(found.size.w, 1.f);
    effects.add_spark({.picture = found,
                       .from = at,
                       .to = at,
                       .size = size * 0.5f,
                       .grows = size,
                       .seconds = seconds,
                       .wait = wait,
                       .turn = stray(180),
                       .tint = color,
                       .slows = true});
}

void burst(BattleEffects& effects, std::string_view picture, Vec2 at, float width, Color color, float wait = 0) {
    flash(effects, picture, at, width, color, 0.34f, wait);
    flash(effects, picture, at, width * 0.55f, {}, 0.2f, wait);  // its heart is white
}

void ring(BattleEffects& effects, Vec2 at, float radius, Color color, float seconds) {
    effects.add_spark({.picture = find_picture("battle/ring.png"),
                       .from = at,
                       .to = at,
                       .size = radius / 300,
                       .grows = radius / 115,
                       .seconds = seconds,
                       .tint = {color.r, color.g, color.b, 190},
                       .slows = true});
}

/// The bits of a skill, doing round a place what they do.
void strew(BattleEffects& effects, const SkillLook& look, Vec2 at, float radius, int count) {
    if (look.bits.empty() || look.motion == SkillLook::none) return;
    const Picture picture = find_picture(std::string(look.bits));
    for (int i = 0; i < count; ++i) {
        const float angle =
            (static_cast<float>(i) + stray(0.4f)) * 2 * std::numbers::pi_v<float> / static_cast<float>(count);
        const float far = radius * (0.55f + std::abs(stray(0.45f)));
        const Vec2 place = at + Vec2{std::cos(angle) * far, std::sin(angle) * far * 0.7f};
        BattleEffects::Spark bit{.picture = picture,
                                 .from = at,
                                 .to = place,
                                 .size = 0.9f,
                                 .grows = 0.4f,
                                 .seconds = 0.45f + std::abs(stray(0.2f)),
                                 .spins = stray(300),
                                 .tint = look.colour,
                                 .slows = true};
        switch (look.motion) {
            case SkillLook::up:
                bit.from = place;
                bit.to = place + Vec2{stray(16), 80 + stray(25)};
                bit.seconds += 0.25f;
                bit.wait = std::abs(stray(0.25f));
                bit.spins = 0;
                break;
            case SkillLook::down:
                bit.from = place + Vec2{60, 420};
                bit.to = place;
                bit.seconds = 0.3f;
                bit.wait = std::abs(stray(0.35f));
                bit.size = bit.grows = 0.8f;
                bit.spins = 0;
                bit.flies = true;
                bit.fades = bit.slows = false;
                burst(effects, "battle/burst.png", place, 90, look.colour, bit.wait + 0.28f);
                break;
            case SkillLook::inward: std::swap(bit.from, bit.to); break;
            default: break;
        }
        effects.add_spark(std::move(bit));
    }
}

}  // namespace

BattleSpectacle::BattleSpectacle(const BattleField& field, Node& scene)
    : field_(field),
      scene_(&scene),
      effects_(&scene.add(make_node<BattleEffects>(), kEffectsZ)),
      scars_(&scene.add(make_node<BattleScars>(), kScarsZ)) {}

BattleSpectacle::~BattleSpectacle() {
    if (effects_) effects_->remove();
    if (scars_) scars_->remove();
}

void BattleSpectacle::clear() {
    if (effects_) effects_->clear();
    if (scars_) scars_->clear();
}

void BattleSpectacle::go_on(double seconds) {
    if (!effects_) return;
    effects_->go_on(seconds, [this](int32_t id, Vec2& place) {
        const Fighter* fighter = field_.find(id);
        if (fighter && id != field_.sides[fighter->side].castle) place = {fighter->at.x, fighter->at.y + kMiddle};
    });
    const Fighter* castle = field_.find(field_.sides[OWN_SIDE].castle);
    if (castle && scars_) scars_->show(1 - castle->hp / std::max(castle->max_hp(), 1.0));
}

void BattleSpectacle::show(const std::vector<BattleCue>& cues, const std::function<BattleObj*(int32_t)>& find) {
    if (!effects_) return;
    for (int32_t i = 0; i < field_.used; ++i) {
        const Fighter& fighter = field_.fighters[static_cast<size_t>(i)];
        if (fighter.has(BOF_BOSS) && fighter.fights() && field_.now % kStomp == 0) show_stomp(fighter);
    }
    const BattleCue* last = nullptr;
    for (const BattleCue& cue : cues) {
        if (!effects_) return;
        show_cue(cue, last, find(cue.fighter));
        last = &cue;
    }
}

void BattleSpectacle::show_cue(const BattleCue& cue, const BattleCue* last, BattleObj* object) {
    switch (cue.kind) {
        case BattleCue::swing:
            if (object) object->swing(false, {cue.at.x, cue.at.y});
            break;
        case BattleCue::cast:
            if (object) show_cast(cue, *object);
            break;
        case BattleCue::shoot:
            if (object) show_shot(cue, *object, last);
            break;
        case BattleCue::land: show_landing(cue); break;
        case BattleCue::hit:
        case BattleCue::crit: show_hit(cue); break;
        case BattleCue::heal: show_healing(cue); break;
        case BattleCue::status: show_status(cue); break;
        case BattleCue::shield: strew(*effects_.get(), look_of("shield"), middle_of(cue), 70, 6); break;
        case BattleCue::enter:
            if (!object) break;
            show_entry(cue);
            break;
        case BattleCue::fall:
            if (object) object->fall();
            show_fall(cue);
            break;
        case BattleCue::leave:
            if (object) object->run(sequence({fade_to(0.2, 0), remove_self()}));
            break;
        default: break;
    }
}

void BattleSpectacle::show_cast(const BattleCue& cue, BattleObj& object) {
    object.swing(true, {cue.at.x, cue.at.y});
    const SkillLook& look = look_of_skill(cue.skill);
    const Vec2 from = object.position() + Vec2{0, kMiddle};
    const bool great = cue.value > 0;  // it took all the energy
    flash(*effects_.get(), "battle/light.png", from, great ? 330 : 180, look.colour, 0.5f);
    if (!great) return;
    sound(look.kind == "heal" || look.kind == "mend" || look.kind == "cleanse" ? heal : magic);
    ring(*effects_.get(), object.position(), 130, look.colour, 0.5f);
    strew(*effects_.get(), {.colour = look.colour, .bits = "battle/bit_star.png", .motion = SkillLook::up}, from, 50,
          6);
    const Fighter* by = field_.find(cue.fighter);
    const SkillCsv* row = by && by->side == OWN_SIDE && numbers ? get_skill_cfg_data2(cue.skill, 1) : nullptr;
    if (row) effects_->add_word(from + Vec2{0, 120}, row->get_skill_name(), look.colour, 34);
}

void BattleSpectacle::show_shot(const BattleCue& cue, const BattleObj& object, const BattleCue* last) {
    const Fighter* by = field_.find(cue.fighter);
    if (!by) return;
    const FighterPlan& who = field_.plan(*by);
    const SkillLook& look = look_of_skill(cue.skill);
    const bool plain = cue.skill % 10 == 0;
    Vec2 from = object.position() + Vec2{0, 55};
    if (!plain && look.lightning) {  // from the one hit before, if there is one
        if (last && last->kind == BattleCue::shoot && last->fighter == cue.fighter) from = middle_of(*last);
        return effects_->add_lightning(from, middle_of(cue), look.colour, cue.seconds * 0.5f);
    }
    const MissileLook missile =
        plain ? missile_of(who.job, who.race) : MissileLook{.picture = look.missile, .colour = look.colour};
    if (missile.picture.empty()) return;
    const float size = plain ? (who.kind == OBJT_ARCHER ? 0.5f : 0.6f) : 1.1f;
    effects_->add_spark({.picture = find_picture(std::string(missile.picture)),
                         .from = from,
                         .to = middle_of(cue),
                         .size = size,
                         .grows = size,
                         .seconds = cue.seconds,
                         .spins = missile.spins ? 900.f : 0.f,
                         .arc = 20 + 60 * cue.seconds,
                         .tint = missile.colour,
                         .fades = false,
                         .flies = !missile.spins,
                         .trail = plain ? 0 : 0.4f,
                         .follows = cue.other});
}

void BattleSpectacle::show_landing(const BattleCue& cue) {
    const SkillLook& look = look_of_skill(cue.skill);
    const Vec2 at = middle_of(cue);
    if (look.kind == "attack") return burst(*effects_.get(), "battle/burst.png", at, 90, Color::hex(0xffd0a0));
    const auto size = static_cast<float>(std::clamp(cue.value, 55.0, 260.0));
    flash(*effects_.get(), "battle/light.png", at, size * 2.4f, look.colour, 0.4f);
    if (!look.hit.empty()) burst(*effects_.get(), look.hit, at, std::min(size * 1.8f, 260.f), look.colour);
    if (cue.value > 0) ring(*effects_.get(), {cue.at.x, cue.at.y + 10}, size, look.colour, 0.45f);
    strew(*effects_.get(), look, at, size * 0.8f, cue.value > 0 ? 9 : 5);
}

void BattleSpectacle::show_hit(const BattleCue& cue) {
    const Vec2 at = middle_of(cue);
    const Fighter* by = field_.find(cue.other);
    const bool own = by && by->side == OWN_SIDE, critical = cue.kind == BattleCue::crit;
    if (cue.fighter == field_.sides[OWN_SIDE].castle) return show_castle_hit(cue);
    if (critical && own) sound(slash);
    if (critical) flash(*effects_.get(), "battle/slash.png", at, 170, kGold, 0.25f);
    if (!critical && cue.skill == 0)
        flash(*effects_.get(), "battle/burst.png", at + Vec2{stray(18), stray(18)}, 44, Color::hex(0xfff0c8), 0.12f);
    // The player's own deeds count; a hundred monsters' blows would hide them.
    if (!numbers || !own) return;
    if (critical) {
        effects_->add_number(at + Vec2{0, 34}, cue.value, {"crit", "暴击 ", kGold, 46});
    } else if (cue.skill > 0) {
        effects_->add_number(at + Vec2{0, 24}, cue.value, {"hit", "", {}, 34});
    }
}

/// Stones fly, and the wall keeps its cracks.
void BattleSpectacle::show_castle_hit(const BattleCue& cue) {
    const Vec2 at{cue.at.x + stray(30), cue.at.y - 30 + stray(25)};
    burst(*effects_.get(), "battle/burst.png", at, 110, Color::hex(0xffc080));
    strew(*effects_.get(), {.colour = Color::hex(0xc8c0d8), .bits = "battle/bit_chip.png", .motion = SkillLook::out},
          at, 70, 4);
    effects_->add_spark({.picture = find_picture("battle/smoke.png"),
                         .from = at,
                         .to = at + Vec2{stray(20), 45},
                         .size = 0.25f,
                         .grows = 0.8f,
                         .seconds = 0.6f});
    sound(hit);
    if (scars_) scars_->hit(at);
    const Fighter* castle = field_.find(cue.fighter);
    if (castle && cue.value > 0.06 * castle->max_hp()) jolt(7);
    if (numbers) effects_->add_number({540, cue.at.y - 10}, cue.value, {"wall", "-", kWound, 44});
}

void BattleSpectacle::show_healing(const BattleCue& cue) {
    if (cue.value < 1 || cue.skill == 0) return;  // less than one sees
    const Fighter* whom = field_.find(cue.fighter);
    if (!whom || whom->wall > 0) return;
    const bool castle = cue.fighter == field_.sides[whom->side].castle;
    const Vec2 at = castle ? Vec2{540, cue.at.y - 60} : middle_of(cue);
    strew(*effects_.get(), look_of("heal"), at, castle ? 420.f : 40.f, castle ? 14 : 4);
    if (numbers && whom->side == OWN_SIDE)
        effects_->add_number(at + Vec2{castle ? 180.f : 0.f, 30}, cue.value,
                             {"heal", "+", kHealing, castle ? 44.f : 32.f});
}

void BattleSpectacle::show_status(const BattleCue& cue) {
    const StatusLook look = look_of_status(cue.skill);
    const Fighter* whom = field_.find(cue.fighter);
    if (look.sign.empty() || !whom) return;
    const int32_t kind = field_.plan(*whom).kind;
    if (kind == OBJT_ARCHER || kind == OBJT_BUILD || kind == OBJT_TOWER || kind == OBJT_YJUN) return;
    const Vec2 at = middle_of(cue) + Vec2{0, 50};
    effects_->add_spark({.picture = find_picture(std::string(look.sign)),
                         .from = at,
                         .to = at + Vec2{0, 40},
                         .size = 1.5f,
                         .grows = 0.8f,
                         .seconds = 0.55f,
                         .slows = true});
}

/// Monsters walk in, and soldiers come out of the gate; whoever else appears does so in a beam of light.
void BattleSpectacle::show_entry(const BattleCue& cue) {
    const Fighter* who = field_.find(cue.fighter);
    if (!who) return;
    if (who->has(BOF_BOSS)) {
        jolt(10);
        sound(horn);
    } else if (cue.at.y < field_.sides[FOE_SIDE].move_y - 60 && field_.plan(*who).kind != OBJT_YJUN) {
        show_arrival({cue.at.x, cue.at.y});
    }
}

/// Who falls gives back the colours that the Tide had taken.
void BattleSpectacle::show_fall(const BattleCue& cue) {
    const Fighter* whom = field_.find(cue.fighter);
    if (!whom) return;
    const Vec2 at = middle_of(cue);
    const bool boss = whom->has(BOF_BOSS), foe = whom->side == FOE_SIDE;
    sound(boss ? boom : fall);
    effects_->add_spark({.picture = find_picture("battle/smoke.png"),
                         .from = at,
                         .to = at + Vec2{0, 30},
                         .size = 0.3f,
                         .grows = boss ? 2.4f : 0.8f,
                         .seconds = 0.6f});
    static constexpr Color colours[] = {Color::hex(0xff7a6a), Color::hex(0xffc84a), Color::hex(0x9ae86a),
                                        Color::hex(0x6ad0ff), Color::hex(0xc89aff)};
    for (int i = 0; foe && i < (boss ? 5 : 1); ++i) {
        const Color colour = colours[(static_cast<size_t>(cue.fighter) + static_cast<size_t>(i)) % std::size(colours)];
        strew(*effects_.get(),
              {.colour = colour, .bits = "battle/bit_star.png", .motion = boss ? SkillLook::out : SkillLook::up}, at,
              boss ? 120.f + 50 * static_cast<float>(i) : 26.f, boss ? 10 : 3);
    }
    if (boss) {
        jolt(14);
        for (int i = 0; i < 4; ++i)
            burst(*effects_.get(), "battle/burst.png", at + Vec2{stray(90), stray(90)}, 420, colours[i],
                  0.12f * static_cast<float>(i));
    }
    const Fighter* by = field_.find(cue.other);
    if (drop > 0 && by && by->side == OWN_SIDE && LCRandAB(1, 100) <= drop)
        drops.push_back(place_text(cue.at) + "|" + place_text({cue.at.x + 60, cue.at.y}));
}

void BattleSpectacle::show_arrival(Vec2 at) {
    if (!effects_) return;
    at.y += 160;
    effects_->add_spark({.picture = find_picture("fx/beam.png"),
                         .from = at,
                         .to = at,
                         .size = 0.5f,
                         .grows = 0.8f,
                         .seconds = 0.5f,
                         .glow = true});
}

void BattleSpectacle::sound(Noise noise) {
    static constexpr std::pair<const char*, int32_t> noises[] = {
        // and the steps until it may be heard again
        {"magic", 12}, {"heal", 30}, {"slash", 18}, {"hit", 20}, {"fall", 45}, {"boom", 10}, {"horn", 10}};
    const auto& [name, steps] = noises[noise];
    if (!sounds || (heard_[noise] > 0 && std::abs(field_.now - heard_[noise]) < steps)) return;
    heard_[noise] = field_.now;
    play_sfx_sound("gamesfx/" + std::string(name) + ".mp3");
}

/// Where a boss walks, the ground shakes.
void BattleSpectacle::show_stomp(const Fighter& boss) {
    if ((boss.step.x == 0 && boss.step.y == 0) || field_.plan(boss).move == UMVT_SKY) return;
    for (const float side : {-1.f, 1.f}) {
        const Vec2 at{boss.at.x + side * 60, boss.at.y};
        effects_->add_spark({.picture = find_picture("battle/smoke.png"),
                             .from = at,
                             .to = at + Vec2{side * 45, 14},
                             .size = 0.25f,
                             .grows = 0.75f,
                             .seconds = 0.5f});
    }
    jolt(3);
}

/// Shakes the whole scene, which ends up where it was.
void BattleSpectacle::jolt(float strength) {
    if (!scene_ || scene_->runs_action(kJolt)) return;
    std::vector<Action> steps;
    Vec2 at;
    for (int i = 0; i < 6; ++i) {
        const float left = strength * (1 - static_cast<float>(i) / 5);
        const Vec2 next{i % 2 ? left : -left, i % 3 ? -left * 0.6f : left * 0.6f};
        steps.push_back(move_by(0.035, (i < 5 ? next : Vec2{}) - at));
        at = next;
    }
    scene_->run(sequence(std::move(steps)), kJolt);
}
