#include "battle/world/spectacle.h"

#include <algorithm>
#include <cmath>

#include "app/debug.h"
#include "app/screen.h"
#include "app/sounds.h"
#include "battle/world/measures.h"
#include "battle/world/numbers.h"
#include "battle/world/object.h"
#include "engine/action.h"
#include "tables/battle_skill.h"
#include "tables/skill.h"

namespace {

constexpr Color kGold = Color::hex(0xffd24a), kSparks = Color::hex(0xffe8a0), kDust = Color::hex(0xf0e4cc);
constexpr Color kTide[] = {Color::hex(0xff6a5a), Color::hex(0xffc83a), Color::hex(0x8ae05a), Color::hex(0x5ac8ff),
                           Color::hex(0xc08aff)};  // the colours that it has taken from its creatures
constexpr int kScarsZ = 5460;                      // on the wall, behind its heroes
constexpr float kCard = 176;                       // as wide as those that tell of the heroes' skills
constexpr float kBars = 250, kTabsBars = 330;      // at the screen's head: below them all can be read
constexpr int kJolt = 7001;                        // the action that shakes a scene
constexpr int kStomp = 18;                         // steps of the battle from one of a boss's to the next

/// The row of a skill; a plain attack's for one that has none.
const BatSkillCsv& row_of(int32_t skill) {
    static const BatSkillCsv plain{.mWhen = "attack", .mShape = "one"};
    const BatSkillCsv* row = table_of<BatSkillCsv>().find(skill);
    return row ? *row : plain;
}

SkillLook bits_of(std::string_view picture, Color colour, SkillLook::Bits motion = SkillLook::Bits::out) {
    return {.colour = colour, .motion = motion, .bits = picture};
}

struct Drawing : Node {
    explicit Drawing(std::function<void(Canvas&)> how) : how(std::move(how)) {}
    void draw(Canvas& canvas) override { how(canvas); }
    std::function<void(Canvas&)> how;
};

}  // namespace

BattleSpectacle::BattleSpectacle(const BattleField& field, Node& scene, std::function<BattleObj*(int32_t)> find,
                                 std::function<void(Canvas&)> marks)
    : field_(field),
      find_(std::move(find)),
      scene_(&scene),
      ground_(&scene.add(make_node<BattleEffects>(), kGroundZ)),
      air_(&scene.add(make_node<BattleEffects>(), kAirZ)),
      numbers_(&scene.add(make_node<BattleNumbers>(), kNumbersZ)),
      scars_(&scene.add(make_node<BattleScars>(), kScarsZ)) {
    const auto draw = [this, marks = std::move(marks)](Canvas& canvas) {
        draw_bars(canvas);
        marks(canvas);
    };
    bars_ = &scene.add(make_node<Drawing>(draw), kBarsZ);
}

BattleSpectacle::~BattleSpectacle() {
    for (Node* layer :
         std::initializer_list<Node*>{ground_.get(), air_.get(), numbers_.get(), scars_.get(), bars_.get()}) {
        if (layer) layer->remove();
    }
}

void BattleSpectacle::expect(const std::vector<int32_t>& units) {
    expected_.clear();
    for (const int32_t unit : units) {
        const JXUnitDT* row = get_td_unit_data(unit);
        const JXRWuCsv* looks = row ? get_rwu_cfg(row->mUnitResID) : nullptr;
        if (!looks) continue;
        const std::string picture = "figure/" + looks->get_res_name() + ".png";
        expected_.push_back(find_picture(picture));
        preload_picture(picture);
    }
}

void BattleSpectacle::clear() {
    heard_ = {};
    if (!seen()) return;
    ground_->clear();
    air_->clear();
    numbers_->clear();
    scars_->clear();
}

