#include "common/popups/gem_box.h"

#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "player/battle_bag.h"

bool has_gems_or_tell(int64_t price) {
    const bool has_them = get_battle_bag().get_my_gems() >= price;
    if (!has_them) show_tips_pop(1197, "钻石不足！");
    return has_them;
}

/// What has arrived while he thought about it counts, too.
void ask_to_spend_gems(std::string question, int64_t price, std::function<void()> spend) {
    const auto agree = [price, spend = std::move(spend)] {
        if (has_gems_or_tell(price)) spend();
    };
    openFuncBox({.text = std::move(question), .buttons = {{.on_click = agree}, {}}}, BoxOwned{{ITM_MY_GEMS}});
}
