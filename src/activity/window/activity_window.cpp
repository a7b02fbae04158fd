#include "activity/window/activity_window.h"

#include <algorithm>

#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/event_time.h"
#include "activity/kit/news.h"
#include "activity/window/entries.h"
#include "activity/window/entry_row.h"
#include "base/game_text.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/hub/once_red.h"
#include "common/hub/red_dot.h"
#include "common/kit/fill_list.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "tables/activity/ids.h"

namespace {

struct Category {
    int32_t system;
    const char *name, *btnRes, *bRes;
    int32_t redID;
};

constexpr Category AllSubActProp[] = {
    {SID_ACT_KFQD, "开服活动", "activity/dailyAct/rchdRK_rchdIcon_2", "", RID_ACT_602100},
    {SID_ACT_TIMED, "限时活动", "activity/dailyAct/rchdRK_rchdIcon_3", "activity/dailyAct/rchdRK_bg2.png",
     RID_ACT_602300},
    {SID_ACT_DAILY, "日常活动", "activity/dailyAct/rchdRK_rchdIcon_1", "activity/dailyAct/rchdRK_bg.png",
     RID_ACT_602200},
};

const Category& category_of(int32_t system) {
    const Category* found = std::ranges::find(AllSubActProp, system, &Category::system);
    return found == std::end(AllSubActProp) ? AllSubActProp[1] : *found;
}

struct CategorySlot {
    Widget *slot, *frame;
    Button* button;
    Label* name;
    void bind(Binder& b) { b.self(slot)("Image_kuang", frame)("Button_1", button)("Button_1/Label_name", name); }

    void show(const Category& category, bool chosen) const {
        name->set_text(category.name);
        name->set_color(theme_color(chosen ? "sun" : "mist"));
        button->set_picture(std::string(category.btnRes) + (chosen ? "_on.png" : ".png"));
        button->set_touch_enabled(!chosen);
        frame->set_visible(chosen);
        update_red_func2(*button, category.redID);
    }
};

struct ActivityLayout {
    static constexpr auto kLayout = "activity/ActMainView";
    Image* ground;
    Widget *title, *empty;
    Label* name;
    Node* celebration;
    List* entries;
    std::array<CategorySlot, 3> slots;
    void bind(Binder& b) {
        b("Image_bg", ground)("title", title)("txt_title", name)("celebration", celebration)("empty", empty);
        b("Image_btn{n}", slots)("ListView_2", entries).row<EntryRow>();
    }
};

void show_entry(const EntryRow& row, const ActivityEntry& entry) {
    row.picture->set_picture("activity/rukou/img" + std::to_string(entry.picture) + ".png");
    row.name->set_text(entry.name);
    row.line->set_text(entry.line);
    row.sparkle->setAnimation(0, entry.animation, true);
    row.clock->set_visible(entry.category == SID_ACT_DAILY || is_modoule_time_show(entry.system));
    count_down_to_end(*row.time, *row.suffix, get_act_end(entry.system),
                      entry.system == ACT_PAYFAN_ID ? get_game_text(46000095, "可领取") : "后结束");
    row.opens([&entry] {
        if (entry.system == ACT_PAYFAN_ID) close_once_red(entry.red);
        get_main_ctrl().open_window(entry.system, entry.page);
    });
    if (Node* mark = row.picture->child(RND_NAME)) mark->remove();  // of what was listed there before
    if (entry.red == 0) return;
    update_red_func2(*row.picture, entry.red);
    add_dirty_red(entry.red);
}

class ActivityUI : public QVBaseUI {
public:
    explicit ActivityUI(int32_t wanted) : ui_(load<ActivityLayout>()) {
        offer_categories(category_of(wanted).system);
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity != SID_ACT_KFQD) return;
            if (getSubActList() == offered_) {
                show_ground();
            } else {
                offer_categories(sub_tag_);
            }
        });
        every(0.2, [this](double) { follow_calendar(); });
        listen(CLOSE_ACTIVITY_WINDOWS, [this] { onClose(); });
    }

private:
    using Entries = std::vector<std::pair<const ActivityEntry*, int64_t>>;  // each with its end

    Entries entries_now() const {
        Entries entries;
        for (const ActivityEntry* entry : running_entries(sub_tag_))
            entries.emplace_back(entry, get_act_end(entry->system));
        return entries;
    }

    /// Events begin and end at any hour, and some only once the server has named them.
    void follow_calendar() {
        if (getSubActList() != offered_) return offer_categories(sub_tag_);
        if (entries_now() != listed_) list_entries();
    }

    void offer_categories(int32_t wanted) {
        offered_ = getSubActList();
        const bool is_offered = offered_.empty() || std::ranges::count(offered_, wanted) > 0;
        show_category(is_offered ? wanted : offered_.front());
    }

    void show_category(int32_t system) {
        sub_tag_ = system;
        show_slots();
        show_ground();
        const bool celebrates = system == SID_ACT_KFQD;
        ui_.title->set_visible(!celebrates);
        ui_.name->set_text(category_of(system).name);
        ui_.celebration->set_visible(celebrates);
        if (celebrates && ui_.celebration->children().empty()) ui_.celebration->add(make_celebration_tab());
        ui_.entries->set_visible(!celebrates);
        ui_.entries->clear();
        list_entries();
    }

    /// The last category takes the first slot.
    void show_slots() {
        for (size_t place = 0; place < ui_.slots.size(); ++place) {
            const CategorySlot& slot = ui_.slots[place];
            slot.slot->set_visible(place < offered_.size());
            if (place >= offered_.size()) continue;
            const int32_t system = offered_[offered_.size() - 1 - place];
            slot.show(category_of(system), system == sub_tag_);
            if (system != sub_tag_) slot.button->on_click([this, system] { show_category(system); });
        }
    }

    void show_ground() {
        const bool celebrates = sub_tag_ == SID_ACT_KFQD;
        if (celebrates && !has_celebration_art(celebration().getKFActMonth())) return;
        ui_.ground->set_picture(celebrates ? celebration_picture(celebration().getKFActMonth(), "BJ")
                                           : category_of(sub_tag_).bRes);
    }

    void list_entries() {
        listed_ = entries_now();
        ui_.empty->set_visible(listed_.empty() && sub_tag_ != SID_ACT_KFQD);
        List& list = *ui_.entries;
        fill_list(
            list, listed_.size(),
            [this, &list](size_t at) { show_entry(row_at<EntryRow>(list, at), *listed_[at].first); }, 0.02, 2);
    }

    ActivityLayout ui_;
    std::vector<int32_t> offered_;
    Entries listed_;
    int32_t sub_tag_ = 0;
};

}  // namespace

void createActivityUI(int32_t category) { open_one<ActivityUI>(category); }
void closeActivityUI() { close_one<ActivityUI>(); }
