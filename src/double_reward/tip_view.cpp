#include <algorithm>

#include "app/view.h"
#include "base/game_text.h"
#include "double_reward/double_reward.h"
#include "engine/action.h"
#include "engine/button.h"
#include "tables/double_reward/series.h"

namespace {

struct DoubleTipLayout {
    static constexpr auto kLayout = "double_reward/ActShuangBeiTipUI";
    Widget *panel, *catcher;
    Label* text;
    Button* button;
    void bind(Binder& b) { b("tchLock", panel)("outLck", catcher)("Label_text1", text)("Button_5", button); }
};

std::string without_tags(std::string text) {
    for (size_t open = 0, close = 0;
         (open = text.find('<')) != text.npos && (close = text.find('>', open)) != text.npos;) {
        text.erase(open, close - open + 1);
    }
    return text;
}

class ActDoubleTipView : public BaseNode {
public:
    ActDoubleTipView() : ui_(load<DoubleTipLayout>(Fit::Own)), home_(ui_.panel->position()) {
        set_name("tipNd");
        set_anchor({});
        ui_.panel->set_position(home_ + kAway);
        for (Widget* widget : {ui_.panel, ui_.catcher, static_cast<Widget*>(ui_.button)}) {
            widget->on_click([this] { slide(); });
        }
        show_panel(false);
    }

    void updateView() {
        const ActCsvDouble* row = get_act_double_data(getActDoubleActID().value_or(0));
        if (row) ui_.text->set_text(without_tags(get_game_text(row->mText2, row->mActName)));
    }

private:
    static constexpr Vec2 kAway{1000, 0};
    static constexpr int kSliding = 1;

    void slide() {
        if (ui_.panel->runs_action(kSliding)) return;
        show_panel(true);
        mbMvIn = !mbMvIn;
        ui_.panel->run(sequence({move_to(0.1, mbMvIn ? home_ : home_ + kAway), call([this] { show_panel(mbMvIn); })}),
                       kSliding);
    }

    void show_panel(bool shown) {
        ui_.panel->set_visible(shown);
        ui_.catcher->set_visible(shown);
    }

    DoubleTipLayout ui_;
    Vec2 home_;
    bool mbMvIn = false;
};

}  // namespace

void show_double_tip(Node& screen, int32_t system, int z, float height) {
    if (system == 0 || getActDoubleSysID() != system) return;
    auto* tip = dynamic_cast<ActDoubleTipView*>(screen.child("tipNd"));
    if (!tip) {
        tip = &screen.add(make_node<ActDoubleTipView>(), z);
        tip->set_position({std::max(screen.size().w - kDesignSize.w, 0.f), height});
    }
    tip->updateView();
}
