#include "tables/gifts/daily_gift.h"
#include "tables/gifts/level_gift.h"
#include "tables/gifts/offers.h"
#include "tables/gifts/plans.h"
#include "tables/gifts/top_up.h"
#include "tables/load_steps.h"

void add_gifts_tables(std::vector<LoadStep>& steps) {
    steps.push_back({"packs", load_gift_daily_red});
    steps.push_back({"days with a top-up", load_gift_lchl});
    steps.push_back({"carnival", load_gift_kfkh});
    steps.push_back({"limited selection", load_gift_xsjx});
    steps.push_back({"fund", load_gift_fund});
    steps.push_back({"daily top-up", load_gift_daily_recharge});
    steps.push_back({"ten-pull boxes", load_gift_slzx});
    steps.push_back({"online rewards", load_gift_online});
    steps.push_back({"blind box", load_gift_blind_box});
    steps.push_back({"limited gifts", load_limit_sel_gift});
    steps.push_back({"level gifts", load_level_gift});
    steps.push_back({"investments", load_touzi_gift});
    steps.push_back({"daily selection", load_gift_mrjx});
    steps.push_back({"daily deals", load_daily_buy_gift});
    steps.push_back({"privilege gifts", load_privilege_gifts});
}
