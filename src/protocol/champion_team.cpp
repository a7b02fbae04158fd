#include "protocol/champion_team.h"

int32_t champion_round(int32_t match) {
    int32_t round = 1;
    for (int32_t matches = 32, last = 32; match > last && matches > 1; ++round) last += matches /= 2;
    return round;
}

void add_champion_team_messages(MessageCatalogue& all) { all.add<JexMsg_C2S_1139, JexMsg_S2C_1140>(); }