void BattleSpectacle::go_on(float seconds) {
    if (!seen()) return;
    const auto follow = [this](int32_t id, Vec2& place) {
        const Fighter* fighter = field_.find(id);
        if (fighter && !field_.is_castle(*fighter)) place = body_of(*fighter).middle();
    };
    air_->set_z(is_debug_of(DBST_EFFZ) ? kGroundZ + 1 : kAirZ);
    ground_->go_on(seconds, follow);
    air_->go_on(seconds, follow);
    const float bars = (get_real_height() - get_ios_top() - (quiet ? kTabsBars : kBars)) * screen().scale;
    numbers_->top = numbers_->from_world({0, bars}).y;
    numbers_->go_on(seconds, [this](int32_t id) {  // so long a skill can still interrupt it
        const Fighter* fighter = field_.find(id);
        return fighter && fighter->fights() && prepares_blow(field_, *fighter);
    });
    const Fighter* castle = field_.find(field_.sides[OWN_SIDE].castle);
    if (castle) scars_->show(1 - castle->health());
}

SkillShow::Body BattleSpectacle::body_of(int32_t fighter, BattlePoint at) const {
    BattleObj* object = find_(fighter);
    return {place_of(at), object && object->figure().visible() ? object->figure().height() : 60};
}

SkillShow::Body BattleSpectacle::body_of(const Fighter& fighter) const {
    SkillShow::Body body = body_of(fighter.id, fighter.at);
    BattleObj* object = find_(fighter.id);
    if (object && !field_.is_castle(fighter)) body.feet = object->getPosition() + object->figure().aside();
    return body;
}

/// One of the few whose deeds the player follows.
bool BattleSpectacle::stands_out(const Fighter& fighter) const {
    const int32_t kind = field_.plan(fighter).kind;
    return kind == OBJT_HERO || kind == OBJT_LEAD || fighter.has(BOF_BOSS);
}

void BattleSpectacle::draw_bars(Canvas& canvas) const {
    for (int32_t i = 0; i < field_.used; ++i) {
        const Fighter& fighter = field_.fighters[static_cast<size_t>(i)];
        BattleObj* object = fighter.fights() ? find_(fighter.id) : nullptr;
        if (object && object->visible()) object->figure().draw_bars(canvas, object->position());
    }
}

// What happens --------------------------------------------------------------------------------------------------------

void BattleSpectacle::show(const std::vector<BattleCue>& cues) {
    if (!seen()) return;
    for (int32_t i = 0; i < field_.used && field_.now % kStomp == 0; ++i) {
        const Fighter& fighter = field_.fighters[static_cast<size_t>(i)];
        if (fighter.has(BOF_BOSS) && fighter.fights()) show_stomp(fighter);
    }
    shot_ = landing_ = {};
    for (const BattleCue& cue : cues) {
        const Fighter* who = field_.find(cue.fighter);
        BattleObj* object = who ? find_(cue.fighter) : nullptr;
        if (object) show_cue(cue, *who, *object);
    }
}

void BattleSpectacle::show_cue(const BattleCue& cue, const Fighter& who, BattleObj& object) {
    const Vec2 head = object.getPosition() + Vec2{0, object.figure().height()};
    switch (cue.kind) {
        case BattleCue::swing: object.figure().swing(false, place_of(cue.at) - object.getPosition()); break;
        case BattleCue::cast:
            object.figure().swing(true, {});
            show_cast(cue, who);
            break;
        case BattleCue::shoot: show_shot(cue, who); break;
        case BattleCue::land: show_landing(cue, who); break;
        case BattleCue::hit:
        case BattleCue::crit:
            if (field_.is_castle(who)) {
                show_castle_hit(cue, who);
            } else {
                show_hit(cue, who, object);
            }
            break;
        case BattleCue::miss:
            if (numbers && !field_.is_castle(who)) numbers_->add_word(BattleNumbers::miss, who.id, head, "闪避");
            break;
        case BattleCue::interrupt:
            if (numbers) numbers_->add_word(BattleNumbers::name, who.id, head, "打断！", kGold);
            break;
        case BattleCue::heal: show_healing(cue, who); break;
        case BattleCue::energy:
            if (numbers) numbers_->add_number(BattleNumbers::energy, who.id, head, cue.value);
            break;
        case BattleCue::enter: show_entry(cue, who, object); break;
        case BattleCue::fall: show_fall(cue, who, object); break;
        default: break;
    }
}

