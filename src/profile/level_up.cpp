// A new level is celebrated with what it gives. While a battle or its result has the screen, that waits.

#include <algorithm>

#include "app/sounds.h"
#include "app/view.h"
#include "battle/course/result.h"
#include "common/cells/item_cell.h"
#include "common/cells/thing_cell.h"
#include "common/hub/game_world.h"
#include "common/kit/view_slot.h"
#include "common/popups/reward_window.h"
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

/// What new levels have given and no celebration has shown yet: the gifts may come before the level, and while an
/// earlier one is celebrated.
struct LevelGifts {
    std::vector<Reward> waiting;
};

class UserLevelUp : public BaseTip {
public:
    UserLevelUp();

    void take_gifts();

    void setDalayState(bool deferred);
    void onClose() override;

private:
    void play();

    LevelUpLayout ui_;
    bool deferred_ = false;
    bool playing_ = false;  // from the rewards' coming to the end of the entrance
};

UserLevelUp::UserLevelUp() : BaseTip(Lock::No, false), ui_(load<LevelUpLayout>()) {
    set_name("lvAni");
    ui_.glory->pause();
    ui_.glory->on_cue([this](const std::string& cue) {
        if (cue != "next") return;
        ui_.level->set_text("LV:" + std::to_string(get_battle_bag().mPlyLvl));
        ui_.level->set_visible(true);
        ui_.gifts->set_visible(ui_.rewards->count() > 0);
    });
    ui_.glory->on_complete([this](const std::string& animation) {
        if (animation != "start") return;
        playing_ = false;
        ui_.glory->setAnimation(0, "loop", true);
        take_gifts();
    });
    listen(LEVEL_ANIPLAY, [this] {
        if (!deferred_) return;
        setDalayState(false);
        play();
    });
    listen(EVN_CLOSE_USERLVUP, [this] { onClose(); });
}

void UserLevelUp::setDalayState(bool deferred) {
    deferred_ = deferred;
    set_visible(!deferred);
    if (running()) set_z(get_dororu_scene()->next_zval());  // above what has opened while it waited
}

void UserLevelUp::take_gifts() {
    constexpr float kGap = 50, kWidest = 400;
    if (playing_ || session().get<LevelGifts>().waiting.empty()) return;
    const std::vector<Reward> rewards = std::exchange(session().get<LevelGifts>().waiting, {});
    playing_ = true;
    ui_.rewards->clear();
    for (const Reward& reward : rewards) ui_.rewards->push(create_thing_cell(reward.what));
    const float wide = static_cast<float>(rewards.size()) * (get_item_node_size().w + kGap) - kGap;
    ui_.rewards->set_size({std::min(wide, kWidest), ui_.rewards->size().h});
    ui_.gifts->set_visible(false);
    ui_.level->set_visible(false);
    if (!deferred_) play();
}

void UserLevelUp::play() {
    ui_.glory->resume();
    ui_.glory->setAnimation(0, "start", false);
    play_sfx_sound("gamesfx/levelup.mp3");
}

void UserLevelUp::onClose() { remove(); }

ViewSlot<UserLevelUp>& level_up_slot() { return session().get<ViewSlot<UserLevelUp>>(); }

void playLevelUpAni() {
    UserLevelUp* view = level_up_slot().get();
    if (!view) view = level_up_slot().open(Layer::Tip, make_node<UserLevelUp>());
    if (!view) return;
    view->setDalayState(!is_reward_window_show() || is_battle_result_open());
    view->take_gifts();
}

void take_level_gifts(const std::vector<Reward>& rewards) {
    std::ranges::copy(rewards, std::back_inserter(session().get<LevelGifts>().waiting));
    if (UserLevelUp* view = level_up_slot().get()) view->take_gifts();
}

}  // namespace

void add_level_up() {
    PLAY_LEVEL_UP.answer(playLevelUpAni);
    on_game_world([](BaseNode& levels) { levels.listen(LEVEL_UPDATE, take_level_gifts); });
}
