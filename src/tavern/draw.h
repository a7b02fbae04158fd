#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/hand_down.h"
#include "player/things.h"
#include "protocol/tavern.h"

class Node;
class RequestButton;

// A draw, from the touch to what it has brought.

struct PubDraw {
    int32_t pubId = 0, num = 1;
    bool for_energy = false;
};

/// What would answer a touch instead of the draw; none where it leads on, also to the shop for diamonds. Buttons are
/// grey by it.
std::optional<std::string> why_no_draw(const PubDraw& draw, bool can_pay);

/// Sends it by these buttons, or tells the player why not. Whether he can pay is what his button had shown.
void onPubRecurit(const PubDraw& draw, bool can_pay, RequestButton& buttons);

/// What a call or a wish has brought, until its show has come to the point. A show that is hidden or removed before
/// that costs nothing: the rewards are shown at once.
class DrawnRewards {
public:
    explicit DrawnRewards(std::vector<Reward> rewards) : rewards_(std::move(rewards)) {}

    /// This node plays the show. Gives what it calls at its cue.
    std::function<void()> hold_for(Node& show);
    void show_unless_held();

private:
    std::vector<Reward> rewards_;
};
/// Each is answered by the page that offers such a draw, for as long as that lives.
inline constexpr HandDown<void(DrawnRewards&)> PLAY_CALL, PLAY_ENERGY_CALL, PLAY_WISH;

void take_draw_result(const JexMsgRecruitBack& reply);
/// Where the answer to a draw is lost, its heroes are shown once the bag has been told anew.
void show_who_came_unseen();
