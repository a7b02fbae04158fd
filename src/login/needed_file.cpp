#include "login/needed_file.h"

#include <utility>

#include "base/game_text.h"
#include "player/popups.h"

namespace {

constexpr int kTriesBeforeBox = 2;
constexpr int kFileRequest = 1;

}  // namespace

void NeededFile::fetch() {
    ++tries_;
    wish_.on_try();
    const bool first = tries_ < kTriesBeforeBox || wish_.url_of_build.empty();
    const std::string& url = first ? wish_.url : wish_.url_of_build;
    hold(send_http({.url = url, .seconds = 10}, [this](const HttpReply& reply) { read(reply); }), kFileRequest);
}

void NeededFile::read(const HttpReply& reply) {
    if (reply.status == 200 && wish_.take(reply.body)) return;
    wish_.on_failure();
    failure_waits_ = holds_failure_;
    if (!failure_waits_) after_failure();
}

void NeededFile::after_failure() {
    if (tries_ < kTriesBeforeBox) return fetch();
    const auto again = [self = Weak<NeededFile>(this)] {
        if (self) self->begin_anew();
    };
    popups().openTipBox({.text = wish_.failure,
                         .buttons = {{.name = get_game_text(1012, "重试"), .on_click = again}},
                         .locked = true,
                         .stays = true});
}

void NeededFile::begin_anew() {
    tries_ = 0;
    fetch();
}

void NeededFile::release_failure() {
    holds_failure_ = false;
    if (std::exchange(failure_waits_, false)) after_failure();
}
