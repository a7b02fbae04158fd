#pragma once

#include "battle/course/result.h"

class List;

// What comes onto a result screen after the server's verdict.

inline constexpr size_t kPrizesInRow = 5;

/// Rows at the list's end, in place of earlier ones; what went to the mail stands below a line. Gives the last
/// hero among them.
std::optional<HeroDT> show_result_prizes(List& list, const std::vector<Reward>& rewards);

/// Both players of an arena with their scores, and under them the list for the rewards.
class ArenaResultPanel : public BaseNode {
public:
    explicit ArenaResultPanel(bool with_stage);
    ~ArenaResultPanel() override;

    void show(const ArenaResultScores& scores);
    List& rewards() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

/// How far a score is on its way to the next stage; full at the top.
float arena_stage_percent(const ArenaResultScores::Stage& stage, int32_t score);
