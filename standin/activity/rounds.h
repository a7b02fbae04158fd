#pragma once

#include <cstdint>
#include <optional>

#include "standin/refusals.h"

class StandIn;

// Events come round by the table of systems (content/game/calendar.csv), or by the week.

/// When this one began last, or begins in this week; by the servers' clock.
int64_t start_of_round(int32_t system);
bool event_runs(int32_t system);
inline Refusal check_event_time(int32_t system) { return event_runs(system) ? GRANTED : EVENT_IS_OVER; }

/// For tests and the tour: days pass until it runs, and has more than a day left.
void pass_to_event(StandIn& servers, int32_t system);

/// What starts anew with every round of an event.
///
///     Hunt& hunt = account.of<ByRound<Hunt>>().in(start_of_round(ACT_YJXB_ID), [](Hunt& fresh) { … });
template <class State>
class ByRound {
public:
    template <class Begin>
    State& in(int64_t round, Begin begin) {
        if (round_ != round) {
            round_ = round;
            state_ = {};
            begin(state_);
        }
        return state_;
    }
    State& in(int64_t round) {
        return in(round, [](State&) {});
    }
    /// As it was left, though its round may be over: for what that pays at its end.
    const State& last() const { return state_; }

private:
    std::optional<int64_t> round_;
    State state_;
};
