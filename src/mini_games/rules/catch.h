#pragma once

#include "engine/geometry.h"
#include "mini_games/rules/deck.h"

enum class DROP_COLOR { GREEN = 1, BLUE, PERPLE, ORANGE, RED, BOMB };

/// Cards and bombs fall, and a tub catches those that come down over its middle. A card is worth what its colour says.
class CatchRules {
public:
    struct Falling {
        int number = 0;  // counts up in a game
        int32_t card = 0;
        DROP_COLOR colour = DROP_COLOR::BOMB;
        Vec2 at;
        bool isBomb() const { return colour == DROP_COLOR::BOMB; }
    };
    struct Caught {
        Falling what;
        int32_t points = 0;
    };
    /// What a tick brought.
    struct News {
        std::vector<Falling> released, missed;
        std::vector<Caught> caught;
    };

    /// `tub`: its middle. `reach`: how far above that a card's middle is when they touch. `top`: where cards can't be
    /// seen yet.
    CatchRules(Deck deck, Vec2 tub, float reach, float top = 0);

    void move_tub(float x) { tub_.x = x; }
    News tick(double dt);

    double ready_left() const { return ready_; }
    double clock() const { return clock_; }
    double all_time() const { return all_time_; }
    bool is_over() const { return ready_ <= 0 && clock_ <= 0; }
    const std::vector<Falling>& falling() const { return falling_; }
    const Play& play() const { return play_; }

private:
    Falling release();
    bool checkIsGet(const Falling& card) const;
    Caught take(const Falling& card);

    Deck deck_;
    Vec2 tub_;
    float reach_, release_height_;
    double ready_ = 3, all_time_, clock_, since_release_ = 0;
    int released_ = 0;
    std::vector<Falling> falling_;
    Play play_{GT_DROP};
};
