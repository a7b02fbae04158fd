#pragma once

#include "app/view.h"
#include "battle/course/battle_arg.h"
#include "battle/course/battle_host.h"
#include "ranking/rank_parts.h"

/// A screen from which battles start. It hides while one runs.
class CopyView : public QVBaseUI, public BattleHost {
protected:
    /// A challenge brings its own waves; any other battle has them in `folder`.
    void fight(QvBatArg battle, std::string_view folder = {});
    virtual void back_from_battle(bool /*won*/) {}

private:
    Subscription fighting_;
};

extern const ScoreStyle dealt_score;  // damage, written like combat power: 300万

/// The best three of a ranking in their panel, which leads to all of it.
class BestThree {
public:
    BestThree(TopThree& panel, int32_t type, const ScoreStyle& style, std::function<void()> more = {});
    void ask() const { collector_.ask(3); }

private:
    RankingCollector collector_;
};

/// Asks before a try is bought, unless the player has ticked that question away.
void ask_to_buy_try(std::string_view key, std::string question, std::function<void()> buy);
