// What the running event doubles, for how long, and the way there.

#include "app/countdown.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/guide/guide.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/kit/markup.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "double_reward/double_reward.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/double_reward/ids.h"
#include "tables/double_reward/series.h"
#include "tables/guild/ids.h"
#include "tables/territory/ids.h"

namespace {

struct DoublePage {
    int32_t activity;
    const char *picture, *colour;
};

constexpr DoublePage kDoublePages[] = {{ACT_DOUBLE_ID1, "activity/banner/double1.png", "#ecfdf5"},
                                       {ACT_DOUBLE_ID2, "activity/banner/double2.png", "#f7fdb5"},
                                       {ACT_DOUBLE_ID3, "activity/banner/double3.png", "#f7fdb5"}};

struct DoubleWindowLayout {
    static constexpr auto kLayout = "double_reward/ActShuangBeiUI";
    Widget* page;
    Image* picture;
    Label *name, *time, *story, *heading;
    RichText* explanation;
    Button* go;
    void bind(Binder& b) {
        b("page", page)("Image_bg", picture)("Label_name", name)("Label_time", time)("Label_19", story);
        b("Label_24", heading)("explanation", explanation)("Button_27", go);
    }
};

class ActDoubleRewardView : public BaseTip {
public:
    ActDoubleRewardView() : ui_(load<DoubleWindowLayout>()) {
        listen(EVN_CLOSE_DBL, [this] { onClose(); });
        listen(ACT_DOUBLE_UPDATE, [this] { updateView(); });
        updateView();
        sendActDoubleDataMsg();
    }

private:
    void updateView() {
        const DoublePage* page =
            std::ranges::find(kDoublePages, getActDoubleActID().value_or(0), &DoublePage::activity);
        if (page == std::end(kDoublePages)) return;
        ui_.page->set_visible(true);
        ui_.picture->set_picture(page->picture);
        ui_.go->on_click([this, page] { jump(get_doubled_system(page->activity)); });
        count_down(*ui_.time, {getActDoubleActTime().value_or(TimeWindow{}).end});

        const ActCsvDouble* row = get_act_double_data(page->activity);
        if (!row) return;
        TextStyle style = theme_text("body");
        style.size = 36, style.color = theme_color(page->colour);
        ui_.name->set_text(row->mActName);
        ui_.story->set_text(get_game_text(row->mText1, row->mActName));
        ui_.story->set_color(style.color);
        ui_.heading->set_color(style.color);
        ui_.explanation->set(read_tags(get_game_text(row->mText2, row->mActName), style));
    }

    void jump(int32_t system) {
        if (const std::string why = why_not_enter_doubled(system); !why.empty()) return show_pop_tips(why);
        get_main_ctrl().onGoToMoudle(system);
        events().raise(CLOSE_ACTIVITY_WINDOWS);
        close_one<ActDoubleRewardView>();  // on the way, the territory may have opened another in this one's place
    }

    DoubleWindowLayout ui_;
};

}  // namespace

std::string why_not_enter_doubled(int32_t system) {
    const bool open = get_modoule_openSt(system);
    if (system == SID_UNION_11103)
        return open && get_battle_bag().mUnionId > 0 ? "" : get_game_text(51000016, "请先加入公会");
    return open ? "" : system == SID_TASK ? "您未解锁领地功能" : "您未解锁异界遗迹";
}

void createActDoubleRewardView() {
    close_one<ActDoubleRewardView>();
    if (!get_guide_instance().g_guide_show()) open_one<ActDoubleRewardView>();
}
