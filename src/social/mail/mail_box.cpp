#include "social/mail/mail_box.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "common/kit/toast.h"
#include "player/events.h"
#include "tables/social/ids.h"

void MailBox::open() {
    close();
    replies_.on([this](const JexMsgMailListResult& page) { take_page(page); });
    replies_.on([this](const JexMsgMailReadResult& reply) { take_reading(reply); });
    replies_.on([this](const JexMsgMailGetSingeRst& reply) {
        if (reply.mRet == 0) take_claims({{reply.mMailId, reply.mMailType}});
    });
    replies_.on([this](const JexMsgMailGetResult& reply) {
        if (reply.mRet == 0) take_claims(reply.mSucList);
    });
    replies_.on([this](const JexMsgMailDelSingeRst& reply) {
        take_deletions(reply.mRet, {{reply.mMailId, reply.mMailType}});
    });
    replies_.on([this](const JexMsgMailDeleteResult& reply) { take_deletions(reply.mRet, reply.mDelList); });
}

void MailBox::close() {
    replies_.clear_sc_msg_cb();
    pages_.drop();
    mails_.clear();
    cursors_ = {};
    paging_ = Paging::Idle;
    before_newest_.reset();
}

const Mail* MailBox::getMail(MailKey key) const {
    const auto found = std::ranges::find(mails_, key, &Mail::key);
    return found == mails_.end() ? nullptr : &*found;
}

// Pages ---------------------------------------------------------------------------------------------------------------

bool MailBox::sendInitMailList() {
    if (paging_ == Paging::Asking || paging_ == Paging::Ended) return false;
    paging_ = Paging::Asking;
    JexSendMsgToS(cursors_);
    return true;
}

bool MailBox::ask_for_newest() {
    if (paging_ == Paging::Asking) return false;
    before_newest_ = std::exchange(paging_, Paging::Asking);
    JexSendMsgToS(JexMsgMailListSend{});
    return true;
}

void MailBox::give_up_page() {
    pages_.drop();
    before_newest_.reset();
    paging_ = Paging::Failed;
    show_tips_pop(1984, "拉取邮件失败");
    events().raise(MAIL_SHOW_EVN);
}

void MailBox::take_page(const JexMsgMailListResult& page) {
    if (page.mRet != 0) return give_up_page();
    std::vector<Mail> some(page.mSystemMails.begin(), page.mSystemMails.end());
    for (const PlayerMail& mail : page.mPlayerMails) some.emplace_back(mail);
    const auto all = pages_.take(some, page.isLast());
    if (!all) return;

    if (const auto before = std::exchange(before_newest_, {})) {
        put_in(*all);
        paging_ = *before;
    } else {
        bool went_on = false;
        for (const Mail& mail : *all) {
            went_on |= go_on_below(mail);
            if (!getMail(mail.key)) mails_.push_back(mail);
        }
        paging_ = page.isEnd == MAIL_NO_MORE || !went_on ? Paging::Ended : Paging::Idle;
    }
    update_red_dot(RID_EMAIL_10202);
    events().raise(MAIL_SHOW_EVN);
}

/// Each above the one that follows it in the page.
void MailBox::put_in(const std::vector<Mail>& newest) {
    const bool meets = std::ranges::any_of(newest, [this](const Mail& mail) { return getMail(mail.key) != nullptr; });
    auto next = meets ? mails_.end() : mails_.begin();
    for (const Mail& mail : newest | std::views::reverse) {
        const auto held = std::ranges::find(mails_, mail.key, &Mail::key);
        if (held != mails_.end()) {
            next = held;
        } else {
            next = mails_.insert(next, mail);
            go_on_below(mail);
        }
    }
}

/// The server goes on below the smallest id of each sort that it has sent. What the player has done with a mail since
/// then changes nothing: those between would never come.
bool MailBox::go_on_below(const Mail& mail) {
    const bool system = mail.key.type == MT_SYSTEM;
    int32_t& least = mail.is_mail_read() ? (system ? cursors_.mSysReadId : cursors_.mDefReadId)
                                         : (system ? cursors_.mSysTimeId : cursors_.mDefTimeId);
    if (least != 0 && least <= mail.key.id) return false;
    least = mail.key.id;
    return true;
}

// Single mails --------------------------------------------------------------------------------------------------------

void MailBox::setMailState(MailKey key, MailState state) {
    const auto mail = std::ranges::find(mails_, key, &Mail::key);
    if (mail == mails_.end() || mail->mState == M_Got) return;
    mail->mState = state;
}

void MailBox::take_reading(const JexMsgMailReadResult& reply) {
    if (reply.mRet != 0) return show_tips_pop(1985, "邮件打开失败");
    const MailKey key{reply.mMailType, reply.mMailId};
    const auto mail = std::ranges::find(mails_, key, &Mail::key);
    if (mail == mails_.end()) return;
    mail->take_words(reply.mContent, reply.mSender);
    setMailState(key, M_READ);
    events().raise(MAIL_CHANGED);
    events().raise(MAIL_OPENED, key);
}

void MailBox::take_claims(const std::vector<MailName>& claimed) {
    for (const MailName& name : claimed) setMailState({name.mMailType, name.mMailId}, M_Got);
    update_red_dot(RID_EMAIL_10202);
    events().raise(MAIL_CHANGED);
}

void MailBox::take_deletions(int32_t result, const std::vector<MailName>& deleted) {
    if (result != 0) return show_tips_pop(1987, "邮件删除失败");
    events().raise(MAIL_DELETED);
    for (const MailName& name : deleted) {
        std::erase_if(mails_, [&](const Mail& mail) { return mail.key == MailKey{name.mMailType, name.mMailId}; });
    }
    events().raise(MAIL_CHANGED);
}
