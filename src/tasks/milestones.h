#pragma once

#include <cstdint>
#include <map>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/records.h"

class QvMsgNode;
struct JexMsgMainTaskMsgAck;
struct TaskCsvMainLevel;

/// The rewards for passing stages of the campaign. They come in pages, and nobody tells of changes unasked.
class Milestones {
public:
    void onNet(QvMsgNode& world);
    static void ask();  // for the first page; the others follow by themselves

    RewardState state_of(int32_t milestone) const;  // not yet, where the server hasn't named it
    int32_t getMainLevelNextTaskID() const;         // the first that isn't claimed; 0 for none
    /// From stage 100 on, a touch on one claims all that are ready.
    void claim(int32_t touched) const;

private:
    void setMainLevelTaskData(const JexMsgMainTaskMsgAck& page);

    std::map<int32_t, RewardState> mainLevelTaskList;
};
inline Milestones& milestones() { return session().get<Milestones>(); }

/// At these steps the guide has a reward claimed: the first leader's keys, the first army's flags, or what the first
/// rune is forged of lies in it. Its milestone is the one of the stage that the step's row names.
inline constexpr int kFetchingSteps[] = {908, 848, 988};
const TaskCsvMainLevel* milestone_of_step(int step);

inline constexpr EventKey<> MILESTONES_CHANGED{"MilestonesChanged"};  // all pages have come, or some were claimed

/// The window with all of them. `elsewhere`: not from the campaign's tab, so "前往" leads there.
void createMainTaskView(bool elsewhere = false);