void BattleSpectacle::show_cast(const BattleCue& cue, const Fighter& by) {
    const BatSkillCsv& row = row_of(cue.skill);
    const SkillLook& look = look_of(row.mLook);
    const bool great = cue.value > 0 || by.has(BOF_BOSS);  // it took all the energy
    const SkillShow::Body caster = body_of(by);
    paint().charge(look, caster, great);
    if (!great) return;
    if (row.mShape == "circle" && row.mSpeed <= 0)
        paint().aim(look, place_of(cue.at), static_cast<float>(row.mSize),
                    kWindUp + static_cast<float>((row.mHits - 1) * row.mGap));
    const SkillCsv* named = get_skill_of(cue.skill).empty() ? nullptr : get_skill_cfg_data2(cue.skill, 1);
    sound(row.mAim.starts_with("friend") ? heal : magic, named ? named->get_show_sfx() : 0);
    const Vec2 above = caster.feet + Vec2{0, caster.height + 24};
    // A hero's card, which says the same, comes up at the right edge and would hide the last tower's name.
    const float right = kDesignSize.w - (field_.plan(by).kind == OBJT_BUILD ? kCard : 0);
    if (named && numbers)
        numbers_->add_word(BattleNumbers::name, by.id, above, named->get_skill_name(), look.colour, right);
}

void BattleSpectacle::show_shot(const BattleCue& cue, const Fighter& by) {
    const BatSkillCsv& row = row_of(cue.skill);
    const SkillLook& look = look_of(row.mLook);
    Vec2 from = body_of(by).middle();
    const Vec2 to = body_of(cue.other, cue.at).middle();
    if (row.mWhen == "attack") {
        if (stands_out(by)) sound(arrow);
        return paint().shoot(missile_of(field_.plan(by)), from, to, cue.other, cue.seconds);
    }

    // Lightning jumps on from the one that it hit before.
    if (look.way == SkillLook::Way::lightning && shot_.fighter == cue.fighter)
        from = body_of(shot_.other, shot_.at).middle();
    shot_ = cue;
    if (look.way == SkillLook::Way::beam)
        return paint().shoot({"arrow", 150, {}, false, false, 0}, from, to, cue.other, cue.seconds);
    if (row.mShape == "circle") paint().aim(look, place_of(cue.at), static_cast<float>(row.mSize), cue.seconds);
    paint().send(look, from, to, cue.other, cue.seconds);
}

void BattleSpectacle::show_landing(const BattleCue& cue, const Fighter& by) {
    const BatSkillCsv& row = row_of(cue.skill);
    const SkillLook& look = look_of(row.mLook);
    const SkillShow::Body caster = body_of(by), on = body_of(cue.other, cue.at);
    const auto size = static_cast<float>(std::min(cue.value, 400.0));
    landing_ = cue;
    if (row.mWhen == "aura") {  // it is at work all the time
        if (field_.now / BatRule::kStepsPerSecond % 2) paint().ring(caster.feet, 130, faded(look.colour, 0.6f), 1.2f);
    } else if (row.mWhen == "attack") {
        paint().ring(on.feet, size, kDust, 0.35f);
        paint().burst(on.middle(), std::max(size * 1.3f, 90.f), Color::hex(0xffa050));
    } else if (row.mShape == "all" && row.mAim.starts_with("friend")) {
        show_blessing(look, by);
    } else if (row.mShape == "line") {
        const Vec2 way = on.middle() - caster.middle();
        const float length = std::max(way.length(), 1.f), reach = std::max(static_cast<float>(row.mReach), length);
        paint().beam(look, caster.middle(), caster.middle() + way * (reach / length), size);
    } else {
        paint().land(look, on, row.mShape == "all" ? 380 : row.mShape == "circle" ? size : 0, caster, stands_out(by));
    }
}

