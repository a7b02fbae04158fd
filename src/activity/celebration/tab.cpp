// The five events of the celebration's period, each with the time that is left.

#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/window/entry_row.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "tables/activity/ids.h"

namespace {

struct CelebrationEvent {
    const char* tag;  // names its picture
    int32_t system, red;
};

constexpr CelebrationEvent kCelebrationEvents[] = {{"YXSL", ACT_TRIAL_ID, RID_ACT_602120},
                                                   {"XS", ACT_BOUNTY_ID, RID_ACT_602110},
                                                   {"JZT", ACT_PYRAMID_ID, RID_ACT_602130},
                                                   {"XSLB", G_XSLB_SYS_ID, RID_ACT_602140},
                                                   {"YXZL", ACT_HELP_ID, RID_ACT_602150}};

struct CelebrationLayout {
    static constexpr auto kLayout = "activity/Celebration";
    Widget *top, *events;
    Image *title, *hero, *small_hero;
    Label *period, *time;
    std::array<EntryRow, std::size(kCelebrationEvents)> entries;
    void bind(Binder& b) {
        b("Image_top", top)("Image_title", title)("Image_33", hero)("Label_66", period)("Image_top/Label_time", time);
        b("panel_bg", events)("Image_64", small_hero)("Button_{n}", entries);
    }
};

class KFActView : public BaseNode {
public:
    /// `strict`: once the server has said that the period is over, its events stay shut.
    explicit KFActView(bool strict) : ui_(load<CelebrationLayout>()) {
        for (size_t i = 0; i < ui_.entries.size(); ++i) {
            const CelebrationEvent& event = kCelebrationEvents[i];
            update_red_func2(*ui_.entries[i].picture, event.red);
            ui_.entries[i].picture->on_click([strict, system = event.system] {
                if (strict && celebration().has_ended()) return show_tips_pop(1921, "本期活动已结束");
                get_main_ctrl().open_window(system);
            });
        }
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == SID_ACT_KFQD) updateView();
        });
        updateView();
    }

private:
    void updateView() {
        constexpr const char* kPeriods[] = {"第一期", "第二期", "第三期"};
        const auto& today = celebration().getKFQDData();
        if (!today || !has_celebration_art(today->mMonth)) return;
        const int32_t period = today->mMonth;
        ui_.top->set_visible(true);
        ui_.events->set_visible(true);
        ui_.period->set_text(kPeriods[period - 1]);
        ui_.title->set_picture(celebration_picture(period, "Qdian"));
        ui_.hero->set_picture(celebration_picture(period, "yxiong02"));
        ui_.small_hero->set_picture(celebration_picture(period, "yxiong"));
        count_down_to_end(*ui_.time, celebration().end());
        place_entries(period);
        for (size_t i = 0; i < ui_.entries.size(); ++i) {
            const EntryRow& entry = ui_.entries[i];
            entry.picture->set_picture(celebration_picture(period, kCelebrationEvents[i].tag));
            count_down_to_end(*entry.time, *entry.suffix, celebration().end());
        }
    }

    /// The first event has a row of its own: above the others, between or below them, period after period.
    void place_entries(int32_t period) const {
        constexpr float kGap = 22;
        float top = ui_.events->size().h;
        for (int32_t row = 0, pair = 1; row < 3; ++row) {
            const bool alone = row == period - 1;
            const size_t first = alone ? 0 : static_cast<size_t>(std::exchange(pair, pair + 2));
            for (size_t i = first; i <= (alone ? first : first + 1); ++i) {
                Node& entry = *ui_.entries[i].picture->parent();
                const Rect box = entry.bounding_box();
                entry.set_position(entry.position() + Vec2{0, top - box.y - box.h});
            }
            top -= ui_.entries[first].picture->parent()->size().h + kGap;
        }
    }

    CelebrationLayout ui_;
};

struct CelebrationWindowLayout {
    static constexpr auto kLayout = "activity/ActKaiFuUI";
    Image* ground;
    Node* holder;
    void bind(Binder& b) { b("Image_bg", ground)("celebration", holder); }
};

class KFQDMainView : public QVBaseUI {
public:
    KFQDMainView() {
        const auto ui = load<CelebrationWindowLayout>();
        if (const int32_t period = celebration().getKFActMonth(); has_celebration_art(period))
            ui.ground->set_picture(celebration_picture(period, "BJ"));
        ui.holder->add(make_node<KFActView>(true));
        ask_for_celebration();
    }
};

}  // namespace

const KFQDActProp* getKFQDActProp(int32_t period) {
    constexpr static KFQDActProp kPeriods[] = {{1308, "开服一期", "activity/JC_Kfqd.png"},
                                               {1309, "开服二期", "activity/JC_Kfqd02.png"},
                                               {1310, "开服三期", "activity/JC_Kfqd03.png"}};
    return has_celebration_art(period) ? &kPeriods[period - 1] : nullptr;
}

Owned<Node> make_celebration_tab() { return make_node<KFActView>(false); }
bool has_celebration_tab() { return celebration().runs() && has_celebration_art(celebration().getKFActMonth()); }
void createKFQDMainView() { open_one<KFQDMainView>(); }
