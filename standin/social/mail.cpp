// The mail box: one letter of each kind that the mail table has.

#include "protocol/mail.h"

#include <algorithm>

#include "standin/bag.h"
#include "standin/resets.h"
#include "tables/mail_template.h"

namespace {

struct MailBox {
    std::vector<SystemMail> mails;
};

/// Words for the gaps of a letter. One of them may have to be a word that the client knows by number.
std::vector<std::string> words(const MailCsvSystem& row) {
    std::vector<std::string> all = {"1", "2", "3"};
    const auto& known = table_of<MailArgsConfig>().rows();
    const auto place = static_cast<size_t>(row.mGetWay);
    if (place > 0 && place <= all.size() && !known.empty()) all[place - 1] = known.front().mArgsID;
    return all;
}

void write_letters(Account& account) {
    for (const MailCsvSystem& row : table_of<MailCsvSystem>().rows()) {
        const auto number = static_cast<int32_t>(account.of<MailBox>().mails.size()) + 1;
        account.of<MailBox>().mails.push_back({.mMailId = number,
                                 .mCfgID = row.mMailId,
                                 .mTime = static_cast<int32_t>(now_seconds()) - number * 3'600,
                                 .mConPara = words(row)});
    }
}

/// False where there is nothing to take.
bool take(StandIn& servers, SystemMail& mail) {
    const MailCsvSystem* row = get_system_mail(mail.mCfgID);
    if (!row || row->mReward.empty() || mail.mState == M_Got) return false;
    std::vector<ItemCount> things;
    for (const MailAnnex& annex : row->mReward) things.push_back({annex.mCfgID, annex.mCount});
    give(servers, things, EMAIL_RECV);
    mail.mState = M_Got;
    return true;
}

bool done_with(const SystemMail& mail) {
    const MailCsvSystem* row = get_system_mail(mail.mCfgID);
    return mail.mState == M_Got || (mail.mState == M_READ && (!row || row->mReward.empty()));
}

SystemMail* find(Account& account, int32_t number) {
    const auto mail = std::ranges::find(account.of<MailBox>().mails, number, &SystemMail::mMailId);
    return mail == account.of<MailBox>().mails.end() ? nullptr : &*mail;
}

}  // namespace

void answer_mail(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgMailListSend& ask) {
        if (account.of<MailBox>().mails.empty()) write_letters(account);
        const bool first = ask.mSysTimeId == 0 && ask.mSysReadId == 0;
        return JexMsgMailListResult{.mSystemMails = first ? account.of<MailBox>().mails : std::vector<SystemMail>{}};
    });
    servers.on([&](const JexMsgMailReadSend& ask) {
        SystemMail* mail = find(account, ask.mMailId);
        if (mail) mail->mState = std::max(mail->mState, M_READ);
        return JexMsgMailReadResult{.mRet = mail ? 0 : 2, .mMailId = ask.mMailId, .mMailType = ask.mMailType};
    });
    servers.on([&](const JexMsgMailGetSinge& ask) {
        SystemMail* mail = find(account, ask.mMailId);
        return JexMsgMailGetSingeRst{mail && take(servers, *mail) ? 0 : 18, ask.mMailId, ask.mMailType};
    });
    servers.on([&](const JexMsgMailGetSend&) {
        JexMsgMailGetResult done;
        for (SystemMail& mail : account.of<MailBox>().mails) {
            if (take(servers, mail)) done.mSucList.push_back({mail.mMailId, MT_SYSTEM});
        }
        return done;
    });
    servers.on([&](const JexMsgMailDelSinge& ask) {
        std::erase_if(account.of<MailBox>().mails, [&](const SystemMail& mail) { return mail.mMailId == ask.mMailId; });
        return JexMsgMailDelSingeRst{0, ask.mMailId, ask.mMailType};
    });
    servers.on([&](const JexMsgMailDeleteSend&) {
        JexMsgMailDeleteResult done;
        for (const SystemMail& mail : account.of<MailBox>().mails) {
            if (done_with(mail)) done.mDelList.push_back({mail.mMailId, MT_SYSTEM});
        }
        std::erase_if(account.of<MailBox>().mails, done_with);
        return done;
    });
}
