#include "login/splash.h"

#include "app/effects.h"
#include "app/sounds.h"

namespace {

constexpr double kShown = 1, kFade = 0.3;  // seconds

struct SplashLayout {
    static constexpr auto kLayout = "logins/QvSplash";
    void bind(Binder&) {}
};

}  // namespace

QvSplash::QvSplash(std::function<void()> prepaire_login) : prepaire_login_(std::move(prepaire_login)) {
    load<SplashLayout>();
    add_touch_layout(false);
    after(kShown, [this] { on_login_prepaire(); });
}

void QvSplash::on_login_prepaire() {
    hide_touch_layout(false);  // the login may be there before this has faded
    prepaire_login_();
    NtfRunfadeOut(*this, 0, kFade, [this] { on_fade_out(); });
}

void QvSplash::on_fade_out() {
    play_sfx_music("gamesfx/space_bg.mp3");  // by its file: no table is there yet
    remove();
}
