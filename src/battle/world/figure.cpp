#include "battle/world/figure.h"

#include <algorithm>
#include <cmath>

#include "battle/world/display.h"
#include "battle/world/looks.h"
#include "battle/world/measures.h"
#include "battle/world/spectacle.h"
#include "engine/action.h"
#include "engine/canvas.h"
#include "engine/ease.h"

namespace {

constexpr float kArriving = 0.35f, kFlash = 0.14f, kFalling = 0.45f;  // seconds
constexpr float kSideStep = 0.3f;                                     // of its height
constexpr int kDrop = 1;                                              // action

/// How large a figure stands: by the body that it has in the fight.
float size_of(const FighterPlan& plan) {
    if (plan.boss) return 1.75f;
    switch (plan.kind) {
        case OBJT_HERO:
        case OBJT_LEAD: return 0.76f;
        case OBJT_BUILD: return 0.72f;
        case OBJT_ARCHER: return 0.42f;
        case OBJT_YJUN: return 0.44f;
        default: return 0.72f;
    }
}

/// How far a blow has taken the body, in beats of a swing: a little back first, forward until it strikes, home again.
float reach_at(float beat) {
    if (beat < 0.45f) return -0.3f * beat / 0.45f;
    if (beat < 1) return -0.3f + 1.3f * (beat - 0.45f) / 0.55f;
    return std::max(2 - beat, 0.f);
}

void draw_bar(Canvas& canvas, const Picture& fill, const Rect& box, float share) {
    if (share > 0.005f) canvas.picture(fill, {box.x, box.y, std::max(box.w * share, box.h), box.h});
}

}  // namespace

BattleFigure::BattleFigure(const BattleField& field, const Fighter& fighter, const std::string& dress)
    : field_(field), card_(add(make_node<JexNdCard>())) {
    set_cascade_opacity(true);
    const FighterPlan& plan = field.plan(fighter);
    if (plan.kind == OBJT_TOWER) {  // the scene's wall stands for it
        set_visible(bars = false);
        return;
    }
    const JXUnitDT* row = get_td_unit_data(plan.unit);
    card_.set_my_res(dress);
    card_.int_card(row ? row->mUnitResID : plan.unit);
    card_.update_shadow_scale(0);  // the disc has its own

    const bool own = fighter.side == OWN_SIDE, boss = fighter.has(BOF_BOSS);
    disc_ = find_picture(boss ? "battle/disc_boss.png" : own ? "battle/disc_own.png" : "battle/disc_foe.png");
    life_ = find_picture(own ? "battle/life_own.png" : "battle/life_foe.png");
    lost_ = find_picture("battle/life_lost.png");
    ground_ = find_picture("battle/life_ground.png");
    energy_ = find_picture("battle/energy.png");
    if (boss || fighter.size > 1.3f) crown_ = find_picture("battle/crown.png");
    if (boss) glow_ = find_picture("battle/light.png");
    natural_ = size_of(plan) * fighter.size;
    pace_ = 0.88f + 0.04f * static_cast<float>(fighter.id % 7);
    melee_ = !plan.far;
    notable_ = plan.kind == OBJT_HERO || plan.kind == OBJT_LEAD;
    if (plan.kind == OBJT_YJUN || plan.kind == OBJT_ARCHER) stand_in_ranks(fighter.id, own);
    show_motion();
}

/// Soldiers leave the light to their heroes, and no two neighbours are quite alike. They have no faces to tell them by,
/// and the other side may bring the same ones, so those are red.
void BattleFigure::stand_in_ranks(int32_t id, bool own) {
    static constexpr Color shades[2][3] = {{Color::hex(0xf09c8c), Color::hex(0xffb0a0), Color::hex(0xe08878)},
                                           {Color::hex(0xdcd8e8), Color::hex(0xf0ecf6), Color::hex(0xccc8dc)}};
    card_.set_tint(uniform_ = shades[own][id % 3]);
    if (id % 2) card_.face({-1, 0});
    natural_ *= 0.94f + 0.04f * static_cast<float>(id % 4);
    disc_tint_ = Color::hex(0xffffff, 110);
}

