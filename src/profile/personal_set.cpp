// The player chooses his face among the heroes whom he has met, and a frame for it.

#include <algorithm>

#include "app/sounds.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/player_row.h"
#include "common/cells/tab_bar.h"
#include "common/guide/guide.h"
#include "common/hub/red_dot.h"
#include "common/kit/row_table.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/events.h"
#include "player/handbook.h"
#include "profile/windows.h"
#include "protocol/player_info.h"
#include "tables/player_tables.h"
#include "tables/profile/ids.h"
#include "tables/unit.h"

namespace {

struct FaceCell {
    Widget* root;
    PlayerIconNode* head;
    Node *unseen, *in_use, *chosen;
    void bind(Binder& b) { b.self(root)("head", head)("NdRed", unseen)("usedLog", in_use)("sel_effect", chosen); }
};

struct FaceRow {
    static constexpr auto kTemplate = "faces";
    std::array<FaceCell, 4> cells;
    void bind(Binder& b) { b("face_{n}", cells); }
};

struct PersonalLayout {
    static constexpr auto kLayout = "profile/PersonalSet";
    PlayerIconNode* preview;
    Label* title;
    Widget *list, *more_frames;
    TabBar* tabs;
    Button* apply;
    void bind(Binder& b) {
        b("more_frames", more_frames);
        b("preview", preview)("titleName", title)("ListView_6", list)("tabs", tabs)("btn_change", apply).row<FaceRow>();
    }
};

constexpr int tag_of(PageType page) { return static_cast<int>(page); }

class PersonalSet : public BaseTip {
public:
    PersonalSet();

    void OnSwitchPage(PageType page);

private:
    using enum PageType;
    struct Entry {
        int32_t id = 0;  // a hero's unit, or a frame
        bool mbDotRed = false;
    };

    int32_t HeadDT::*part() const {
        return page_ == Head ? &HeadDT::mCfgID : &HeadDT::mFrameId;
    }  // that the page changes
    std::vector<Entry> list_entries() const;
    void updateView();
    void show_choice();
    void show_cell(FaceCell& cell, size_t index);
    void see(Entry& entry, FaceCell& cell);
    void apply();

    PersonalLayout ui_;
    PageType page_ = Head;
    HeadDT chosen_ = own_head();
    std::vector<Entry> entries_;
    TableView* table_ = nullptr;
};

PersonalSet::PersonalSet() : ui_(load<PersonalLayout>()) {
    table_ = &add_row_table<FaceRow>(*ui_.list, [this](FaceRow& row, int index) {
        for (size_t i = 0; i < row.cells.size(); ++i) {
            show_cell(row.cells[i], static_cast<size_t>(index) * row.cells.size() + i);
        }
    });
    ui_.tabs->set_tabs(
        {{tag_of(Head), get_game_text(2162, "头像")}, {tag_of(HeadFrame), get_game_text(2163, "头像框")}},
        tag_of(page_), [this](int page) { OnSwitchPage(static_cast<PageType>(page)); });
    update_red_func2(*ui_.tabs->tab(tag_of(HeadFrame)), RID_USER_201030);
    ui_.apply->on_click([this] { apply(); });
    listen(INFO_INIT, [this] {
        if (own_head().*part() == chosen_.*part()) updateView();
    });
    updateView();
}

std::vector<PersonalSet::Entry> PersonalSet::list_entries() const {
    if (page_ == HeadFrame) return {{10001}, {10002}};
    std::vector<Entry> heads;
    for (const auto& [unit, record] : getHerosRecord()) heads.push_back({unit, record.mIsHead < 1});
    std::ranges::stable_sort(heads, std::greater{}, [now = own_head().mCfgID](const Entry& head) {
        return std::pair(head.id == now, head.mbDotRed);  // a dot has led him to the new ones
    });
    return heads;
}

void PersonalSet::OnSwitchPage(PageType page) {
    if (std::exchange(page_, page) == page) return;
    ui_.tabs->choose(tag_of(page));
    if (page == HeadFrame) update_red_dot(RID_USER_201030);
    updateView();
    table_->scroll_to({}, 0);
}

void PersonalSet::updateView() {
    entries_ = list_entries();
    ui_.more_frames->set_visible(page_ == HeadFrame);
    ui_.apply->set_title(page_ == Head ? get_game_text(2164, "使用头像") : get_game_text(2165, "使用头像框"));
    show_choice();
}

void PersonalSet::show_choice() {
    const JXUnitDT* hero = get_unit_data(chosen_.mCfgID);
    ui_.preview->updateView(chosen_);
    ui_.apply->set_dimmed(chosen_.*part() == own_head().*part());  // that is in use already
    ui_.title->set_text(page_ == HeadFrame ? get_frame_of(chosen_.mFrameId).mHeadFrameName
                        : hero             ? hero->get_unit_title()
                                           : "");
    constexpr size_t kInARow = std::tuple_size_v<decltype(FaceRow::cells)>;
    table_->updateView(static_cast<int>((entries_.size() + kInARow - 1) / kInARow));
}

void PersonalSet::show_cell(FaceCell& cell, size_t index) {
    cell.root->set_visible(index < entries_.size());
    if (index >= entries_.size()) return;
    const Entry& entry = entries_[index];
    HeadDT shown = chosen_;
    shown.*part() = entry.id;
    cell.head->updateView(shown);
    cell.unseen->set_visible(entry.mbDotRed);
    cell.in_use->set_visible(entry.id == own_head().*part());
    cell.chosen->set_visible(entry.id == chosen_.*part());
    cell.root->on_touch([this, index, &cell](const Touch& touch) {
        const bool over =
            touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;  // also by scrolling
        if (over && index < entries_.size()) see(entries_[index], cell);
    });
    cell.root->on_click([this, shown] {
        play_public_click_sound();
        chosen_ = shown;
        after(0, [this] { show_choice(); });  // not under the finger's own callback, which it replaces
    });
}

void PersonalSet::see(Entry& entry, FaceCell& cell) {
    cell.unseen->set_visible(false);
    if (std::exchange(entry.mbDotRed, false)) JexSendMsgToS(JexMsgSendGetRequest{HEAD_CLIKED, entry.id});
}

void PersonalSet::apply() {
    if (chosen_.*part() == own_head().*part()) return;
    const auto change = page_ == Head ? PLAYER_OP_TYPE_EX::HEROICON : PLAYER_OP_TYPE_EX::FRAMEID;
    JexSendMsgToS(JexMsgPlayerInfoOP{.mUid = get_role_id(),
                                     .mOpType = change,
                                     .mPara = chosen_.*part(),
                                     .mSystemStr = get_guide_instance().seen_guides()});
}

}  // namespace

void showPersonalSet(std::optional<PageType> page) {
    auto& slot = session().get<ViewSlot<PersonalSet>>();
    PersonalSet* view = slot.get() ? slot.get() : slot.open(Layer::Main, [&] { return make_node<PersonalSet>(); });
    if (view && page) view->OnSwitchPage(*page);
}
