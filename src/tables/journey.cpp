#include "tables/journey.h"

#include <algorithm>

#include "base/log.h"
#include "tables/item.h"

void TaskZhXCsvM::read(const CsvRow& row) {
    mMission = row.integer("MissionID");
    mTaskType = row.integer("Type");
    mMisPara = std::max(row.integer("Para2"), 1);
    mMiTitle = row.text("Desc1");
    mMisDesc = row.text("Desc2");
    mTaskLink = row.integer("Link");
}

void TaskZhXCsvG::read(const CsvRow& row) {
    mChapter = row.integer("Chapter");
    mGuideID = row.integer("GuideID");
    mMission = row.integer("MissionID");
    mRewards = get_csv_key_val_map(row, "Reward");
}

bool TaskZhXCsvG::valid() const {
    if (mChapter <= 0) return false;
    if (!get_adventure_chapter_data(mChapter)) {
        log_line("lostChapter", {{"Chapter", mChapter}, {"GuideG", mGuideID}});
        return false;
    }
    if (get_task_mission()) return true;
    log_line("lostGuideM", {{"Chapter", mChapter}, {"GuideG", mGuideID}, {"GuideM", mMission}});
    return false;
}

const TaskZhXCsvC* TaskZhXCsvG::get_pre_chapter() const { return get_adventure_chapter_data(mChapter - 1); }

int32_t TaskZhXCsvG::get_goto_sysui() const {
    const TaskZhXCsvM* mission = get_task_mission();
    return mission ? mission->mTaskLink : 0;
}

int32_t TaskZhXCsvG::get_task_type() const {
    const TaskZhXCsvM* mission = get_task_mission();
    return mission ? mission->mTaskType : 0;
}

namespace {

ItemCount first_thing(const std::vector<ItemCount>& rewards) {
    const auto thing = std::ranges::find_if_not(rewards, is_special_item, &ItemCount::mCfgID);
    if (thing != rewards.end()) return *thing;
    return rewards.empty() ? ItemCount{} : rewards.front();
}

}  // namespace

ItemCount TaskZhXCsvG::get_task_first_item() const {
    std::vector<ItemCount> rewards;
    for (const auto& [item, count] : mRewards) rewards.push_back({item, count});
    return first_thing(rewards);
}

void TaskZhXCsvC::read(const CsvRow& row) {
    mChapter = row.integer("Chapter");
    mChapIcn = row.text("icon");
    mChTitle = row.text("title");
    mChapDes = row.integer("desc");
    mChapTxt = row.text("desctxt");
    mRewards = get_csv_id_count_arry(row, "Reward");
}

const TaskZhXCsvG* TaskZhXCsvC::get_chapter_task(int32_t task) const {
    const TaskZhXCsvG* found = get_adventure_task_data(task);
    return found && found->mChapter == mChapter ? found : nullptr;
}

const TaskZhXCsvG* TaskZhXCsvC::get_chapter_mission(int32_t mission) const {
    const auto& tasks = get_chapter_task_arry();
    const auto found = std::ranges::find(tasks, mission, &TaskZhXCsvG::mMission);
    return found == tasks.end() ? nullptr : *found;
}

AdventureState TaskZhXCsvC::get_chapter_sta(int32_t current, AdventureState current_state) const {
    if (mChapter == current) return current_state;
    return mChapter < current ? ADV_STA_TOUCHED : ADV_STA_LOCKED;
}

ItemCount TaskZhXCsvC::get_chapter_first_item() const { return first_thing(mRewards); }

void load_adventure_task() {
    table_of<TaskZhXCsvC>().load();
    table_of<TaskZhXCsvM>().load();
    table_of<TaskZhXCsvG>().load();  // last: its rows ask for the others
}

int32_t get_last_chapter_id() {
    const TaskZhXCsvC* last = table_of<TaskZhXCsvC>().last();
    return last ? last->mChapter : 1;
}
