#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

class StandIn;

/// One screen and the world around it.
struct Stall {
    StandIn& servers;
    /// Its screen; it may end the visit. It is opened several times, so it mustn't make the server forget a purchase.
    std::function<void()> open;
    std::function<void()> leave;            // back to the hall
    std::function<void(bool deaf)> deafen;  // answers get lost on their way
    uint64_t dice = 0;                      // another number for each screen
};

/// Tries something in a process of its own, which ends with its words, or with these where it crashes.
inline constexpr std::string_view kEndsClient = "ends the client;";
std::string elsewhere(const std::function<std::string()>& act);

/// Until the last moments in leaps, as on a busy device. Leaps of more than eight seconds would cost the line.
void rest(double seconds, double leap = 0.25);
/// As far as they lie on top.
void put_rewards_away();
