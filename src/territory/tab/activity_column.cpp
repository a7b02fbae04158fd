#include "territory/tab/activity_column.h"

#include "app/events.h"
#include "common/guide/target.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/popups/in_turn.h"
#include "double_reward/double_reward.h"
#include "engine/button.h"
#include "tables/activity/ids.h"
#include "tables/arena/ids.h"
#include "tables/double_reward/ids.h"
#include "tables/territory/ids.h"
#include "territory/registry.h"

namespace {

constexpr size_t MaxNum = 2;  // that show while it is folded

struct ColumnEntry {
    enum Kind { Doubling, Timed, Module };

    const char* btnName;
    int32_t sysID;
    Kind kind;
    int32_t redId = 0;

    bool is_open() const {
        if (kind == Doubling) return getActDoubleActID() == sysID;
        return kind == Timed ? is_in_its_time(sysID) : get_modoule_openSt(sysID) && !get_modoule_CloseSt(sysID);
    }
    /// It doubles something that he can enter already, and he has come for the land before.
    bool is_worth_a_word() const {
        return kind == Doubling && why_not_enter_doubled(get_doubled_system(sysID)).empty() &&
               get_type_count(LAND_TYPE_CITY).captured > 0;
    }
    void open() const {
        if (kind == Module) {
            get_main_ctrl().onGoToMoudle(sysID);
        } else {
            get_main_ctrl().open_window(sysID);
        }
    }
};
constexpr ColumnEntry left_btn_info[] = {{"xunshiBtn", ACT_XUNS_ID, ColumnEntry::Timed, RID_LEFT_601060},
                                         {"mowangBtn", ACT_DOUBLE_ID1, ColumnEntry::Doubling},
                                         {"xuanshangBtn", ACT_DOUBLE_ID2, ColumnEntry::Doubling},
                                         {"yijiBtn", ACT_DOUBLE_ID3, ColumnEntry::Doubling},
                                         {"guanjsBtn", SID_CHAMPION, ColumnEntry::Module}};

std::vector<size_t> open_entries() {
    std::vector<size_t> open;
    for (size_t i = 0; i < std::size(left_btn_info); ++i) {
        if (left_btn_info[i].is_open()) open.push_back(i);
    }
    return open;
}

}  // namespace

struct ActivityColumnLayout {
    static constexpr auto kLayout = "territory/LandActivities";
    std::array<Button*, std::size(left_btn_info)> buttons;
    Button* arrow;
    Node *column, *ground, *arrow_picture, *hint;
    void bind(Binder& b) {
        for (size_t i = 0; i < buttons.size(); ++i) b(left_btn_info[i].btnName, buttons[i]);
        b("column", column)("bkgImg", ground)("upBtn", arrow)("arrow", arrow_picture)("tipNode", hint);
    }
};

ActivityColumn::ActivityColumn() : ui_(std::make_unique<ActivityColumnLayout>(load<ActivityColumnLayout>(Fit::Own))) {
    for (size_t i = 0; i < ui_->buttons.size(); ++i) {
        const ColumnEntry& entry = left_btn_info[i];
        ui_->buttons[i]->on_click([&entry] { entry.open(); });
        if (entry.redId > 0) update_red_func2(*ui_->buttons[i], entry.redId);
    }
    ui_->arrow->on_click([this] { fold(!folded_); });
    every(0.5, [this](double) {  // some end at midnight, others when the server says so
        if (!shown()) return;
        if (open_entries() != running_) refresh();
        if (!is_in_the_dark(*this)) tell_of_doubling();
    });
    fold(true);
}
ActivityColumn::~ActivityColumn() = default;

void ActivityColumn::refresh() {
    running_ = open_entries();
    fold(true);
}

void ActivityColumn::tell_of_doubling() {
    for (const size_t i : running_) {
        const ColumnEntry& entry = left_btn_info[i];
        if (!isFirst || !entry.is_worth_a_word()) continue;
        isFirst = false;
        offer_once_a_day(entry.sysID, [&entry] {
            if (entry.is_open()) entry.open();
        });
    }
}

const Node& ActivityColumn::ground() const { return *ui_->ground; }

void ActivityColumn::fold(bool folded) {
    folded_ = folded;
    for (Button* button : ui_->buttons) button->set_visible(false);
    bool hides_a_dot = false;
    for (size_t place = 0; place < running_.size(); ++place) {
        const bool hidden = folded && place >= MaxNum;
        const int32_t red = left_btn_info[running_[place]].redId;
        ui_->buttons[running_[place]]->set_visible(!hidden);
        hides_a_dot |= hidden && red > 0 && getRedDotState(red);
    }
    ui_->ground->set_visible(!running_.empty());
    ui_->arrow->set_visible(running_.size() > MaxNum);
    ui_->ground->set_size({ui_->ground->size().w, ui_->column->size().h + (ui_->arrow->visible() ? 26 : 56)});
    ui_->arrow_picture->set_rotation(folded ? 0 : 180);
    ui_->hint->set_visible(hides_a_dot);
    events().raise(GUID_REFRESH);
}
