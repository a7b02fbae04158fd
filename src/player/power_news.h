#pragma once

/// One POWER_UPDATE for everything that changes while this lives: whoever hears of it may change the player's units,
/// so it comes when the loop over them is through.
class PowerNews {
public:
    PowerNews();
    ~PowerNews();
    PowerNews(const PowerNews&) = delete;
    PowerNews& operator=(const PowerNews&) = delete;

    static void tell();  // some power is another one: the server hears of the teams that it changes
};

/// After something that strengthens everybody, such as runes and constellations. The castle is no unit, so this tells
/// in any case.
void renew_all_powers();
