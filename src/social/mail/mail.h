#pragma once

#include <compare>

#include "protocol/mail.h"
#include "tables/mail_template.h"

/// The server's mails and those of players are numbered apart.
struct MailKey {
    MailType type = MT_SYSTEM;
    int32_t id = 0;

    int64_t number() const;  // the digits of both, one after the other: names the mail's red dot
    auto operator<=>(const MailKey&) const = default;
};

/// A mail of either kind, in the words that the player reads.
struct Mail {
    explicit Mail(const SystemMail& sent);  // its words come from the table
    explicit Mail(const PlayerMail& sent);

    MailKey key;
    MailState mState = M_UNREAD;
    int32_t mTime = 0;
    int32_t mFPV = 0;  // seconds that it is kept
    std::string mTitle, mSender, mContent;
    std::string greeting;  // "": the usual one
    std::vector<MailAnnex> mItems;

    bool is_claimable() const { return !mItems.empty() && mState != M_Got; }
    bool is_mail_read() const { return mState == M_Got || (mState == M_READ && mItems.empty()); }  // done with
    bool is_deletable() const { return mState == (mItems.empty() ? M_READ : M_Got); }

    void take_words(std::string_view content, std::string_view sender);  // a player's, which come when it is opened

    std::string date() const;  // of its sending: 2025-06-15
};