void BattleFigure::set_figure_scale(float scale) {
    scale_ = scale;
    show_motion();
}

Node& BattleFigure::head() {
    if (!head_) head_ = &add(make_node<Node>());
    show_motion();
    return *head_;
}

void BattleFigure::lift(float height) {
    stop_action(kDrop);
    lifted_ = height;
    show_motion();
}

void BattleFigure::drop(double seconds) {
    const auto sink = [this, from = lifted_](Node&, float part) {
        lifted_ = from * (1 - part);
        show_motion();
    };
    run(change(seconds, sink), kDrop);
}

void BattleFigure::arrive() {
    stand_up();
    arrived_ = clock_;
    show_motion();
}

void BattleFigure::swing(bool skill, Vec2 way) {
    if (fallen_) return;
    card_.play(skill ? ANI_JN : melee_ ? ANI_GJ : "shoot", false);
    const float far = skill ? 0 : melee_ ? std::min(way.length() * 0.6f, 70 * natural_) : -14 * natural_;
    way.x -= 2 * stance_;  // where the other is seen
    lunge_ = way * (far / std::max(way.length(), 1.f));
    struck_ = clock_;
}

void BattleFigure::take_blow(bool heavy) {
    hurt_ = clock_;
    // Who stands in a rain of arrows would only ever be white.
    if (fallen_ || clock_ - flashed_ < (heavy ? 0.4f : 0.8f) * std::max(natural_, 1.f)) return;
    flashed_ = clock_;
    card_.flinch();
}

void BattleFigure::throw_back(Vec2 way) {
    aside_ = aside_ - way;
    if (!fallen_) card_.play(ANI_JF, false);
}

void BattleFigure::fall(Vec2 away) {
    fallen_ = true;
    fell_ = flashed_ = clock_;
    thrown_ = away * ((crown_ ? 20 : 70) / std::max(away.length(), 1.f));
    card_.play(ANI_SW, false);
}

void BattleFigure::stand_up() {
    if (!std::exchange(fallen_, false)) return;
    card_.play(ANI_DJ, true);
    life_share_ = lost_share_ = 1;
}

void BattleFigure::stepped(const Fighter& fighter) {
    if (!fighter.fights() || fighter.fixed || fighter.wall > 0) return;
    stance_ = stance_of(fighter);
    room_ = room_of(fighter);
}

void BattleFigure::stand_exactly() {
    aside_ = {};
    stance_ = room_ = 0;
}

void BattleFigure::show(const Fighter& fighter, const Moment& moment) {
    if (!visible()) return;
    clock_ += moment.seconds;
    if (fighter.state != FighterState::fallen) {
        stand_up();
    } else if (!fallen_) {  // while nobody watched
        fall({});
    }
    life_share_ = static_cast<float>(std::clamp(fighter.health(), 0.0, 1.0));
    lost_share_ = std::max(life_share_, lost_share_ - 0.6f * moment.seconds);
    const bool charges = notable_ && moment.running && fighter.active.plan >= 0;
    energy_share_ = charges ? static_cast<float>(fighter.energy / fighter.max_energy()) : -1;
    if (energy_share_ >= 1 && !aura_) aura_ = find_picture("battle/ring.png");
    on_wall_ = fighter.wall > 0;
    show_statuses(fighter);

    aside_ = aside_ + (Vec2{stance_ + room_, 0} - aside_) * std::min(5 * moment.seconds, 1.f);
    if (!fallen_) {
        const bool walks = moment.running && fighter.walks();
        if (!card_.busy()) card_.play(walks ? ANI_PB : moment.cheers ? "cheer" : ANI_DJ, true);
        if (!fighter.locked_facing)
            card_.face(stance_ != 0 ? Vec2{-stance_, 0} : Vec2{fighter.facing.x, fighter.facing.y});
    }
    card_.set_speed(frozen_ ? 0 : moment.speed * (card_.busy() ? 1 : pace_));
    show_motion();
}

