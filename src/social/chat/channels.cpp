#include "social/chat/channels.h"

#include <algorithm>

#include "base/format.h"
#include "player/battle_bag.h"
#include "player/hero_share.h"
#include "tables/module_rules.h"
#include "tables/social/ids.h"
#include "tables/system.h"

namespace {

constexpr ChatConfig kChannels[] = {
    {CHAT_SYSTEM, "系统", "xitong", 0, C_CHAT_SY_ID},  {CHAT_KUAFU, "跨服", "kuafu", 5, C_CHAT_KF_ID},
    {CHAT_GUILD, "公会", "gonghui", 0, C_CHAT_GH_ID},  {CHAT_WORLD, "世界", "shijie", 5, C_CHAT_SJ_ID},
    {CHAT_PRIVATE, "私聊", "siliao", 0, C_CHAT_SL_ID},
};

}  // namespace

std::span<const ChatConfig> getChatShowTbl() { return kChannels; }

const ChatConfig* getChatShowData(ChatChannel channel) {
    const auto found = std::ranges::find(kChannels, channel, &ChatConfig::chatType);
    return found == std::end(kChannels) ? nullptr : found;
}

bool checkChatIsOpen(ChatChannel channel) {
    const ChatConfig* config = getChatShowData(channel);
    return config && is_chat_open(config->systemID);
}

std::string chat_gate_text(ChatChannel channel) {
    const ChatConfig* config = getChatShowData(channel);
    const SystemCsv* system = config ? get_system_cfg(config->systemID) : nullptr;
    if (system && !get_modoule_openSt(config->systemID))
        return format_text("通关主线%s关后可以发言", {system->mOpenPara});
    return format_text("累充%d元后可以发言", {kWorldChatYuan});
}

bool pass_chat_gate(ChatChannel channel) {
    if (checkChatIsOpen(channel)) return true;
    if (const ChatConfig* config = getChatShowData(channel)) showChatOpenTip(config->systemID);
    return false;
}

int64_t Talk::getTalkID() const { return channel == CHAT_GUILD ? get_battle_bag().mUnionId : partner; }

std::string getChatEmojiStr(int32_t emoji) { return "</emoji_" + std::to_string(emoji) + ">"; }
