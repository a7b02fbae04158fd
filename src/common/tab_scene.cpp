#include "common/tab_scene.h"

#include <map>
#include <utility>

#include "app/effects.h"
#include "engine/picture.h"

namespace {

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
    if (show && !complete_) await_pictures();
    if (show && std::exchange(mDirtyDT, false)) refresh_data();
}

void TabScene::set_update_dirty() {
    mDirtyDT = !visible();
    if (!mDirtyDT) refresh_data();
}

void TabScene::await_pictures() {
    complete_ = pictures_ready();
    if (complete_) return;
    every(
        0,
        [this](double) {
            if (!pictures_ready()) return;
            complete_ = true;
            stop_timer("pictures");
            NtfRunfadeIn(*this, 0, 0.15);
        },
        "pictures");
}

void TabScene::draw_children(Canvas& canvas) {
    if (complete_) QVBaseUI::draw_children(canvas);
}
