#include "player/popups.h"

#include "base/log.h"
#include "base/owner.h"

namespace {

class SilentPopups : public Popups {
public:
    void openTipBox(MessageBox box) override { log_line("Box", {{"text", box.text}}); }
    void closeTipBox() override {}
    void show_tips_pop(std::string_view text) override { log_line("Toast", {{"text", text}}); }
    void show_reward_window(std::vector<Reward> rewards, std::function<void()> closed) override {
        log_line("Rewards", {{"count", rewards.size()}});
        if (closed) closed();
    }
    void RunWaitLock(double, std::string_view, std::function<void()>) override {}
    void EndWaitLock() override {}
};

struct PopupsSlot {
    std::shared_ptr<Popups> held = std::make_shared<SilentPopups>();
};

}  // namespace

Popups& popups() { return *session().get<PopupsSlot>().held; }
void set_popups(std::shared_ptr<Popups> popups) { session().get<PopupsSlot>().held = std::move(popups); }
