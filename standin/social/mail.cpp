// The mail box: letters of the fortress and of neighbours, in pages.

#include <algorithm>
#include <ranges>

#include "protocol/bag.h"
#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/neighbours.h"
#include "standin/red_dots/red_dots.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/social/social.h"
#include "tables/mail_template.h"
#include "tables/social/ids.h"

namespace {

constexpr size_t kMailsOnAPage = 10;
constexpr int32_t kHour = 3'600, kWeek = 7 * 24 * kHour;

std::vector<MailItem> as_annexes(const std::vector<ItemCount>& things) {
    std::vector<MailItem> annexes;
    for (const auto& [item, count] : things) annexes.push_back({{GITYPE_ITEM, item, static_cast<int32_t>(count)}});
    return annexes;
}

/// A mail of either kind, as far as the box cares.
struct Letter {
    MailName name;
    MailState& state;
    std::vector<ItemCount> things;

    bool waits() const { return !things.empty() && state != M_Got; }
    bool is_done() const { return state == M_Got || (state == M_READ && things.empty()); }
};

template <class Sent>
Letter letter_of(Sent& mail, MailType type) {
    Letter letter{{mail.mMailId, type}, mail.mState};
    std::vector<MailAnnex> annexes;
    for (const MailItem& item : mail.mItems) annexes.push_back(make_mail_annex(item.mPara));
    if constexpr (std::is_same_v<Sent, SystemMail>) {
        if (const MailCsvSystem* row = get_system_mail(mail.mCfgID))
            std::ranges::copy(row->mReward, back_inserter(annexes));
    }
    for (const MailAnnex& annex : annexes) letter.things.push_back({annex.mCfgID, annex.mCount});
    return letter;
}

std::vector<Letter> letters_in(Mails& box) {
    std::vector<Letter> letters;
    for (SystemMail& mail : box.system) letters.push_back(letter_of(mail, MT_SYSTEM));
    for (PlayerMail& mail : box.personal) letters.push_back(letter_of(mail, MT_USER));
    return letters;
}

std::vector<Letter> letters_named(Mails& box, int32_t id, MailType type) {
    std::vector<Letter> named;
    for (const Letter& letter : letters_in(box)) {
        if (letter.name.mMailId == id && letter.name.mMailType == type) named.push_back(letter);
    }
    return named;
}

std::vector<MailName> take_annexes(StandIn& servers, const std::vector<Letter>& letters) {
    std::vector<MailName> taken;
    std::vector<ItemCount> things;
    for (const Letter& letter : letters) {
        if (!letter.waits()) continue;
        letter.state = M_Got;
        taken.push_back(letter.name);
        std::ranges::copy(letter.things, std::back_inserter(things));
    }
    give(servers, things, EMAIL_RECV);
    if (!taken.empty()) did(servers, Deed::MailTaken, std::ssize(taken));
    return taken;
}

std::vector<MailName> throw_away(Mails& box, const std::vector<Letter>& letters) {
    std::vector<MailName> done;
    for (const Letter& letter : letters) {
        if (letter.is_done()) done.push_back(letter.name);
    }
    for (const MailName& name : done) {
        const auto named = [&](const auto& mail) { return mail.mMailId == name.mMailId; };
        if (name.mMailType == MT_SYSTEM) {
            std::erase_if(box.system, named);
        } else {
            std::erase_if(box.personal, named);
        }
    }
    return done;
}

/// What waits comes first, the newest on top; of each sort, only what lies below the client's smallest id.
JexMsgMailListResult page_of(Mails& box, const JexMsgMailListSend& held) {
    JexMsgMailListResult page;
    const auto add = [&](auto& mails, auto& sent, MailType type, bool done, int32_t below) {
        for (auto& mail : mails | std::views::reverse) {
            if (letter_of(mail, type).is_done() != done || (below > 0 && mail.mMailId >= below)) continue;
            const bool full = page.mSystemMails.size() + page.mPlayerMails.size() == kMailsOnAPage;
            if (full) {
                page.isEnd = MAIL_LAST;
            } else {
                sent.push_back(mail);
            }
        }
    };
    add(box.personal, page.mPlayerMails, MT_USER, false, held.mDefTimeId);
    add(box.system, page.mSystemMails, MT_SYSTEM, false, held.mSysTimeId);
    add(box.personal, page.mPlayerMails, MT_USER, true, held.mDefReadId);
    add(box.system, page.mSystemMails, MT_SYSTEM, true, held.mSysReadId);
    return page;
}

/// A number is used again once the newest mail is gone: no client may know a mail by it for ever.
int32_t next_number(Mails& box) {
    box.last_id = 0;
    for (const SystemMail& mail : box.system) box.last_id = std::max(box.last_id, mail.mMailId);
    for (const PlayerMail& mail : box.personal) box.last_id = std::max(box.last_id, mail.mMailId);
    return ++box.last_id;
}

void write_letter(Mails& box, int32_t letter, std::vector<std::string> words, const std::vector<ItemCount>& things) {
    box.system.push_back({next_number(box), letter, M_UNREAD, static_cast<int32_t>(now_seconds()), std::move(words),
                          as_annexes(things)});
}

void write_to_veteran(Account& account) {
    Mails& box = account.of<Mails>();
    const int32_t gold = ITM_MY_GOLD, gems = ITM_MY_GEMS;
    write_letter(box, 3, {"青砖守望"}, {});
    write_letter(box, 4, {"青砖守望"}, {});
    for (SystemMail& old : box.system) old.mState = M_READ;
    write_letter(box, 1, {}, {});
    write_letter(box, 5, {}, {{ITM_MY_TRAVEL, 2'000}});
    write_letter(box, 6, {}, {{gold, 12'000}, {gems, 30}});
    write_letter(box, 7, {}, {});
    write_letter(box, 8, {}, {});
    write_letter(box, 9, {"shop"}, {{LOW_R_ITEM, 2}});
    write_letter(box, 10, {"初八", "stage"}, {{gems, 150}});
    write_letter(box, 11, {"罗格"}, {});
    write_letter(box, 12, {}, {});
    write_letter(box, 2, {"27"},
                 {{gems, 200}, {gold, 50'000}, {ITEM_JJCOIN, 120}, {ITM_MY_TRAVEL, 3'000}, {ITM_MY_STAR, 20}});
    for (SystemMail& mail : box.system) mail.mTime -= (box.last_id - mail.mMailId) * 9 * kHour;

    account.of<RedNews>().systems.insert(SID_MAIL);

    const FriendsInfoStruct& sender = neighbours(account)[3];
    box.personal.push_back({next_number(box), M_UNREAD, static_cast<int32_t>(now_seconds()) - kHour, kWeek, sender.mUid,
                            sender.mStrNick, "还你的梯子",
                            "上回借的梯子已经靠在你家东墙了，少了一级，是兔子啃的。\n      赔你一点金币，别跟它计较。",
                            as_annexes({{gold, 8'888}})});
}

}  // namespace

void send_mail(StandIn& servers, int32_t letter, std::vector<std::string> words, const std::vector<ItemCount>& things) {
    write_letter(servers.account.of<Mails>(), letter, std::move(words), things);
    light_red_dot(servers, SID_MAIL);
}

void answer_mail(StandIn& servers) {
    Mails& box = servers.account.of<Mails>();
    servers.for_veteran([&] { write_to_veteran(servers.account); });
    servers.for_newcomer([&] {
        write_letter(box, 1, {}, {});
        servers.account.of<RedNews>().systems.insert(SID_MAIL);
    });
    on_command(servers, GM_EMAIL, [&](const CommandArguments& with) { send_mail(servers, with[0]); });

    servers.on([&](const JexMsgMailListSend& held) { return page_of(box, held); });
    servers.on([&](const JexMsgMailReadSend& ask) {
        const std::vector<Letter> found = letters_named(box, ask.mMailId, ask.mMailType);
        JexMsgMailReadResult read{found.empty() ? REFUSED : GRANTED, ask.mMailId, ask.mMailType};
        for (const Letter& letter : found) letter.state = std::max(letter.state, M_READ);
        const auto words = std::ranges::find(box.personal, ask.mMailId, &PlayerMail::mMailId);
        if (ask.mMailType == MT_USER && !found.empty())
            read.mContent = words->mContent, read.mSender = words->mSenderName;
        return read;
    });
    servers.on([&](const JexMsgMailGetSinge& ask) {
        const bool taken = !take_annexes(servers, letters_named(box, ask.mMailId, ask.mMailType)).empty();
        return JexMsgMailGetSingeRst{taken ? GRANTED : ALREADY_TAKEN, ask.mMailId, ask.mMailType};
    });
    servers.on([&](const JexMsgMailGetSend&) {
        return JexMsgMailGetResult{0, take_annexes(servers, letters_in(box))};
    });
    servers.on([&](const JexMsgMailDelSinge& ask) {
        const bool gone = !throw_away(box, letters_named(box, ask.mMailId, ask.mMailType)).empty();
        return JexMsgMailDelSingeRst{gone ? GRANTED : REFUSED, ask.mMailId, ask.mMailType};
    });
    servers.on([&](const JexMsgMailDeleteSend&) {
        return JexMsgMailDeleteResult{0, throw_away(box, letters_in(box))};
    });
}