/// Two who fight hand to hand, one above the other, would hide each other. So each steps to a side and faces the other.
float BattleFigure::stance_of(const Fighter& fighter) const {
    const Fighter* foe = melee_ ? field_.find(fighter.target) : nullptr;
    if (!foe || field_.is_castle(*foe) || distance_to(field_, fighter, *foe) > fighter.reach) return 0;
    const float apart = fighter.at.x - foe->at.x;
    const bool left = std::abs(apart) > 20 ? apart < 0 : fighter.side == OWN_SIDE;
    const float step = std::max(kSideStep * std::min(height(), 160.f) - std::abs(apart) / 2, 1.f);
    return left ? -step : step;
}

/// Figures are much larger than the bodies that push each other, so in a crowd they lean away from their neighbours.
float BattleFigure::room_of(const Fighter& fighter) const {
    constexpr float kNear = 115, kMost = 46, kMostInRanks = 10;
    if (fighter.has(BOF_BOSS)) return 0;
    float push = 0;
    field_.sides[fighter.side].grid.near(
        fighter.at.x, fighter.at.y, kNear, [&](const BattleGrid::Place& other, float squared) {
            const int32_t id = field_.fighters[static_cast<size_t>(other.fighter)].id;
            if (id == fighter.id) return;
            const float apart = fighter.at.x - other.x + (id < fighter.id ? 8.f : -8.f);  // those in a file part too
            push += std::clamp(apart / 8, -1.f, 1.f) * std::max(1 - std::sqrt(squared) / kNear, 0.f);
        });
    const bool in_ranks = field_.plan(fighter).kind == OBJT_YJUN;
    const float most = in_ranks ? kMostInRanks : kMost * std::min(natural_ / 0.66f, 1.2f);
    return std::clamp(std::clamp(push * 70, -most, most), 40 - fighter.at.x, BatRule::kWidth - 40 - fighter.at.x);
}

void BattleFigure::show_motion() {
    const float size = scale_of_figure();
    const float unfolded = std::min((clock_ - arrived_) / kArriving, 1.f);
    card_.set_scale(Vec2{size, size * static_cast<float>(ease::back_out(unfolded))});
    card_.set_white((natural_ > 1 ? 0.45f : 0.7f) * std::max(1 - (clock_ - flashed_) / kFlash, 0.f));

    Vec2 way = lunge_ * reach_at((clock_ - struck_) / kWindUp);
    if (fallen_) {
        const float part = std::min((clock_ - fell_) / kFalling, 1.f);
        way = thrown_ * static_cast<float>(ease::out(part)) + Vec2{0, 160 * part * (1 - part)};
    }
    card_.set_position(way + Vec2{0, lifted_});
    if (head_) head_->set_position({0, height() + lifted_});
}

void BattleFigure::show_statuses(const Fighter& fighter) {
    shielded_ = fighter.shield > 0 && !fallen_;
    if (shielded_ && !dome_) dome_ = find_picture("battle/dome.png");
    // Of several the latest one that one can see. Soldiers and archers are too many to tell what helps each.
    StatusLook look;
    int32_t status = 0;
    job_count_ = 0;
    for (size_t i = fallen_ ? 0 : fighter.status_count; i-- > 0;) {
        const StatusPlan& plan = field_.book.status_plan(fighter.statuses[i].plan);
        if (plan.profit == STATUS_BUFF && !notable_ && !crown_) continue;
        const StatusLook seen = look_of_status(plan);
        if (seen.job) {
            show_job(plan.id, seen.sign);
        } else if (!status && !seen.sign.empty()) {
            look = seen;
            status = plan.id;
        }
    }
    if (std::exchange(status_, status) == status) return;
    sign_ = status ? find_picture(std::string(look.sign)) : Picture{};
    card_.set_tint(look.tint == Color{} ? uniform_ : look.tint);
    frozen_ = look.freezes;
    if (frozen_ && !ice_) ice_ = find_picture("battle/ice.png");
}

void BattleFigure::show_job(int32_t status, std::string_view sign) {
    if (job_count_ == jobs_.size()) return;
    JobSign& job = jobs_[job_count_++];
    if (job.status != status) job = {status, find_picture(std::string(sign))};
}

