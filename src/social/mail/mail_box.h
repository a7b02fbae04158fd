#pragma once

#include <optional>

#include "base/owner.h"
#include "common/kit/pages.h"
#include "net/message_node.h"
#include "social/mail/mail.h"

inline constexpr EventKey<> MAIL_SHOW_EVN{"MailShowEvn"};      // a page has come, or has failed
inline constexpr EventKey<> MAIL_CHANGED{"MailChanged"};       // mails are read, claimed or gone
inline constexpr EventKey<MailKey> MAIL_OPENED{"MailOpened"};  // its words have come
inline constexpr EventKey<> MAIL_DELETED{"MailDeleted"};

/// The mails that have been fetched, page by page, since the box was opened. They stay in the order of their coming,
/// but for letters that come meanwhile: those stand where a fresh box has them.
class MailBox {
public:
    void open();   // hears the server from now on
    void close();  // and forgets all; the dot stays lit for what wasn't claimed

    const std::vector<Mail>& getMailList() const { return mails_; }
    const Mail* getMail(MailKey key) const;

    /// Asks for the next page. False while one is on its way, and when there is no more.
    bool sendInitMailList();
    /// Asks for the first page once more: a letter has come since. False while any page is on its way.
    bool ask_for_newest();
    void give_up_page();  // it was refused, or doesn't come
    bool has_failed() const { return paging_ == Paging::Failed; }

private:
    enum class Paging { Idle, Asking, Failed, Ended };

    void take_page(const JexMsgMailListResult& page);
    void put_in(const std::vector<Mail>& newest);
    void take_reading(const JexMsgMailReadResult& reply);
    void take_claims(const std::vector<MailName>& claimed);
    void take_deletions(int32_t result, const std::vector<MailName>& deleted);
    void setMailState(MailKey key, MailState state);
    bool go_on_below(const Mail& mail);  // false where it has been there

    std::vector<Mail> mails_;
    JexMsgMailListSend cursors_;
    Paging paging_ = Paging::Idle;
    std::optional<Paging> before_newest_;  // while those are asked for: how far the pages had come
    Pages<Mail> pages_;
    QvMsgNode replies_;
};

inline MailBox& get_mail_box() { return session().get<MailBox>(); }
