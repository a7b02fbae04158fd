// The tier list in all its states, as gifts and events show it.

#include "app/view.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "tools/tours/tour.h"

namespace {

class TierSample : public QVBaseUI {
public:
    TierSample() : tiers_(add(make_list())) {
        add_blure_back();
        const auto few = as_rewards({{100002, 300}, {103002, 2}});
        const auto many =
            as_rewards({{100002, 980}, {100001, 50'000}, {103001, 5}, {102002, 40}, {102005, 20}, {263207, 1}});
        tiers_.show({{1, "累计充值{0xFFC93C6元}", few, Tier::Way{68, 6}, Claim::Taken},
                     {2, "累计充值{0xFFC93C30元}", few, Tier::Way{68, 30}, Claim::Ready},
                     {3, "累计充值{0xFFC93C98元}", many, Tier::Way{68, 98}, Claim::Go},
                     {4, "登录第七天", few, {}, Claim::NotYet}});
    }

private:
    static Owned<List> make_list() {
        auto list = make_node<List>();
        list->set_size({960, 1400});
        list->set_anchor({});
        list->set_position({60, 200});
        list->set_gap(14);
        return list;
    }

    TierList tiers_;
};

const bool tier_visit = tour.visit("cells_tiers", [] { show_view(Layer::Main, make_node<TierSample>()); });

}  // namespace
