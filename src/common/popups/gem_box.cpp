#include "common/popups/gem_box.h"

#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "player/battle_bag.h"

namespace {

bool gems_suffice(int64_t held, int64_t price) {
    if (held < price) show_tips_pop(1197, "钻石不足！");
    return held >= price;
}

}  // namespace

bool has_gems_or_tell(int64_t price) { return gems_suffice(get_battle_bag().get_my_gems(), price); }

void ask_to_spend_gems(std::string question, int64_t price, std::function<void()> spend) {
    const int64_t held = get_battle_bag().get_my_gems();
    const auto agree = [held, price, spend = std::move(spend)] {
        if (gems_suffice(held, price)) spend();
    };
    openFuncBox({.text = std::move(question), .buttons = {{.on_click = agree}, {}}}, BoxOwned{{ITM_MY_GEMS, held}});
}
