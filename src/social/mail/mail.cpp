#include "social/mail/mail.h"

#include <ctime>

#include "base/game_text.h"
#include "base/text.h"
#include "common/kit/text_entry.h"
#include "player/battle_bag.h"

namespace {

constexpr size_t kLongestTitle = 40, kLongestBody = 3000;  // characters
constexpr std::string_view kGreetingEnd = "：";

std::vector<MailAnnex> annexes_of(const std::vector<MailItem>& items) {
    std::vector<MailAnnex> annexes;
    for (const MailItem& item : items) annexes.push_back(make_mail_annex(item.mPara));
    return annexes;
}

}  // namespace

int64_t MailKey::number() const { return to_integer(std::to_string(type) + std::to_string(id)).value_or(0); }

Mail::Mail(const SystemMail& sent)
    : key{MT_SYSTEM, sent.mMailId}, mState(sent.mState), mTime(sent.mTime), mItems(annexes_of(sent.mItems)) {
    const MailCsvSystem* row = get_system_mail(sent.mCfgID);
    if (!row) {
        mContent = get_system_mail_title(sent.mCfgID);
        return;
    }
    mFPV = row->mMailValPer;
    mTitle = row->mMailTitle;
    mSender = row->mMailSender;
    mItems.insert(mItems.end(), row->mReward.begin(), row->mReward.end());

    // Filled without the name, which may hold a colon of its own.
    mContent = row->body_for({}, sent.mConPara);
    if (const size_t end = row->mMailText.find(kGreetingEnd); end != std::string::npos) {
        greeting = replace_all(row->mMailText.substr(0, end), "%name", plain_line(get_battle_bag().mNick)) + ":";
        mContent.erase(0, mContent.find(kGreetingEnd) + kGreetingEnd.size());
    }
    mContent = plain_text(mContent, kLongestBody);
}

Mail::Mail(const PlayerMail& sent)
    : key{MT_USER, sent.mMailId},
      mState(sent.mState),
      mTime(sent.mTime),
      mFPV(sent.mFPV),
      mTitle(plain_line(sent.mTitle, kLongestTitle)),
      mItems(annexes_of(sent.mItems)) {
    take_words(sent.mContent, sent.mSenderName);
}

void Mail::take_words(std::string_view content, std::string_view sender) {
    if (key.type == MT_SYSTEM) return;
    mContent = plain_text(content, kLongestBody);
    mSender = sender.empty() ? get_game_text(53001001, "53001001") : plain_line(sender, 12);
}

std::string Mail::date() const {
    const std::time_t time = mTime;
    std::tm local{};
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d", localtime_r(&time, &local))};
}
