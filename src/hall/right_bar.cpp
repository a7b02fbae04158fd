#include "hall/right_bar.h"

#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/wide.h"
#include "device/settings.h"
#include "engine/action.h"
#include "tables/bag/ids.h"
#include "tables/social/ids.h"
#include "tables/tasks/ids.h"

namespace {

constexpr const char* kExpanded = "RightExpand";
constexpr int32_t TNORMAL_BAG = 1;
constexpr float kFolded = 420;  // its height then

}  // namespace

QvBarRight::QvBarRight() : SlidingBar({1, 0}, 25), ui_(load<RightBarLayout>(Fit::Own)), expanded_(size().h) {
    set_anchor({0.5f, 1});  // hangs from its upper edge
    const auto opens = [](Button& button, int32_t system) {
        button.on_click([system] { get_main_ctrl().onGoToMoudle(system); });
    };
    opens(*ui_.battleBTN, SID_TASK_ID);
    ui_.bagBTN->on_click([] { get_main_ctrl().open_window(SID_ITEM_BAG, TNORMAL_BAG); });
    opens(*ui_.mailBTN, SID_MAIL);
    opens(*ui_.haoBTN, SID_FRIEND);
    for (const bool expand : {false, true}) {
        (expand ? ui_.dwnBTN : ui_.upBTN)->on_click([this, expand] {
            LCSetUserCfgBool(kExpanded, expand);
            expand_right_items(expand);
        });
    }
    expand_right_items(LCGetUserCfgBool(kExpanded, true));
    init_red_view(*this, "QvBarRight");
}

void QvBarRight::expand_right_items(bool expand) {
    resize_bar(*this, {size().w, expand ? expanded_ : kFolded});
    ui_.mailBTN->set_visible(expand);
    ui_.haoBTN->set_visible(expand);
    ui_.upBTN->set_visible(expand);
    ui_.dwnBTN->set_visible(!expand);
}

void QvBarRight::run_bag_icon_action() {
    constexpr int kBounce = 300;
    if (ui_.bagBTN->runs_action(kBounce)) return;
    ui_.bagBTN->run(sequence({scale_to(0.06, 1.2f), wait(0.06), scale_to(0.03, 1)}), kBounce);
}
