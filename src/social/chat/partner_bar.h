#pragma once

#include <functional>
#include <vector>

#include "engine/layout.h"

class List;

/// The faces of those with whom the player talks in private. It hangs in its list, and ends with it.
class PartnerBar : public Node {
public:
    PartnerBar(List& list, std::function<void(int64_t partner)> on_touch);

    void addNewPrivatePlayer(int64_t partner);  // in front, unless he is there already
    void append(const std::vector<int64_t>& partners);
    void drop(int64_t partner);
    void select(int64_t partner);

    int64_t first() const { return partners_.empty() ? 0 : partners_.front(); }

    static void name_rows(Binder& b);  // for the test that binds all layouts

private:
    void insert(int64_t partner, size_t place);
    void show_marks();

    List& list_;
    std::function<void(int64_t)> on_touch_;
    std::vector<int64_t> partners_;  // as the rows stand
    int64_t selected_ = 0;
};
