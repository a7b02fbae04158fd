// The mail box: a row for each mail, and more of them when the last one is seen.

#include <algorithm>
#include <utility>

#include "app/on_message.h"
#include "app/view.h"
#include "base/game_text.h"
#include "common/hub/red_dot.h"
#include "common/kit/locks.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "protocol/red_dot.h"
#include "social/mail/mail_box.h"
#include "social/mail/windows.h"
#include "tables/social/ids.h"

namespace {

constexpr size_t kAnnexesInARow = 4;
constexpr double kMailPagePatience = 5;  // seconds

struct MailRow {
    static constexpr auto kTemplate = "panel_cell";
    Widget* root;
    Node *closed, *opened, *annexes, *more;
    Label *title, *limit, *time;
    void bind(Binder& b) {
        b.self(root)("icon", closed)("icon_0", opened)("panel_item", annexes)("exTag", more);
        b("txt_title", title)("txt_limit", limit)("txt_time", time);
    }

    void show(const Mail& mail) {
        title->set_text(mail.mTitle);
        limit->set_text(mail_validity(mail.mFPV));
        time->set_text(mail.date());
        closed->set_visible(!mail.is_deletable());
        opened->set_visible(mail.is_deletable());
        root->set_cascade_opacity(true);
        root->set_opacity(mail.is_deletable() ? 0.5f : 1);

        const size_t waiting = mail.is_claimable() ? mail.mItems.size() : 0;
        annexes->remove_children();
        for (size_t i = 0; i < std::min(waiting, kAnnexesInARow); ++i)
            annexes->add(create_annex_cell(mail.mItems[i], 92));
        more->set_visible(waiting > kAnnexesInARow);
        update_red_func2(*closed, RID_EMAIL_10202, mail.key.number());
    }
};

struct MailListLayout {
    static constexpr auto kLayout = "social/MailListUI";
    Widget *list, *empty;
    Button *claim_all, *delete_all;
    void bind(Binder& b) {
        b("list", list)("empty", empty)("btn_all_get", claim_all)("btn_all_del", delete_all).row<MailRow>();
    }
};

bool has_any(bool (Mail::*fits)() const) { return std::ranges::any_of(get_mail_box().getMailList(), fits); }

class MailListUI : public QVBaseUI {
public:
    MailListUI();
    void onExit() override;

private:
    void ask_page();
    void ask_for_newest();
    void be_patient();
    void show_mail_view();
    void initMailList();
    void show_row(MailRow& row, size_t index);
    template <Message M>
    void ask_for_all(bool (Mail::*fits)() const, const char* refusal);

    MailListLayout ui_;
    TableView* table_ = nullptr;
    RequestButton asking_{{ui_.claim_all, ui_.delete_all}};
    bool asked_again_ = false;  // after a first page that has failed
};

MailListUI::MailListUI() : ui_(load<MailListLayout>()) {
    table_ = &add_row_table<MailRow>(*ui_.list, [this](MailRow& row, int i) { show_row(row, static_cast<size_t>(i)); });
    table_->on_scroll([this](ScrollView::Event event) {
        if (event == ScrollView::Event::ReachedEnd) ask_page();  // also the one that has failed
    });
    ui_.claim_all->on_click([this] { ask_for_all<JexMsgMailGetSend>(&Mail::is_claimable, "没有可领取的邮件"); });
    ui_.delete_all->on_click([this] { ask_for_all<JexMsgMailDeleteSend>(&Mail::is_deletable, "没有可删除的邮件"); });
    listen(MAIL_SHOW_EVN, [this] { show_mail_view(); });
    listen(MAIL_CHANGED, [this] { initMailList(); });
    listen(MAIL_OPENED, [](const MailKey& key) { createMailShow(key); });
    on_message(*this, [this](const JexRedDataResult& news) {
        const auto tells_of_letter = [](const RedState& red) { return red.mSystemId == SID_MAIL && red.mState == 1; };
        if (std::ranges::any_of(news.mRedData, tells_of_letter)) ask_for_newest();
    });
    add_mask_touch();

    get_mail_box().open();
    ask_page();
    set_visible(false);  // until there is something in it, or the wait gets long
    lock_world_touch(1, [self = Weak<MailListUI>(this)] {
        if (self) self->set_visible(true);
    });
}

void MailListUI::onExit() {
    MailBox* box = session().find<MailBox>();
    if (!box) return;
    removeMailShow();
    box->close();
}

void MailListUI::ask_page() {
    if (get_mail_box().sendInitMailList()) be_patient();
}

void MailListUI::ask_for_newest() {
    constexpr double kLater = 1;  // a page is on its way
    if (get_mail_box().ask_for_newest()) return be_patient();
    after(
        kLater, [this] { ask_for_newest(); }, "newest");
}

void MailListUI::be_patient() {
    after(
        kMailPagePatience, [] { get_mail_box().give_up_page(); }, "patience");
}

void MailListUI::show_mail_view() {
    stop_timer("patience");
    if (!visible()) EndWaitLock();
    set_visible(true);
    initMailList();  // more mails leave the player where he is
    if (get_mail_box().getMailList().empty() && get_mail_box().has_failed() && !std::exchange(asked_again_, true))
        after(kMailPagePatience, [this] { ask_page(); });
}

void MailListUI::initMailList() {
    const MailBox& box = get_mail_box();
    table_->updateView(static_cast<int>(box.getMailList().size()));
    if (box.getMailList().empty() && !box.has_failed()) ask_page();  // all that had come is deleted
    ui_.empty->set_visible(box.getMailList().empty() && !box.has_failed());
    ui_.claim_all->set_grey(!has_any(&Mail::is_claimable));
    ui_.delete_all->set_grey(!has_any(&Mail::is_deletable));
}

void MailListUI::show_row(MailRow& row, size_t index) {
    const MailBox& box = get_mail_box();
    const Mail& mail = box.getMailList()[index];
    row.show(mail);
    row.root->on_click([this, key = mail.key] { asking_.send(JexMsgMailReadSend{key.id, key.type}); });
    if (index + 1 == box.getMailList().size() && !box.has_failed())
        after(
            0, [this] { ask_page(); }, "next page");
}

/// The server chooses the mails; it is only asked when one of those at hand would be among them.
template <Message M>
void MailListUI::ask_for_all(bool (Mail::*fits)() const, const char* refusal) {
    if (!has_any(fits)) return show_pop_tips(refusal);
    asking_.send(M{});
}

}  // namespace

void createMailListUI() { open_one<MailListUI>(); }
