#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// A guild's levels, the rights of its positions, its donations and the lines of its log.

struct UnionCsvLevel {
    int32_t mUnionLv = 0;
    int32_t mConstruction = 0;  // needed for the next level
    int32_t mMemberLimit = 0;
    int32_t mPresidentNum = 0, mVicePreNum = 0, mElderNum = 0;
    std::vector<ItemCount> mDailyReward;

    static constexpr std::string_view kFile = "tables/union/Config_GuildLv.csv";
    int32_t key() const { return mUnionLv; }
    void read(const CsvRow& row);
};
void load_union_level();
int32_t max_union_level();                             // 1 before the table is loaded
const UnionCsvLevel* get_unionLv_data(int32_t level);  // a level above the highest reads the highest
int32_t check_unionLv(int32_t level);                  // from 1 to the highest
int32_t get_member_limit(int32_t level);               // 0 without a row

/// What a position may do. A smaller number is a higher position; a `target` is that of the member who is meant.
struct UnionCsvPosition {
    int32_t mPositionId = 0;
    std::string mPositionName;
    int32_t mModifyName = 0, mModifyDecl = 0, mModifyFlag = 0, mModifyCondi = 0, mReviewAppli = 0;
    int32_t mKickMember = 0, mActivateBoss = 0, mAppointVicePre = 0, mAppointElder = 0;

    static constexpr std::string_view kFile = "tables/union/Config_GuildPosition.csv";
    int32_t key() const { return mPositionId; }
    void read(const CsvRow& row);

    static constexpr int32_t kPresident = 2, kVicePresident = 4, kElder = 6, kMember = 8;  // the UPO_* of messages
    using Target = std::optional<int32_t>;
    bool isCanSetName() const { return mModifyName == 1; }
    bool isCanSetDecl() const { return mModifyDecl == 1; }
    bool isCanSetFlag() const { return mModifyFlag == 1; }
    bool isCanSetCheck() const { return mModifyCondi == 1; }
    bool isCanApprove() const { return mReviewAppli == 1; }
    bool isCanOpenBoss() const { return mActivateBoss == 1; }
    bool isCanKickMember(Target target = {}) const { return mKickMember == 1 && is_above(target); }
    bool isCanSetVicePre(Target target = {}) const {
        return mAppointVicePre == 1 && target != kVicePresident && is_above(target);
    }
    bool isCanSetElder(Target target = {}) const { return mAppointElder == 1 && target != kElder && is_above(target); }
    bool isCanCancelApp(Target target = {}) const { return target && target != kMember && is_above(target); }
    /// Any of the above, by the position that is given; the presidency only its holder hands over.
    bool can_appoint(int32_t target, int32_t position) const;

private:
    bool is_above(Target target) const { return !target || mPositionId < *target; }
};
inline const UnionCsvPosition* get_union_position(int32_t position) {
    return table_of<UnionCsvPosition>().find(position);
}

struct UnionCsvTask {
    int32_t mTaskId = 0, mUnionLv = 0;
    std::vector<ItemCount> mDonateItem, mTaskReward;  // of one submission
    std::string mTaskName, mTaskDesc;

    static constexpr std::string_view kFile = "tables/union/Config_Guildtask.csv";
    int32_t key() const { return mTaskId; }
    void read(const CsvRow& row);
};
inline const UnionCsvTask* get_union_task(int32_t task) { return table_of<UnionCsvTask>().find(task); }

/// A line of the log in three runs. Nothing in them is markup, since players choose their own names.
struct JournalLine {
    std::string before, name, after;  // the name is shown in a colour
};

struct UnionJournal {
    int32_t mJournalId = 0, mTextId = 0;
    std::string mJournalDesc;

    static constexpr std::string_view kFile = "tables/union/Config_Journal.csv";
    int32_t key() const { return mJournalId; }
    void read(const CsvRow& row);

    JournalLine getFormatText(const std::vector<std::string>& params) const;
};
inline const UnionJournal* get_Journal_of(int32_t kind) { return table_of<UnionJournal>().find(kind); }

/// Cuts the text at every "%s", and puts a parameter behind each of the first three pieces.
JournalLine fill_journal_line(std::string_view text, const std::vector<std::string>& params);
