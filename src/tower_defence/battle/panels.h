#pragma once

#include <functional>
#include <vector>

#include "app/view.h"

class TdKeyPoint;
class TdTeamMbr;

/// What opens beside a point that the player has touched.
class TdPointPanel : public BaseNode {
public:
    virtual void ref_opt_inf(int32_t gold) = 0;
};

/// For a free point: who could stand there, and for how much.
Owned<TdPointPanel> make_td_card_panel(const std::vector<TdTeamMbr*>& guards, std::function<void(TdTeamMbr&)> chosen);

struct TdPointDeeds {
    std::function<void()> upgrade, gather, take_off;
};
/// For a point on which somebody stands. It must not outlive the point.
Owned<TdPointPanel> make_td_point_panel(const TdKeyPoint& point, TdPointDeeds deeds);
