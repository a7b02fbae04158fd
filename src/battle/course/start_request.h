#pragma once

#include <memory>

#include "battle/course/battle_arg.h"
#include "common/kit/request_button.h"

class QvBatTeam;

/// Asks the server whether a battle may begin. Its buttons, the way back among them, are off meanwhile: a battle that
/// was asked for twice, or walked away from, would stay open on the server. A refusal and a silence get their word; who
/// has been told that it failed is asked first when the server agrees after all.
class BattleStartRequest {
public:
    using Accepted = std::function<void(const BatMsgSCStart&)>;
    using Refused = std::function<bool(BattleCode)>;  // true: it sees to it, and the player needs no word

    /// With a `cover`, nothing else can be touched meanwhile either.
    explicit BattleStartRequest(const std::vector<Button*>& buttons, std::optional<TouchLock> cover = {})
        : buttons_(buttons, cover) {}

    /// Nothing while it waits. Where the answer is lost, another start may cost more than this one: once that is known,
    /// `lost` leads back to where the player sees it.
    void send(const QvBatArg& battle, int32_t team_id, Accepted accepted, Refused refused = {},
              std::function<void()> lost = {});
    void overrule_refusals() { overrules_ = true; }  // for developers: they get their word, and the battle too
    bool waits() const { return buttons_.waits(); }

private:
    bool await_certainty();
    void answered(BatMsgSCStart reply, int32_t kind, Accepted accepted, Refused refused);

    RequestButton buttons_;
    Subscription answer_, silence_, break_, certain_;
    std::shared_ptr<void> life_ = std::make_shared<bool>();
    bool overrules_ = false;
};

/// False, with a word, where nobody would stand on the wall.
bool has_defenders(const QvBatTeam& team);

/// The player is told that the start has failed, unless this ends before the server has kept silent for too long.
Subscription mind_start_silence();

/// Calls back once, unless the subscription has ended before.
Subscription battle_deadline(double seconds, std::function<void()> late);
