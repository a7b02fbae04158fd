#include "common/popups/windows.h"

#include <utility>

#include "app/bubble.h"
#include "app/debug.h"
#include "app/in_battle.h"
#include "app/layers.h"
#include "base/text.h"
#include "common/cells/item_ways.h"
#include "common/cells/power_num.h"
#include "common/guide/guide.h"
#include "common/hub/named_ends.h"
#include "common/hub/new_day.h"
#include "common/hub/questions.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "common/popups/in_turn.h"
#include "common/popups/message_box.h"
#include "common/popups/reward_window.h"
#include "device/browser.h"
#include "device/clipboard.h"
#include "net/packet_mgr.h"
#include "player/hand_downs.h"
#include "protocol/red_dot.h"
#include "tables/error_text.h"

namespace {

/// What the player has got while he fights, or reads how that ended.
struct LateGains {
    struct Gain {
        std::vector<Reward> rewards;
        std::function<void()> closed;
    };
    std::vector<Gain> waiting;
};

bool are_gains_near() {
    return !session().get<LateGains>().waiting.empty() && !is_battle_run() && !RESULT_IS_READ.ask();
}

void show_late_gains() {
    for (auto& [rewards, closed] : std::exchange(session().get<LateGains>().waiting, {}))
        open_reward_window(std::move(rewards), std::move(closed));
}

class GamePopups : public Popups {
public:
    void openTipBox(MessageBox box) override { open_text_box(std::move(box)); }
    void closeTipBox() override { close_text_box(); }
    void show_tips_pop(std::string_view text) override { show_pop_tips(text); }
    void show_reward_window(std::vector<Reward> rewards, std::function<void()> closed) override {
        if (!is_battle_run() && !RESULT_IS_READ.ask()) return open_reward_window(std::move(rewards), std::move(closed));
        session().get<LateGains>().waiting.push_back({std::move(rewards), std::move(closed)});
        open_in_turn(Unasked::Gift, "gains", show_late_gains);
    }
    void RunWaitLock(double seconds, std::string_view text, std::function<void()> late) override {
        ::RunWaitLock({.seconds = seconds, .text = std::string(text), .late = std::move(late)});
    }
    void EndWaitLock() override { ::EndWaitLock(); }
};

void show_Error_Mes(const AnyMessage& reply) {
    const MessageType& type = *reply.type;
    if (is_unbidden(request_of(type.id))) return;
    const int64_t seconds = type.detail ? to_integer(type.detail(reply.body.get())).value_or(0) : 0;
    if (const auto text = error_text(type.id, type.result(reply.body.get()), seconds, is_debug())) show_pop_tips(*text);
}

/// A second press on what takes its time. A double tap needs no word.
void say_it_waits(double seconds) {
    constexpr double kQuick = 1;
    if (seconds > kQuick) show_pop_tips("请稍候");
}

/// He can still open it by himself, here or elsewhere.
void name_page(const std::string& url) {
    const auto copy = [url] {
        LCSetClicpBoardTxt(url);
        show_pop_tips("地址已复制");
    };
    popups().openTipBox(
        {.text = "这台设备打不开浏览器，网页在这里：\n" + url, .buttons = {{.name = "复制地址", .on_click = copy}}});
}

struct UnopenedPages {
    Subscription heard = events().on(EVN_NO_BROWSER, name_page);
};

}  // namespace

void add_common_windows() {
    set_popups(std::make_shared<GamePopups>());
    add_new_day();
    add_questions();
    add_named_ends();
    add_turns();
    GAINS_ARE_NEAR.answer(are_gains_near);
    keep_known(JexRedDataReq{}, {.at_start = 0.30});
    session().get<UnopenedPages>();
    SHOW_POWER_RISE.answer(showBatAni);
    TELL_ITEM_WAYS.answer([](RichText& words, int32_t item) { add_item_ways(words, item, clear_tip_layer); });
    get_packet_mgr().needs.show_Error_Mes = show_Error_Mes;
    get_packet_mgr().needs.say_it_waits = say_it_waits;
}
