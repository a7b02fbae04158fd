// One mail, as a letter with what came with it.

#include "app/view.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "common/kit/request_button.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/list.h"
#include "social/mail/mail_box.h"
#include "social/mail/windows.h"
#include "tables/item_kinds.h"

namespace {

struct LetterLayout {
    static constexpr auto kLayout = "social/MailShow";
    Label *title, *greeting, *sender, *date, *time_left, *body;
    Widget* annex_place;
    List* annexes;
    Button *discard, *claim;
    void bind(Binder& b) {
        b("txt_subject", title)("txt_1", greeting)("txt_3", sender)("txt_4", date)("txt_5", time_left)("txt_d", body);
        b("itemBg", annex_place)("itemList", annexes)("btn_1", discard)("btn_2", claim);
    }
};

class MailShow : public BaseTip {
public:
    explicit MailShow(MailKey key);

private:
    void updateView();
    void show_time_left();
    void updateItemPanel(const Mail& mail);

    LetterLayout ui_;
    MailKey key_;
    RequestButton asking_{{ui_.claim, ui_.discard}};
};

MailShow::MailShow(MailKey key) : ui_(load<LetterLayout>()), key_(key) {
    ui_.claim->on_click([this] { asking_.send(JexMsgMailGetSinge{key_.id, key_.type}); });
    ui_.discard->on_click([this] { asking_.send(JexMsgMailDelSinge{key_.id, key_.type}); });
    listen(MAIL_CHANGED, [this] { updateView(); });
    listen(MAIL_DELETED, [this] { onClose(); });
    every(1, [this](double) { show_time_left(); });
    updateView();
}

void MailShow::updateView() {
    const Mail* mail = get_mail_box().getMail(key_);
    if (!mail) return;
    ui_.title->set_text(mail->mTitle);
    if (!mail->greeting.empty()) ui_.greeting->set_text(mail->greeting);
    ui_.body->set_text("      " + mail->mContent);
    ui_.sender->set_text(mail->mSender);
    ui_.date->set_text(mail->date());
    show_time_left();
    ui_.claim->set_visible(mail->is_claimable());
    ui_.discard->set_visible(!mail->is_claimable());
    updateItemPanel(*mail);
}

void MailShow::show_time_left() {
    if (const Mail* mail = get_mail_box().getMail(key_))
        ui_.time_left->set_text(mail_time_left(mail->mTime, mail->mFPV));
}

void MailShow::updateItemPanel(const Mail& mail) {
    ui_.annex_place->set_visible(!mail.mItems.empty());
    ui_.annexes->clear();
    for (const MailAnnex& annex : mail.mItems) {
        Cell& cell = ui_.annexes->push(create_annex_cell(annex, ui_.annexes->size().h));
        cell.isCanClick(!annex.isHero() && annex.mKind != GITYPE_RUNE);
        cell.showNodeState(mail.mState == M_Got ? NS_GOT : NS_NORMAL);
    }
}

ViewSlot<MailShow>& letter_slot() { return session().get<ViewSlot<MailShow>>(); }

}  // namespace

void createMailShow(MailKey key) { open_one<MailShow>(key); }
void removeMailShow() { letter_slot().close(); }

Owned<Cell> create_annex_cell(const MailAnnex& annex, float height) {
    Owned<Cell> cell;
    if (annex.isHero()) {
        cell = create_com_node_hero(
            {.mCfgID = annex.mCfgID, .mHeroLv = annex.mHeroLv, .mColor = annex.mColor, .mCount = annex.mCount});
    } else {
        ItemDT thing{.mCfgID = annex.mCfgID, .mCount = annex.mCount, .mArtiLv = annex.mArtiLv};
        if (annex.mKind == GITYPE_RUNE) thing.mStar = annex.mStar;
        cell = create_com_node_item(thing);
    }
    cell->set_size({height, height});
    return cell;
}
