#pragma once

#include <vector>

#include "engine/layout.h"
#include "tasks/task_ctrl.h"

class BoxNode;
class Image;
class Label;
class Progress;

/// The activity points of a day or a week: a badge with their number, and a bar with a chest at equal distances.
class ShowBoxLayout {
public:
    void bind(Binder& b);

    /// `animate`: points were gained, and are still flying there.
    void show(TaskTab tab, bool animate);
    void updateBoxNode(TaskTab tab);
    const Node& badge() const;

private:
    void setBarPercent(TaskTab tab, bool animate);

    Node *panel_ = nullptr, *places_ = nullptr;
    Image* badge_ = nullptr;
    Label* number_ = nullptr;
    Progress* bar_ = nullptr;
    std::vector<BoxNode*> box_list;
    int32_t shown_ = 0;  // points
};

/// Points fly from a row to the badge, the more the more there are. They end with their window.
void fly_task_points(Node& window, const Node& from, const Node& to, int32_t item, int32_t points);
