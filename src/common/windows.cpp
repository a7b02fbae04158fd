#include "common/windows.h"

#include "common/locks.h"
#include "common/message_box.h"
#include "common/power_num.h"
#include "common/reward_window.h"
#include "common/toast.h"
#include "player/needs.h"

namespace {

class GamePopups : public Popups {
public:
    void openTipBox(MessageBox box) override { open_text_box(std::move(box)); }
    void closeTipBox() override { close_text_box(); }
    void show_tips_pop(std::string_view text) override { show_pop_tips(text); }
    void show_reward_window(std::vector<Reward> rewards, std::function<void()> closed) override {
        open_reward_window(std::move(rewards), std::move(closed));
    }
    void RunWaitLock(double seconds, std::string_view text, std::function<void()> late) override {
        ::RunWaitLock({.seconds = seconds, .text = std::string(text), .late = std::move(late)});
    }
    void EndWaitLock() override { ::EndWaitLock(); }
};

}  // namespace

void add_common_windows() {
    set_popups(std::make_shared<GamePopups>());
    player_needs().showBatAni = showBatAni;
}
