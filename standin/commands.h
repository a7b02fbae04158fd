#pragma once

#include <cstdint>
#include <functional>
#include <vector>

class StandIn;

/// The numbers that came with a command of the GM panel; one that is missing is 0.
struct CommandArguments {
    std::vector<int32_t> all;
    int32_t operator[](size_t place) const { return place < all.size() ? all[place] : 0; }
};

/// What developers ask for while they try things out: `on_command(servers, GM_TERRTAX, …)`. Several may obey one.
void on_command(StandIn& servers, int32_t command, std::function<void(const CommandArguments&)> obey);
