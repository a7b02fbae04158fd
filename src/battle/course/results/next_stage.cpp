#include "battle/course/results/next_stage.h"

#include <cmath>

#include "app/sounds.h"
#include "app/view.h"
#include "base/game_text.h"
#include "engine/button.h"
#include "player/events.h"

namespace {

struct NextBatLayout {
    static constexpr auto kLayout = "battle/BatNext";
    Label* count;
    Button* leave;
    void bind(Binder& b) { b("count", count)("leave", leave); }
};

class QvNextBAT : public QVBaseUI {
public:
    explicit QvNextBAT(std::function<void(bool)> host) : ui_(load<NextBatLayout>()), mfrmUI(std::move(host)) {
        set_name("QvNextBAT");
        add_mask_touch(false).on_touch([this](const Touch& touch) {
            if (touch.phase == TouchPhase::Ended && !mbTchMv) {
                play_sfx_space_close();
                close_next_bat(true);
            }
            mbTchMv = touch.phase == TouchPhase::Moved;
        });
        ui_.leave->on_click([this] { close_next_bat(false); });
        listen(EVN_CLOSE_AUTO, [this] { close_next_bat(false); });
        show_time();
    }

    void tick(double dt) override {
        if ((left_ -= dt) > 0) {
            show_time();
        } else {
            close_next_bat(true);
        }
    }

private:
    void show_time() {
        const auto seconds = static_cast<int>(std::ceil(left_));
        ui_.count->set_text(seconds > 1 ? format_game_text(2172, "%d秒后进入下一关", {seconds})
                                        : get_game_text(2173, "即将开始"));
    }
    void close_next_bat(bool go) {
        remove();
        if (const auto host = std::exchange(mfrmUI, nullptr)) host(go);
    }

    NextBatLayout ui_;
    std::function<void(bool)> mfrmUI;
    double left_ = 5;
    bool mbTchMv = false;
};

}  // namespace

Owned<Node> create_next_bat(std::function<void(bool go)> auto_continue_battle) {
    return make_node<QvNextBAT>(std::move(auto_continue_battle));
}
