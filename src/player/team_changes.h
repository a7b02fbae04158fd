#pragma once

#include <array>
#include <vector>

#include "base/subscription.h"
#include "protocol/formation.h"

/// What the player has changed in his formations, until the server has answered. A change tells how a group is to be,
/// not what to do with it, so one that went down with its line can go out again.
class TeamChanges {
public:
    TeamChanges();

    void send(const JxCSTeamMdy& change);
    /// A list that comes now was written before the server knew everything.
    bool under_way() const { return answers_due_ > 0; }

private:
    void answered(int request);
    void line_lost();
    void line_is_back();

    std::vector<JxCSTeamMdy> told_;  // since the last moment at which all was answered
    int answers_due_ = 0;
    std::array<Subscription, 3> events_;
};

TeamChanges& team_changes();  // the session's