/// A wave runs from the caster over all of its side.
void BattleSpectacle::show_blessing(const SkillLook& look, const Fighter& by) {
    constexpr float kWaveSpeed = 1500;
    const SkillShow::Body caster = body_of(by);
    if (stands_out(by)) paint().raise_sign(look, caster);
    paint().ring(caster.feet, stands_out(by) ? 620 : 240, look.colour, 0.7f);
    for (int32_t i = 0; i < field_.used; ++i) {
        const Fighter& whom = field_.fighters[static_cast<size_t>(i)];
        if (whom.side != by.side || !whom.fights() || field_.is_castle(whom) || field_.plan(whom).kind == OBJT_ARCHER)
            continue;
        paint().bless(look, body_of(whom), (place_of(whom.at) - caster.feet).length() / kWaveSpeed);
    }
}

void BattleSpectacle::show_hit(const BattleCue& cue, const Fighter& whom, BattleObj& object) {
    const SkillShow::Body body = body_of(whom);
    const Fighter* by = field_.find(cue.other);
    const bool critical = cue.kind == BattleCue::crit, skill = cue.skill > 0, notable = by && stands_out(*by);
    const Vec2 at = body.middle() + Vec2{stray(body.height * 0.2f), stray(body.height * 0.2f)};
    object.figure().take_blow(critical || skill || notable);
    if (critical) {
        paint().flash("slash", at, notable ? 200 : 120, kGold, 0.28f);
        if (notable) sound(slash);
    } else if (!skill) {
        const bool by_hand = by && !field_.plan(*by).far && by->wall == 0;
        if (by_hand && notable) sound(hit);
        paint().flash(by_hand ? "cut" : "burst", at, notable ? 120 : 64, by_hand ? Color{} : kSparks, 0.18f);
    }
    // What the player's side does counts, and what its heroes suffer; a hundred monsters' blows would hide that.
    if (!numbers) return;
    const Vec2 above = body.feet + Vec2{stray(14), std::min(body.height * 0.85f, 210.f)};
    if (whom.side == OWN_SIDE) {
        if (stands_out(whom)) numbers_->add_number(BattleNumbers::wound, whom.id, above, cue.value);
    } else if (critical && notable) {
        numbers_->add_number(BattleNumbers::critical, whom.id, above, cue.value);
    } else if (skill && landing_.fighter == cue.other) {
        const Color colour = lighter(look_of(row_of(landing_.skill).mLook).colour, 0.62f);
        numbers_->add_number(BattleNumbers::skill, whom.id, above, cue.value, colour);
    } else {
        numbers_->add_number(BattleNumbers::blow, whom.id, above, cue.value);
    }
}

/// Stones fly, and the player's wall keeps its cracks.
void BattleSpectacle::show_castle_hit(const BattleCue& cue, const Fighter& castle) {
    const bool own = castle.side == OWN_SIDE, heavy = cue.value > 0.04 * castle.max_hp();
    const Vec2 at{cue.at.x + stray(30), cue.at.y + 10 + stray(14)};
    paint().burst(at, heavy ? 230 : 100, Color::hex(0xffa060));
    paint().strew(bits_of("bit_chip", Color::hex(0xb0a8c4)), at, heavy ? 130 : 70, heavy ? 8 : 3);
    sound(wall);
    if (own) scars_->hit(at - Vec2{0, 75});
    if (own && heavy) jolt(7);
    if (numbers)
        numbers_->add_number(own ? BattleNumbers::wall : BattleNumbers::blow, castle.id, at + Vec2{0, 70}, cue.value);
}

void BattleSpectacle::show_healing(const BattleCue& cue, const Fighter& whom) {
    if (cue.skill == 0 || whom.wall > 0) return;  // less than one sees
    const SkillLook& look = look_of("heal");
    const SkillShow::Body body = body_of(whom);
    if (field_.is_castle(whom)) {
        for (float x = 90; x < BatRule::kWidth; x += 180) paint().strew(look, {x, whom.at.y}, 70, 2);
    } else {
        paint().strew(look, body.middle(), 40, 2);
    }
    if (numbers && (field_.is_castle(whom) || stands_out(whom)))
        numbers_->add_number(BattleNumbers::healing, whom.id, body.feet + Vec2{0, body.height * 0.85f + 30}, cue.value);
}

