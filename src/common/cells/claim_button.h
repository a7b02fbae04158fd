#pragma once

#include <functional>
#include <string_view>

#include "common/kit/request_button.h"
#include "engine/button.h"
#include "protocol/records.h"

/// How far a reward is from the player.
enum class Claim { NotYet, Go, Ready, Taken };

/// `leads_on`: what isn't earned yet has a place where it can be.
Claim claim_of(RewardState state, bool leads_on = false);

/// The button beside a reward: "未达成", "前往", "领取", "已领取". What a touch does follows the state, whatever the
/// title says, and a claim waits for its reply. In layouts: {"kind": "claim_button", "name": "Button_get"}.
///
///     ui.get->claims_by(JexMsgVipGetRewMsg{level});
///     ui.get->show(taken ? Claim::Taken : Claim::Ready);
class ClaimButton : public Button {
public:
    ClaimButton();

    /// Without a title, the state's own.
    void show(Claim state, std::string_view title = {});
    Claim state() const { return state_; }

    /// `send` sends the request with this id.
    void on_claim(int request, std::function<void()> send);
    template <Message M>
    void claims_by(M request) {
        on_claim(M::kId, [request = std::move(request)] { JexSendMsgToS(request); });
    }
    void on_go(std::function<void()> go) { go_ = std::move(go); }
    /// While there is one, a claim only says it.
    void set_refusal(std::string why) { refusal_ = std::move(why); }

    void act();  // what a touch does, unless somebody listens in its place

private:
    Claim state_ = Claim::NotYet;
    int request_ = 0;
    std::string refusal_;
    std::function<void()> send_, go_;
    RequestButton asking_{{this}};
};
