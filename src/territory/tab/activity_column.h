#pragma once

#include <vector>

#include "app/view.h"

struct ActivityColumnLayout;

/// The events that concern the territory, below the left end of its top bar. More than two fold away.
class ActivityColumn : public BaseNode {
public:
    ActivityColumn();
    ~ActivityColumn() override;

    void refresh();              // looks which of them run
    const Node& ground() const;  // as large as what is shown; hidden while none runs

private:
    void fold(bool folded);
    void tell_of_doubling();  // the first shows itself, once a day, to whoever holds a city

    std::unique_ptr<ActivityColumnLayout> ui_;
    std::vector<size_t> running_;  // rows of its table
    bool folded_ = true, isFirst = true;
};