void BattleFigure::draw(Canvas& canvas) {
    const float there = fallen_ ? 1 - (clock_ - fell_) / 0.25f : std::min((clock_ - arrived_) / 0.15f, 1.f);
    if (there <= 0) return;
    const float size = natural_ * disc_scale_ * there * 0.94f;
    const Size disc{disc_.size.w * size, disc_.size.h * size};
    if (battle_display().shadows) canvas.picture(disc_, {-disc.w / 2, -disc.h / 2, disc.w, disc.h}, disc_tint_);
    if (glow_) {
        const float side = height() * (2.2f + 0.1f * std::sin(clock_ * 2.5f));
        canvas.picture(glow_, {-side / 2, height() / 2 - side / 2, side, side},
                       faded(Color::hex(0xff5a2a), 0.8f * there));
    }
    if (energy_share_ < 1 || fallen_ || !bars) return;
    // Who is ready for its skill stands in rings of gold.
    const float beat = clock_ - std::floor(clock_);
    const Size ring{disc.w * (1 + 0.45f * beat), disc.h * (1 + 0.45f * beat)};
    canvas.picture(aura_, {-ring.w / 2, -ring.h / 2, ring.w, ring.h}, faded(Color::hex(0xffd24a), 2 * (1 - beat)));
}

void BattleFigure::draw_children(Canvas& canvas) {
    draw_child(card_, canvas);
    if (head_ && !is_below_bars()) draw_child(*head_, canvas);
    if (frozen_) canvas.picture(ice_, {-height() * 0.5f, -height() * 0.1f, height(), height() * 1.05f});
    if (shielded_) {
        const float side = height() * 1.2f;
        canvas.picture(dome_, {-side / 2, -side * 0.12f, side, side}, Color::hex(0x8ad8ff, 200));
    }
}

/// Not while it hangs on the player's finger.
bool BattleFigure::is_below_bars() const { return parent() && parent()->z() < BattleSpectacle::kBarsZ; }

void BattleFigure::draw_bars(Canvas& canvas, Vec2 feet) {
    if (head_ && is_below_bars()) {
        const Affine before = canvas.look.transform;
        canvas.look.transform = before * Affine{1, 0, 0, 1, feet.x, feet.y};
        draw_child(*head_, canvas);
        canvas.look.transform = before;
    }
    if (fallen_ || !bars || clock_ - arrived_ < kArriving) return;
    const float wide = std::clamp(width() * 0.72f, 54.f, 190.f), left = feet.x - wide / 2;
    float y = feet.y + height() + lifted_ + 2;
    const auto ground = [&](float high) {
        const Rect box{left, y, wide, high};
        canvas.picture(ground_, {box.x - 3, box.y - 3, box.w + 6, box.h + 6});
        y += high + 4;
        return box;
    };
    if (energy_bar && on_wall_ && energy_share_ >= 0)
        draw_bar(canvas, energy_share_ < 1 ? energy_ : lost_, ground(9), energy_share_);
    // Of the many, only those who were just hit: a crowd would be nothing but bars.
    if (battle_display().life_bars && lost_share_ < 0.995f && (notable_ || crown_ || clock_ - hurt_ < 2.5f)) {
        const Rect box = ground(crown_ ? 14.f : 10.f);
        draw_bar(canvas, lost_, box, lost_share_);
        draw_bar(canvas, life_, box, life_share_);
    }
    if (crown_) {
        const Size size{crown_.size.w * 0.8f, crown_.size.h * 0.8f};
        canvas.picture(crown_, {feet.x - size.w / 2, y - 6, size.w, size.h});
    }
    constexpr float kJobSign = 32;
    for (size_t i = 0; i < job_count_; ++i) {
        const float across = on_wall_ ? 34 : (static_cast<float>(i) - static_cast<float>(job_count_) / 2) * kJobSign;
        canvas.picture(jobs_[i].picture, {feet.x + across, feet.y - kJobSign * 0.7f, kJobSign, kJobSign});
    }
    if (sign_) canvas.picture(sign_, {crown_ ? left - 44 : feet.x - 20, y - 2 + 3 * std::sin(clock_ * 6), 40, 40});
}
