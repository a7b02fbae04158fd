#include "activity/celebration/novice.h"
#include "activity/celebration/seven_days.h"
#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/window/activity_window.h"
#include "activity/window/entry_row.h"
#include "base/game_text.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "engine/list.h"
#include "tables/activity/ids.h"
#include "tables/module_rules.h"

namespace {

struct NoviceListLayout {
    static constexpr auto kLayout = "activity/XShouMainView";
    List* entries;
    void bind(Binder& b) { b("ListView_2", entries).row<EntryRow>(); }
};

class XShouMainView : public QVBaseUI {
public:
    XShouMainView() : entries_(*load<NoviceListLayout>().entries) {
        list_entries();
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == SID_ACT_KFQD) list_entries();
        });
    }

private:
    void list_entries() {
        entries_.clear();
        if (get_modoule_openSt(kSevenDayGifts) && check7DGiftIsOpen()) show_seven_days(entries_.add_row<EntryRow>());
        if (get_modoule_openSt(SID_ACT_KFQD) && checkKfqdIsOpen()) show_celebration(entries_.add_row<EntryRow>());
    }

    static void show_seven_days(const EntryRow& row) {
        row.picture->set_picture("activity/JC_qriHL.png");
        row.name->set_text(get_game_text(1306, "七日豪礼"));
        row.line->set_text("连来七天，天天不同");
        row.time->set_text(get_game_text(1615, "无期限"));
        row.suffix->set_text("");
        row.opens(createSevenDaySignInView);
        update_red_func2(*row.picture, RID_LEFT_601050);
    }

    static void show_celebration(const EntryRow& row) {
        row.name->set_text(get_game_text(54038006, "开服庆典"));
        if (const KFQDActProp* period = getKFQDActProp(celebration().getKFActMonth())) {
            row.picture->set_picture(period->res);
            row.line->set_text(get_game_text(period->text, period->name) + "，五场活动");
        }
        count_down_to_end(*row.time, *row.suffix, celebration().end());
        row.opens(createKFQDMainView);
        update_red_func2(*row.picture, RID_ACT_602100);
    }

    List& entries_;
};

}  // namespace

void createXShouMainView() { open_one<XShouMainView>(); }
