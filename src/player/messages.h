#pragma once

#include <cstdint>
#include <string_view>

class QvMsgNode;

/// What the server says of the player's own data goes into the store, for as long as this node lives. The world has one
/// such node, made before it asks for anything; features listen beside it for what they show.
void hear_store_messages(QvMsgNode& world);

/// Most replies change nothing when they failed. The player has been told already, the log is told here.
bool reply_failed(std::string_view reply, int32_t result);

// Its parts, by theme
void hear_bag_messages(QvMsgNode& world);     // items, artifacts, relics, gems
void hear_unit_messages(QvMsgNode& world);    // heroes, those who train, buildings, formations
void hear_castle_messages(QvMsgNode& world);  // castle, runes, temple, statues
void hear_reward_messages(QvMsgNode& world);  // whatever was gained
void hear_setting_messages(QvMsgNode& world);
void hear_profile_messages(QvMsgNode& world);   // who the player is, and how far
void hear_guild_messages(QvMsgNode& world);     // the chests that its members share
void hear_handbook_messages(QvMsgNode& world);  // heroes that the player has met
void hear_bond_messages(QvMsgNode& world);      // between heroes
