#pragma once

#include <compare>
#include <span>

#include "protocol/chat.h"

inline constexpr int32_t CHAT_MINI_SHOW_NUM = 3;  // lines of the strip
inline constexpr int32_t CHAT_SHOW_MAX_NUM = 10;  // lines of one page
inline constexpr int32_t kEmojiCount = 16;

/// One of the chat's five channels.
struct ChatConfig {
    ChatChannel chatType;
    const char* name;
    const char* picture;  // of its tab
    int32_t delayTime;    // seconds between two lines of the player
    int32_t systemID;

    std::string bRes1() const { return "toolbar/LT_" + std::string(picture) + "01.png"; }
    std::string bRes2() const { return "toolbar/LT_" + std::string(picture) + "02.png"; }  // chosen
};

std::span<const ChatConfig> getChatShowTbl();            // in the order of the tabs
const ChatConfig* getChatShowData(ChatChannel channel);  // none for one that this client doesn't know

/// A channel opens with a main stage and with so much paid.
bool checkChatIsOpen(ChatChannel channel);
std::string chat_gate_text(ChatChannel channel);  // what a closed one takes, in a few words
/// The same, and the player is told what is missing.
bool pass_chat_gate(ChatChannel channel);

/// Where lines are said: a channel, and in the private one a partner.
struct Talk {
    ChatChannel channel = CHAT_WORLD;
    int64_t partner = 0;

    int64_t getTalkID() const;  // as messages name it: the partner, the player's guild, or 0
    auto operator<=>(const Talk&) const = default;
};

std::string getChatEmojiStr(int32_t emoji);  // "</emoji_4>"
