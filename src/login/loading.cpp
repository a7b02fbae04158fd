#include "login/loading.h"

#include <chrono>
#include <exception>

#include "app/restart.h"
#include "base/game_text.h"
#include "base/log.h"
#include "device/installed.h"
#include "player/popups.h"
#include "tables/constant.h"
#include "tables/item.h"
#include "tables/unit.h"

namespace {

constexpr auto kShare = std::chrono::milliseconds(8);  // of a frame: the bar still moves, and nobody waits for frames

/// One broken table costs what it holds, never the rest.
void run_step(const LoadStep& step) {
    try {
        step.load();
    } catch (const std::exception& failure) {
        log_line("QvGmLoad", {{"Step", step.name}}, failure.what());
    }
}

/// Nobody can play without these.
bool game_is_complete() {
    return !table_of<JXUnitDT>().rows().empty() && !table_of<JXItemCsv>().rows().empty() &&
           !table_of<ConstCsv>().rows().empty();
}

}  // namespace

QvGmLoad::QvGmLoad(std::vector<LoadStep> steps, double percent, std::function<void()> end_load)
    : steps_(std::move(steps)), start_(percent), end_load_(std::move(end_load)) {}

void QvGmLoad::onEnter() {
    if (bar_) return;
    set_size(parent()->size());
    bar_ = &QvProgBar::add_to(*this);
    bar_->set_prog_percent(start_);
    bar_->set_tip1_text(get_game_text(96000008, "正在为您加载游戏资源，请耐心等待..."));
    bar_->set_tip2_text(get_game_text(96000009, "游戏加载中，请稍后..."));
}

void QvGmLoad::tick(double) {
    if (done_ == steps_.size()) return finish();
    const auto end = std::chrono::steady_clock::now() + kShare;
    do {
        run_step(steps_[done_++]);
    } while (done_ < steps_.size() && std::chrono::steady_clock::now() < end);
    bar_->set_prog_percent(start_ + (100 - start_) * static_cast<double>(done_) / static_cast<double>(steps_.size()));
}

void QvGmLoad::finish() {
    remove();
    if (game_is_complete()) return end_load_();
    log_line("QvGmLoad", "essential tables are missing");
    // A disk may have spoilt them in a package, which only fetching it anew can mend.
    const auto begin_anew = [] {
        forget_packages();
        OnClickResartGame("LostTables");
    };
    popups().openTipBox(
        {.text = "游戏资源不完整, 请检查后重试", .buttons = {{.on_click = begin_anew}}, .locked = true, .stays = true});
}
