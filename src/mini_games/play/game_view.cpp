#include "mini_games/play/game_view.h"

#include "app/buttons.h"
#include "app/effects.h"
#include "app/on_message.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "engine/action.h"
#include "engine/skeleton.h"
#include "net/packet_mgr.h"
#include "player/popups.h"
#include "tables/illu.h"

namespace {

constexpr double kCountSeconds = 3, kCheerSeconds = 1.2, kResultPatience = 5;
constexpr int kAboveTheGame = 1000;

}  // namespace

void GameView::take_the_screen() {
    add_touch_layout(false);
    add_btn_name_sfx_click(
        "Button_back", [this] { onClose(); }, this);
    listen(EVN_CLOSE_SMALL_GAME, [this] {
        if (finished_) remove();  // else it was the late result of an earlier play
    });
}

void GameView::onClose() {
    if (leaving_ == Leaving::AtOnce || finished_) return remove();  // a score that has been told still counts
    const auto leave = [game = Weak<>(this)] {
        if (game) game->remove();
    };
    popups().openTipBox({.text = get_game_text(31005001, "退出本场游戏，本场游戏成绩实效，不会获得任何奖励，。。。"),
                         .buttons = {{.on_click = leave}, {}}});
}

void GameView::show_signal(const std::string& animation, double seconds) {
    Node& signal = add(CreateSkeletonAnimation("atlres/uiskle/djs_wancheng", animation), kAboveTheGame);
    signal.set_position({size().w / 2, size().h / 2});
    signal.run(sequence({wait(seconds), remove_self()}));
}

void GameView::count_down_to(double start) {
    after(start - kCountSeconds, [this] { show_signal("daojishi", kCountSeconds); });
    after(start, [] { play_sfx_sound("gamesfx/ready.mp3"); });
}

void GameView::finish(const Play& play) {
    if (std::exchange(finished_, true)) return;
    JexSendMsgToS(JexMygameCulScore{play.type, play.score, play.cards});
    const auto say_it_is_late = [] { show_tips_pop("成绩未能确认，请检查网络"); };
    after(kResultPatience, say_it_is_late, "result");
    on_message(*this, [this](const JexIlluResultMsgAck&) { stop_timer("result"); });
}

void GameView::finish_after_cheer(const Play& play) {
    show_signal("wancheng", kCheerSeconds);
    after(kCheerSeconds, [this, play] { finish(play); });
}

void GameClock::show(double left, double all, double written) {
    ring->set_percent(all > 0 ? static_cast<float>(std::max(0.0, left) * 100 / all) : 0);
    seconds->set_text(std::to_string(std::max(0, static_cast<int>(written))));
}

Image& add_card_picture(Node& parent, int32_t card, Size size, Vec2 at) {
    const GameIlluCsv* row = get_illu_cfg(card);
    Image& picture = parent.add(row ? make_node<Image>(row->getFishRes()) : make_node<Image>());
    picture.set_name("card");
    picture.set_extra_tag(card);
    picture.set_size(size);
    picture.set_anchor({0.5, 0.5});
    picture.set_position(at);
    return picture;
}

void add_flash(Node& parent, Vec2 at, const std::string& path, const std::string& animation) {
    Skeleton& flash = parent.add(CreateSkeletonAnimation(path, animation), kAboveTheGame);
    flash.set_position(at);
    flash.remove_at_end();
}

void show_score(Label& label, const std::string& score) {
    label.set_text(score);
    label.set_scale(1);
    label.run(sequence({scale_to(0.1, 1.2f), wait(0.1), scale_to(0.1, 1.f)}), 1);
}

void let_rise(Node& points) {
    points.run(sequence({wait(0.3), move_by(0.2, {0, 80}), wait(0.2), fade_to(0.2, 0), remove_self()}));
}
