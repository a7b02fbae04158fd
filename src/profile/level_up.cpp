// A new level is celebrated with what it gives, as soon as nothing else wants the player.

#include <algorithm>
#include <utility>

#include "app/sounds.h"
#include "app/view.h"
#include "base/clock.h"
#include "common/cells/item_cell.h"
#include "common/cells/thing_cell.h"
#include "common/hub/game_world.h"
#include "common/kit/view_slot.h"
#include "common/popups/in_turn.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/skeleton.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/hand_downs.h"
#include "profile/profile.h"
#include "profile/windows.h"

namespace {

struct LevelUpLayout {
    static constexpr auto kLayout = "profile/UserLevelUp";
    Skeleton* glory;
    Label* level;
    Widget* gifts;
    List* rewards;
    void bind(Binder& b) { b("AnimND", glory)("txt_level", level)("gifts", gifts)("rewards", rewards); }
};

/// What new levels have given and no celebration has shown yet: the gifts may come before the level, and several
/// levels are celebrated as one.
struct LevelGifts {
    std::vector<Reward> waiting;
};

class UserLevelUp : public BaseTip {
public:
    UserLevelUp();

    void celebrate();
    void take_gifts();

    /// Nobody closes what he can't have read, such as by the second of two quick touches. But where its show never
    /// gets that far, it holds nobody up.
    void onClose() override {
        constexpr double kLongest = 3;
        if (ui_.level->visible() || game_clock().steady() - began_ > kLongest) BaseTip::onClose();
    }

private:
    LevelUpLayout ui_;
    double began_ = 0;
};

UserLevelUp::UserLevelUp() : BaseTip(Lock::No, false), ui_(load<LevelUpLayout>()) {
    set_name("lvAni");
    ui_.glory->on_cue([this](const std::string& cue) {
        if (cue != "next") return;
        ui_.level->set_text("LV:" + std::to_string(get_battle_bag().mPlyLvl));
        ui_.level->set_visible(true);
        ui_.gifts->set_visible(ui_.rewards->count() > 0);
    });
    celebrate();
}

void UserLevelUp::celebrate() {
    began_ = game_clock().steady();
    ui_.gifts->set_visible(false);
    ui_.level->set_visible(false);
    ui_.glory->setAnimation(0, "start", false);
    ui_.glory->addAnimation(0, "loop", true);
    play_sfx_sound("gamesfx/levelup.mp3");
    take_gifts();
}

void UserLevelUp::take_gifts() {
    constexpr float kGap = 50, kWidest = 400;
    for (const Reward& reward : std::exchange(session().get<LevelGifts>().waiting, {}))
        ui_.rewards->push(create_thing_cell(reward.what));
    const float wide = static_cast<float>(ui_.rewards->count()) * (get_item_node_size().w + kGap) - kGap;
    ui_.rewards->set_size({std::clamp(wide, 0.f, kWidest), ui_.rewards->size().h});
    ui_.gifts->set_visible(ui_.level->visible() && ui_.rewards->count() > 0);
}

ViewSlot<UserLevelUp>& level_up_slot() { return session().get<ViewSlot<UserLevelUp>>(); }

void playLevelUpAni() {
    if (UserLevelUp* view = level_up_slot().get()) return view->celebrate();
    open_in_turn(Unasked::Level, "level", [] { level_up_slot().open(Layer::Tip, make_node<UserLevelUp>); });
}

void take_level_gifts(const std::vector<Reward>& rewards) {
    std::vector<Reward>& waiting = session().get<LevelGifts>().waiting;
    waiting.insert(waiting.end(), rewards.begin(), rewards.end());
    if (UserLevelUp* view = level_up_slot().get()) view->take_gifts();
}

}  // namespace

void add_level_up() {
    PLAY_LEVEL_UP.answer(playLevelUpAni);
    on_game_world([](BaseNode& levels) { levels.listen(LEVEL_UPDATE, take_level_gifts); });
}
