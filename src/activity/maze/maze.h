#pragma once

#include <map>
#include <optional>

#include "activity/kit/task_states.h"

/// The desert maze: fifteen tasks on a board, a chest for each row and column of them, and one for all.
struct DesertMaze {
    TaskStates taskList;
    std::map<int32_t, int32_t> boxList;  // by chest: a RewardState

    RewardState chest(int32_t number) const;
    bool anything_waits() const;
};
const std::optional<DesertMaze>& getDesertMazeData();

void sendActMazeTaskDataMsg();

void add_desert_maze();
void createDesertMazeView();
