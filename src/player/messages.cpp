#include "player/messages.h"

#include "base/log.h"

bool reply_failed(std::string_view reply, int32_t result) {
    if (result != 0) log_line(reply, {{"Ret", result}});
    return result != 0;
}

void hear_store_messages(QvMsgNode& world) {
    hear_bag_messages(world);
    hear_unit_messages(world);
    hear_castle_messages(world);
    hear_reward_messages(world);
    hear_setting_messages(world);
    hear_profile_messages(world);
    hear_guild_messages(world);
    hear_handbook_messages(world);
    hear_bond_messages(world);
}
