#pragma once

#include <functional>
#include <vector>

#include "engine/layout.h"

class TableView;

/// The faces of those with whom the player talks in private, side by side in a panel of the chat's window. It hangs in
/// that panel, and ends with it.
class PartnerBar : public Node {
public:
    PartnerBar(Node& place, std::function<void(int64_t partner)> on_touch);

    void addNewPrivatePlayer(int64_t partner);  // in front, unless he is there already
    void append(const std::vector<int64_t>& partners);
    void drop(int64_t partner);
    void select(int64_t partner);

    int64_t first() const { return partners_.empty() ? 0 : partners_.front(); }

    static void name_rows(Binder& b);  // for the test that binds all layouts

private:
    void show_all();

    std::function<void(int64_t)> on_touch_;
    std::vector<int64_t> partners_;
    int64_t selected_ = 0;
    TableView* table_ = nullptr;
};