/// Monsters unfold at the far end, and soldiers at the gate; whoever else appears does so in a beam of light.
void BattleSpectacle::show_entry(const BattleCue& cue, const Fighter& who, BattleObj& object) {
    object.figure().arrive();
    if (field_.is_castle(who)) return;
    const Vec2 feet = place_of(cue.at);
    if (who.has(BOF_BOSS)) {
        for (const float wait : {0.f, 0.2f, 0.4f}) paint().ring(feet, 420, Color::hex(0xb04ae8), 0.8f, wait);
        paint().puff(feet, 320, 9, kDust);
        jolt(10);
        sound(horn);
    } else if (who.has(BOF_CALL) || field_.plan(who).kind == OBJT_LEAD) {
        show_arrival(feet);
    } else {
        paint().puff(feet, 80, 3, kDust);
    }
}

void BattleSpectacle::show_arrival(Vec2 at) {
    if (!seen()) return;
    paint().pillar({at, 140}, kSparks);
    paint().ring(at, 100, kGold, 0.5f);
}

/// Who falls gives back the colours that the Tide had taken.
void BattleSpectacle::show_fall(const BattleCue& cue, const Fighter& whom, BattleObj& object) {
    const SkillShow::Body body = body_of(whom);
    const Fighter* by = field_.find(cue.other);
    object.figure().fall(by ? body.feet - place_of(by->at) : Vec2{});
    const bool great = whom.has(BOF_BOSS) || field_.is_castle(whom);
    sound(great ? boom : fall);
    if (great) jolt(14);
    if (field_.is_castle(whom)) {
        for (float x = 90; x < BatRule::kWidth; x += 180) {
            const float wait = std::abs(x - body.feet.x) / 900;
            paint().burst({x, body.feet.y}, 380, Color::hex(0xff7a2a), wait);
            paint().strew(bits_of("bit_chip", Color::hex(0xb0a8c4)), {x, body.feet.y}, 170, 8, {}, wait);
        }
        return;
    }
    paint().puff(body.middle(), body.height * 0.9f, great ? 9 : 4);
    for (size_t i = 0; whom.side == FOE_SIDE && i < (great ? std::size(kTide) : 2); ++i) {
        const Color colour = kTide[(static_cast<size_t>(whom.id) + 2 * i) % std::size(kTide)];
        const float wait = great ? 0.13f * static_cast<float>(i) : 0;
        const Vec2 at = body.middle() + (great ? Vec2{stray(110), stray(110)} : Vec2{});
        paint().strew(bits_of("bit_star", colour), at, great ? 240 : 64, great ? 10 : 2, {}, wait);
        if (great) paint().burst(at, 420, colour, wait);
    }
}

/// Where a boss walks, the dust rises.
void BattleSpectacle::show_stomp(const Fighter& boss) {
    if (!boss.walks() || field_.plan(boss).move == UMVT_SKY) return;
    paint().ring(place_of(boss.at), 190, faded(kDust, 0.7f), 0.55f);
    paint().puff(place_of(boss.at) + Vec2{field_.now % (2 * kStomp) ? 110.f : -110.f, -10}, 70, 2, kDust);
}

void BattleSpectacle::sound(Noise noise, int32_t own) {
    // Each with the steps until it may be heard again
    static constexpr std::pair<const char*, int32_t> noises[] = {{"magic", 12}, {"heal", 30}, {"slash", 18},
                                                                 {"hit", 14},   {"wall", 20}, {"arrow", 22},
                                                                 {"fall", 45},  {"boom", 10}, {"horn", 10}};
    const auto& [name, steps] = noises[noise];
    if (quiet || (heard_[noise] > 0 && std::abs(field_.now - heard_[noise]) < steps)) return;
    heard_[noise] = field_.now;
    if (own > 0) {
        play_sfx_audio(own);
    } else {
        play_sfx_sound("gamesfx/" + std::string(name) + ".mp3");
    }
}

/// Shakes the whole scene, which ends up where it was.
void BattleSpectacle::jolt(float strength) {
    if (quiet || !scene_ || scene_->runs_action(kJolt)) return;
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
