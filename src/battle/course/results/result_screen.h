#pragma once

#include "battle/course/result.h"

/// Whether a won stage of the campaign leads to the next one by itself.
enum NextOption { NXT_OPT_GOON = 0, NXT_OPT_OPEN = 1, NXT_OPT_AUTO = 2 };  // no box, unticked, ticked

/// The screen of one result; result.h decides when it comes.
class ResultScreen : public QVBaseUI {
public:
    struct Closing {
        bool go = false;             // on to the next stage
        std::optional<HeroDT> hero;  // the last one among the rewards
        std::function<void()> then;  // leads where the player wants to grow
    };
    virtual void show_prize_items(const std::vector<Reward>& rewards) = 0;
    virtual void show_scores(const ArenaResultScores& scores) = 0;
};

/// `closed` is called however it goes: a reward's tip may lead the player elsewhere.
Owned<ResultScreen> create_qvbat_over(const BattleResultSheet& sheet, BattleOutcome outcome,
                                      std::function<void(const ResultScreen::Closing&)> closed);
