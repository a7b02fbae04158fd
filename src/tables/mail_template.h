#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tables/table.h"

/// Something attached to a mail; which numbers count depends on its kind.
struct MailAnnex {
    int32_t mKind = 0;  // GITYPE_*
    int32_t mCfgID = 0;
    int64_t mCount = 0;
    int32_t mStar = 0, mSkillID = 0, mProgress = 0;  // runes
    int32_t mArtiLv = 0;                             // artifacts
    int32_t mColor = 0, mHeroLv = 0, mItemTag = 0;   // heroes

    bool isHero() const;
};

/// From its kind, its id, and what else the kind needs: as the table and the server both write it.
MailAnnex make_mail_annex(const std::vector<int32_t>& numbers);

/// What the server's own mails say: it sends the id, some words to put in and what it adds.
struct MailCsvSystem {
    int32_t mMailId = 0;
    std::string mMailTitle, mMailSender;
    int32_t mMailValPer = 0;  // seconds
    int32_t mlinkAddress = 0;
    std::string mMailText;
    int32_t mGetWay = 0;  // which of the words, from 1, is the id of a mail argument; 0: none
    std::vector<MailAnnex> mReward;

    static constexpr std::string_view kFile = "tables/Config_mail.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mMailId; }
    void read(const CsvRow& row);

    /// The whole mail to this player, the greeting up to the first colon included.
    std::string body_for(std::string_view nickname, std::vector<std::string> words) const;
};
inline const MailCsvSystem* get_system_mail(int32_t mail) { return table_of<MailCsvSystem>().find(mail); }

// For how long a mail holds, whoever sent it
std::string mail_validity(int64_t seconds);                 // "有效期：7天", in the list
std::string mail_time_left(int64_t sent, int64_t seconds);  // when it is open, by the server's clock
std::string get_system_mail_title(int32_t mail);            // that of an unknown one names its id

struct MailArgsConfig {
    std::string mArgsID;
    std::string mArgsTxt;

    static constexpr std::string_view kFile = "tables/Config_MailArgs.csv";
    static constexpr bool kOutlastsReload = true;
    const std::string& key() const { return mArgsID; }
    void read(const CsvRow& row);
};
std::string get_mail_args_info(const std::string& id);  // "" for an unknown one
