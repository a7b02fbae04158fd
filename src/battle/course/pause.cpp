#include "battle/course/pause.h"

#include "app/layers.h"
#include "app/sounds.h"
#include "battle/course/course.h"
#include "common/guide/guide.h"
#include "common/kit/toast.h"
#include "engine/button.h"

namespace {

struct PauseLayout {
    static constexpr auto kLayout = "battle/BatPause";
    Button *leave, *replay, *go_on;
    Label* title;
    void bind(Binder& b) { b("Leave", leave)("Replay", replay)("Continue", go_on)("battle", title); }
};

class QvChoiceOpBAT : public QVBaseUI {
public:
    QvChoiceOpBAT(BattleCourse& battle, bool offers_replay) : mfromBAT(&battle) {
        const auto ui = load<PauseLayout>();
        set_name("QvChoiceOpBAT");
        add_mask_touch(false);
        hold(battle.hold_still());
        ui.title->set_text(battle.get_battle_arg().what_is_fought());
        ui.replay->set_visible(offers_replay);
        ui.leave->on_click([this] { OnClickLeaveBTN(); });
        ui.replay->on_click([this] { OnClickReplayBTN(); });
        ui.go_on->on_click([this] { onClose(); });
    }

    void tick(double) override {
        if (!mfromBAT || mfromBAT->phase() > BattlePhase::Running) remove();
    }

private:
    void OnClickLeaveBTN() {
        if (!may_leave_battle()) return;
        remove();
        if (mfromBAT) mfromBAT->leave_battle();
    }
    void OnClickReplayBTN() {
        play_sfx_sound("gamesfx/btn_tiaozhan.mp3");
        if (mfromBAT && mfromBAT->replay_battle()) remove();
    }

    Weak<BattleCourse> mfromBAT;
};

}  // namespace

void create_battle_option(BattleCourse& battle, bool offers_replay) {
    add_to_main_center(make_node<QvChoiceOpBAT>(battle, offers_replay));
}

bool may_leave_battle() {
    if (!get_guide_instance().check_is_focus_guide_step()) return true;
    show_tips_pop(1970, "强制引导中，不支持退出");
    return false;
}
