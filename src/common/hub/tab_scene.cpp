#include "common/hub/tab_scene.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/canvas.h"
#include "engine/picture.h"
#include "engine/theme.h"

namespace {

constexpr double kLift = 0.15;  // seconds

struct TabMakers {
    std::map<std::string, TabMaker, std::less<>> by_tab;
};

}  // namespace

void add_tab_scene(std::string_view tab, TabMaker make) {
    session().get<TabMakers>().by_tab.insert_or_assign(std::string(tab), std::move(make));
}

const TabMaker* find_tab_maker(std::string_view tab) {
    const auto& makers = session().get<TabMakers>().by_tab;
    const auto found = makers.find(tab);
    return found == makers.end() ? nullptr : &found->second;
}

void TabScene::set_visible(bool show) {
    QVBaseUI::set_visible(show);
    if (show) await_pictures();
    if (show && std::exchange(mDirtyDT, false)) refresh_data();
}

void TabScene::set_update_dirty() {
    mDirtyDT = !visible();
    if (!mDirtyDT) refresh_data();
}

void TabScene::await_pictures() {
    complete_ = true;
    preload_shown_pictures();  // some may have gone while another tab was shown
    complete_ = pictures_ready();
    if (complete_) return;
    veil_ = 1;
    every(
        0,
        [this](double dt) {
            complete_ = complete_ || pictures_ready();
            if (complete_) veil_ = std::max(0.f, veil_ - static_cast<float>(dt / kLift));
            if (veil_ == 0) stop_timer("pictures");
        },
        "pictures");
}

void TabScene::draw_children(Canvas& canvas) {
    if (complete_) QVBaseUI::draw_children(canvas);
    if (veil_ > 0) draw_veil(canvas, veil_);
}

void TabScene::draw_veil(Canvas& canvas, float opacity) {
    Color night = theme_color("night");
    night.a = static_cast<uint8_t>(255 * opacity);
    canvas.fill({0, 0, size().w, size().h}, night);

    const auto draw_sign = [&](const char* picture, float side, Color tint) {
        tint.a = static_cast<uint8_t>(static_cast<float>(tint.a) * opacity);
        canvas.picture(find_picture(picture), {(size().w - side) / 2, size().h * 0.54f - side / 2, side, side}, tint);
    };
    draw_sign("kit/rays.png", 1700, Color::hex(0xb08aff, 200));
    draw_sign("kit/glow.png", 900, Color::hex(0xffb45a, 200));
    draw_sign("kit/crest.png", 380, Color::hex(0xffffff));
}
