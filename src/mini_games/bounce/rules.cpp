#include "mini_games/bounce/rules.h"

#include <numbers>

#include "engine/directions.h"

namespace {

constexpr float kAimLimit = 75;
constexpr double kAimHold = 0.1;
constexpr float kColliderShare = 0.8f;  // of an element's radius

}  // namespace

void Aim::update_gun_direction(double dt) {
    hold_ -= dt;
    if (hold_ > 0) return;
    angle_ += turn_;
    if (std::abs(angle_) < kAimLimit) return;
    angle_ = std::copysign(kAimLimit, angle_);
    hold_ = kAimHold;
    turn_ = -turn_;
}

Vec2 Aim::direction() const {
    const float radians = angle_ * std::numbers::pi_v<float> / 180;
    return {std::sin(radians), std::cos(radians)};
}

std::optional<int32_t> TXiBullet::update_ttxi_bullet(const JxHitUtl& walls, const Colliders& colliders, double dt,
                                                     double speed_bonus) {
    const Motion motion{position, m_MvDir, static_cast<float>(m_Speed * (1 + speed_bonus) * dt), m_Radius};
    const StepResult result = walls.move_foreward(motion, colliders);
    if (result.mobj && result.mobj == mPreHit) {
        position = motion.after(motion.step);
        return std::nullopt;
    }
    position = result.mpos;
    m_MvDir = make_normallize(result.mdir);
    return mPreHit = result.mobj;
}

BounceRules::BounceRules(Deck deck, const JxTTXiLvl& level, const JxSkillInf& skill, Vec2 start,
                         std::optional<Chain> chain)
    : deck_(std::move(deck)), level_(level), skill_(skill), start_(start), chain_(chain) {
    deck_.fix_my_card_list();
    reset_ttxi_scene();
}

void BounceRules::reset_ttxi_scene() {
    aim_ = {};
    missile_ = {.position = start_};
    if (const JxBulletInf* row = get_bullet_inf(1)) missile_.m_Speed = static_cast<float>(row->mfSpeed);
    flies_ = false;
    run_left_ = run_time();
    fire_left_ = kFireCountdown;
}

bool BounceRules::lay_out(const TTXiSpace& space) {
    if (space.empty()) return false;
    elements_.clear();
    colliders_.clear();
    for (const auto& [id, record] : space) {
        elements_[id] = {record, record.isBigObj() ? deck_.get_card_index() : 0};
        colliders_[id] = {.centre = {static_cast<float>(record.mPos.x), static_cast<float>(record.mPos.y)},
                          .m_fRadius = static_cast<float>(record.mRadius) * kColliderShare,
                          .m_bGOD = !record.hit_enabled()};
    }
    return true;
}

bool BounceRules::fire() {
    if (plays_left_ < 1) return false;
    --plays_left_;
    flies_ = true;
    missile_.m_MvDir = aim_.direction();
    return true;
}

BounceRules::News BounceRules::tick(double dt, const JxHitUtl& walls) {
    News news;
    run_left_ = std::max(0.0, run_left_ - dt);
    if (flies_) {
        if (const auto struck = missile_.update_ttxi_bullet(walls, colliders_, dt, skill_.mSpdMul)) {
            news.hits = send_hit_star(*struck);
        }
        flies_ = run_left_ > 0;
        news.shot_over = !flies_;
        return news;
    }
    aim_.update_gun_direction(dt);
    missile_.m_MvDir = aim_.direction();
    if (fire_left_ > 0 && plays_left_ > 0) {
        fire_left_ = std::max(0.0, fire_left_ - dt);
        news.must_fire = fire_left_ == 0;
    }
    return news;
}

std::vector<HitReport> BounceRules::send_hit_star(int32_t id) {
    const auto found = elements_.find(id);
    if (found == elements_.end() || found->second.record.is_ttxi_obj_die()) return {};
    Element& element = found->second;
    element.record.release_hit_count();
    std::vector<HitReport> hits{count(element, element.record.get_hit_score())};
    if (hits[0].m_bDie && element.record.isBigObj()) cards_.push_back(element.card);
    if (chain_) follow_chain(hits);
    return hits;
}

HitReport BounceRules::count(Element& element, double points) {
    const JxTTXiObj& record = element.record;
    const HitReport hit{record.mObjID, std::max(0, record.mHitN), points * get_jb_multi(), record.is_ttxi_obj_die()};
    if (hit.m_bDie) colliders_.erase(record.mObjID);
    score_ += hit.m_fScore;
    return hit;
}

void BounceRules::follow_chain(std::vector<HitReport>& hits) {
    const auto stands = [](const Element& element, TTXiType type) {
        return element.record.mType == type && !element.record.is_ttxi_obj_die();
    };
    if (std::ranges::any_of(elements_, [&](const auto& one) { return stands(one.second, chain_->when_gone); })) return;
    for (auto& [id, element] : elements_) {
        if (!stands(element, chain_->bursts)) continue;
        element.record.mHitN = 0;
        element.record.mHitM = std::max(1, element.record.mHitM);
        hits.push_back(count(element, element.record.mbomG));
    }
}
