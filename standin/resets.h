#pragma once

#include <cstdint>
#include <functional>

#include "base/clock.h"
#include "base/times.h"

class StandIn;
struct Account;

// The servers' time, and when things start anew: every day with the game's (base/game_day.h), every week on Monday's.

/// The device's clock and what `pass_time` has added to it. Heartbeats tell it to the client.
int64_t now_seconds();
/// Seconds until then; a whole day or week at the moment itself.
int32_t daily_reset_in();
int32_t weekly_reset_in();
int32_t seconds_until_hour(int32_t hour);
int32_t days_since(int64_t time);               // that have begun since then, each at that hour
int32_t day_of_server(const Account& account);  // 1 until the first of them after it opened

/// Whenever the servers look at the clock while the account is open: for what arrives from another thread.
void on_poll(StandIn& servers, std::function<void()> call);
/// Once a second while the account is open, and once after a leap: go by `now_seconds`, don't count the calls.
void on_tick(StandIn& servers, std::function<void()> call);
/// Once for every day that begins; on Mondays the week's calls come first.
void on_new_day(StandIn& servers, std::function<void()> call);
void on_new_week(StandIn& servers, std::function<void()> call);

/// The servers' time leaps ahead, with every reset on the way, and the client hears what time it is now. The device's
/// clock stays, so no line times out and no animation is skipped.
void pass_time(StandIn& servers, int64_t seconds);
/// To just after the beginning of the next day, so many times.
void pass_days(StandIn& servers, int32_t days = 1);
/// Meanwhile nobody's leaps do anything.
void hold_calendar(StandIn& servers, bool held);

// For the servers themselves.
void start_calendar();
void keep_time(StandIn& servers);  // makes the calls that are due
