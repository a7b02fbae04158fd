#pragma once

#include "mini_games/bounce/collision.h"
#include "mini_games/rules/deck.h"
#include "tables/mini_games/bounce.h"

/// The pointer of the launcher, which swings from side to side and rests a moment at either end.
class Aim {
public:
    void update_gun_direction(double dt);
    float angle() const { return angle_; }  // 0 is up, more is to the right
    Vec2 direction() const;

private:
    static constexpr float DIR_ROT_SPEED = -3;  // degrees a tick
    float angle_ = 0, turn_ = DIR_ROT_SPEED;
    double hold_ = 0;
};

struct TXiBullet {
    static constexpr float m_Radius = 60;
    Vec2 position, m_MvDir{0, 1};
    float m_Speed = 100;
    std::optional<int32_t> mPreHit;

    /// One step. Tells which element it struck; one that it struck in the step before, it passes through.
    std::optional<int32_t> update_ttxi_bullet(const JxHitUtl& walls, const Colliders& colliders, double dt,
                                              double speed_bonus);
};

struct HitReport {
    int32_t m_StarID = 0, m_LeftHit = 0;
    double m_fScore = 0;
    bool m_bDie = false;
};

/// One missile bounces between walls and elements until the run time is up. That runs while the player aims, too.
class BounceRules {
public:
    static constexpr double kFireCountdown = 8;

    struct Element {
        JxTTXiObj record;
        int32_t card = 0;  // that a big one carries
    };
    /// When no element of one type is left, all of another burst.
    struct Chain {
        TTXiType when_gone, bursts;
    };
    /// What a tick brought.
    struct News {
        std::vector<HitReport> hits;  // the missile's own first
        bool must_fire = false, shot_over = false;
    };

    BounceRules(Deck deck, const JxTTXiLvl& level, const JxSkillInf& skill, Vec2 start,
                std::optional<Chain> chain = {});

    /// Lays out new elements. False, and the old ones stay, where the layout is empty.
    bool init_ttxi_space() { return lay_out(level_.random_ttx_space()); }
    bool lay_out(const TTXiSpace& space);
    bool fire();  // false: no play is left
    News tick(double dt, const JxHitUtl& walls);
    std::vector<HitReport> send_hit_star(int32_t id);
    void reset_ttxi_scene();  // after a shot

    const Aim& aim() const { return aim_; }
    const TXiBullet& missile() const { return missile_; }
    const std::map<int32_t, Element>& elements() const { return elements_; }
    bool flies() const { return flies_; }
    bool is_over() const { return plays_left_ < 1 && !flies_; }
    int plays_left() const { return plays_left_; }
    double run_time() const { return level_.mRunTime; }
    double run_time_left() const { return run_left_; }
    double fire_countdown() const { return fire_left_; }
    double score() const { return score_; }
    Play play() const { return {GT_TTXI, static_cast<int32_t>(std::floor(score_)), cards_}; }

private:
    double get_jb_multi() const { return 1 + skill_.mJbiMul; }
    HitReport count(Element& element, double points);
    void follow_chain(std::vector<HitReport>& hits);

    Deck deck_;
    JxTTXiLvl level_;
    JxSkillInf skill_;
    Vec2 start_;
    std::optional<Chain> chain_;
    Aim aim_;
    TXiBullet missile_;
    std::map<int32_t, Element> elements_;
    Colliders colliders_;
    std::vector<int32_t> cards_;
    double run_left_ = 0, fire_left_ = 0, score_ = 0;
    int plays_left_ = 1;
    bool flies_ = false;
};
