/*
 * Loads a guild's levels, positions, tasks and log texts, and answers questions about them.
 * Loading the levels also stores the highest one in the session, and the lookups by level use that
 * number as their upper bound. Log lines are made by fetching a text by its id and filling in
 * parameters piece by piece.
 */
#include "tables/guild/hall.h"

#include <algorithm>

#include "tables/game_text.h"

namespace {

// Kept in the session beside the table; 1 holds until load_union_level() has run.
struct HighestGuildLevel {
    int32_t level = 1;
};

}  // namespace

void UnionCsvLevel::read(const CsvRow& row) {
    mUnionLv = row.integer("GuildLv");
    mConstruction = row.integer("Construction");
    mMemberLimit = row.integer("MemberLimit");
    mPresidentNum = row.integer("PresidentNum");
    mVicePreNum = row.integer("VicePreNum");
    mElderNum = row.integer("ElderNum");
    mDailyReward = get_csv_id_count_arry(row, "DailyReward", ShortEntry::Keep);
}

void load_union_level() {
    Table<UnionCsvLevel>& levels = table_of<UnionCsvLevel>();
    levels.load();
    // Has to follow load(), since it reads the new rows. An empty table sets 0, not 1.
    session().get<HighestGuildLevel>().level = levels.highest() ? levels.highest()->mUnionLv : 0;
}

int32_t max_union_level() { return session().get<HighestGuildLevel>().level; }

const UnionCsvLevel* get_unionLv_data(int32_t level) {
    // Bounded above only: with 10 as the highest, 12 reads row 10, while 0 is looked up as it is.
    return table_of<UnionCsvLevel>().find(std::min(level, max_union_level()));
}

// The upper bound is applied last, so it wins: with 10 as the highest, 0 gives 1 and 12 gives 10,
// but after loading an empty table the answer is 0.
int32_t check_unionLv(int32_t level) { return std::min(std::max(level, 1), max_union_level()); }

int32_t get_member_limit(int32_t level) {
    const UnionCsvLevel* row = get_unionLv_data(level);
    return row ? row->mMemberLimit : 0;
}

void UnionCsvPosition::read(const CsvRow& row) {
    mPositionId = row.integer("PositionId");
    mPositionName = row.text("PositionName", "0");
    mModifyName = row.integer("ModifyName");
    mModifyDecl = row.integer("ModifyDecl");
    mModifyFlag = row.integer("ModifyFlag");
    mModifyCondi = row.integer("ModifyCondi");
    mReviewAppli = row.integer("ReviewAppli");
    mKickMember = row.integer("KickMember");
    mActivateBoss = row.integer("ActivateBoss");
    mAppointVicePre = row.integer("AppointVicePre");
    mAppointElder = row.integer("AppointElder");
}

// `position` is the one to be given, `target` the one the member holds now. A president (2) whose
// row allows it can make an elder (6) vice president, as 2 is below 6. Giving kMember means taking
// an office away, and an unknown position is refused.
bool UnionCsvPosition::can_appoint(int32_t target, int32_t position) const {
    switch (position) {
        case kPresident: return mPositionId == kPresident;
        case kVicePresident: return isCanSetVicePre(target);
        case kElder: return isCanSetElder(target);
        case kMember: return isCanCancelApp(target);
        default: return false;
    }
}

void UnionCsvTask::read(const CsvRow& row) {
    mTaskId = row.integer("TaskId");
    mUnionLv = row.integer("GuildLv");
    mDonateItem = get_csv_id_count_arry(row, "DonateItem", ShortEntry::Keep);
    mTaskName = row.text("TaskName");
    mTaskDesc = row.text("TaskDesc");
    mTaskReward = get_csv_id_count_arry(row, "TaskReward", ShortEntry::Keep);
}

void UnionJournal::read(const CsvRow& row) {
    mJournalId = row.integer("JournalId");
    mJournalDesc = row.text("JournalDesc");
    mTextId = row.integer("TextID");
}

JournalLine UnionJournal::getFormatText(const std::vector<std::string>& params) const {
    return fill_journal_line(get_text_info(mTextId), params);
}

// The place of a parameter decides its run: the first goes to `before`, the second becomes `name`,
// the third goes to `after`. "%s: %s gave %s" with "9:00", "Ann" and "50" makes "9:00: ", "Ann"
// and " gave 50".
JournalLine fill_journal_line(std::string_view text, const std::vector<std::string>& params) {
    JournalLine line;
    for (size_t place = 0; place < 3 && !text.empty(); ++place) {
        // Without another "%s" find() gives npos, which is brought down to the length so that the
        // whole rest is the piece.
        const size_t gap = std::min(text.find("%s"), text.size());
        (place < 2 ? line.before : line.after) += text.substr(0, gap);
        (place == 0 ? line.before : place == 1 ? line.name : line.after) += number_at(params, place);
        // Steps over the two characters of "%s". The bound matters when none was found, since
        // removing more than is left is undefined.
        text.remove_prefix(std::min(gap + 2, text.size()));
    }
    return line;
}
