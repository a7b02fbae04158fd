#pragma once

#include <vector>

#include "app/view.h"

struct ActivityColumnLayout;

/// The events that concern the territory, below the left end of its top bar. More than two fold away.
class ActivityColumn : public BaseNode {
public:
    ActivityColumn();
    ~ActivityColumn() override;

    /// Looks which of them run. The first that doubles rewards shows itself, once a day, to whoever holds a city.
    void refresh();
    const Node& ground() const;  // as large as what is shown; hidden while none runs

private:
    void fold(bool folded);

    std::unique_ptr<ActivityColumnLayout> ui_;
    std::vector<size_t> running_;  // rows of its table
    bool folded_ = true, isFirst = true;
};
