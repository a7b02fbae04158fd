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

QvSplash::QvSplash(std::function<void()> on_login_prepaire) {
    load<SplashLayout>();
    add_touch_layout(false);
    after(kShown, [this, prepare = std::move(on_login_prepaire)] {
        prepare();
        NtfRunfadeOut(*this, 0, kFade, [this] {
            play_sfx_music("gamesfx/space_bg.mp3");
            remove();
        });
    });
}
