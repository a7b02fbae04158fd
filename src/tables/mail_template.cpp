#include "tables/mail_template.h"

#include "base/text.h"
#include "base/times.h"
#include "tables/cell_places.h"
#include "tables/game_text.h"
#include "tables/item_kinds.h"
#include "tables/load_table.h"

bool MailAnnex::isHero() const { return mKind == GITYPE_UNIT; }

MailAnnex make_mail_annex(const std::vector<int32_t>& numbers) {
    const auto part = [&](size_t place) { return place < numbers.size() ? numbers[place] : 0; };
    MailAnnex annex{.mKind = part(0), .mCfgID = part(1)};
    switch (annex.mKind) {
        case GITYPE_ITEM:
        case GITYPE_RELIC: annex.mCount = part(2); break;
        case GITYPE_RUNE:
            annex.mStar = part(2), annex.mSkillID = part(3), annex.mProgress = part(4), annex.mCount = part(5);
            break;
        case GITYPE_ARTI: annex.mArtiLv = part(2), annex.mCount = part(3); break;
        case GITYPE_UNIT:
            annex.mColor = part(2), annex.mHeroLv = part(3), annex.mItemTag = part(4), annex.mCount = part(5);
            break;
        default: break;
    }
    return annex;
}

namespace {

void replace_first(std::string& text, std::string_view mark, std::string_view words) {
    if (const size_t at = text.find(mark); at != std::string::npos) text.replace(at, mark.size(), words);
}

}  // namespace

void MailCsvSystem::read(const CsvRow& row) {
    mMailId = row.integer("MailId");
    mMailTitle = row.text("MailTitle");
    mMailSender = row.text("MailSender");
    mMailValPer = row.integer("MailValPer");
    mlinkAddress = row.integer("linkAddress");
    const int32_t text = row.integer("TextID");
    mMailText = text > 0 ? get_text_info(text) : row.text("MailText");
    mGetWay = row.integer("GetWaySeat");
    const std::string annexes = row.text("MailAnnex");
    for (const std::string_view piece : string_split(annexes, '|')) {
        mReward.push_back(make_mail_annex(integers_in_place(piece, ',')));
    }
}

std::string MailCsvSystem::body_for(std::string_view nickname, std::vector<std::string> words) const {
    constexpr std::string_view kColon = "：", kMark = "%s";
    if (mGetWay > 0 && static_cast<size_t>(mGetWay) <= words.size()) {
        std::string& word = words[static_cast<size_t>(mGetWay) - 1];
        word = get_mail_args_info(word);
    }
    const size_t colon = mMailText.find(kColon);
    const size_t rest = colon == std::string::npos ? 0 : colon + kColon.size();
    std::string body = mMailText.substr(0, rest);
    replace_first(body, "%name", nickname);

    size_t word = 0;
    for (size_t at = rest; at < mMailText.size();) {
        const size_t mark = mMailText.find(kMark, at);
        body += mMailText.substr(at, mark == std::string::npos ? mark : mark - at);
        if (mark == std::string::npos) break;
        if (word < words.size()) body += words[word++];
        at = mark + kMark.size();
    }
    return body;
}

std::string mail_validity(int64_t seconds) {
    constexpr int64_t kDay = 86400;
    return get_game_text(1071, "有效期：") + format_game_text(1058, "%d天", {(seconds + kDay - 1) / kDay});
}

std::string mail_time_left(int64_t sent, int64_t seconds) {
    return get_game_text(1071, "有效期：") + get_remain_time(sent, seconds);
}

std::string get_system_mail_title(int32_t mail) {
    const MailCsvSystem* row = get_system_mail(mail);
    return row ? row->mMailTitle : "lostMail: " + std::to_string(mail);
}

void MailArgsConfig::read(const CsvRow& row) {
    mArgsID = row.text("MailArgs");
    mArgsTxt = get_text_info(row.integer("TextID"));
}

std::string get_mail_args_info(const std::string& id) {
    const MailArgsConfig* row = table_of<MailArgsConfig>().find(id);
    return row ? row->mArgsTxt : "";
}

template void load_table<MailArgsConfig>();
template void load_table<MailCsvSystem>();
