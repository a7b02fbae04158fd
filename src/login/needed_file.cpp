#include "login/needed_file.h"

#include <utility>

#include "base/game_text.h"
#include "player/popups.h"

namespace {

constexpr int kTriesBeforeBox = 2;
constexpr int kRequest = 1;

}  // namespace

void NeededFile::fetch() {
    ++tries_;
    wish_.on_try();
    hold(send_http({.url = wish_.url, .seconds = 10}, [this](const HttpReply& reply) { read(reply); }), kRequest);
}

void NeededFile::read(const HttpReply& reply) {
    if (reply.status == 200 && wish_.take(reply.body)) return;
    wish_.on_failure();
    tries_ < kTriesBeforeBox ? fetch() : ask_player();
}

void NeededFile::ask_player() {
    if (box_waits_ = holds_boxes_; box_waits_) return;
    const auto again = [self = Weak<NeededFile>(this)] {
        if (self) self->begin_anew();
    };
    popups().openTipBox(
        {.text = wish_.failure, .buttons = {{.name = get_game_text(1012, "重试"), .on_click = again}}, .locked = true});
}

void NeededFile::begin_anew() {
    tries_ = 0;
    fetch();
}

void NeededFile::release_boxes() {
    holds_boxes_ = false;
    if (std::exchange(box_waits_, false)) ask_player();
}
