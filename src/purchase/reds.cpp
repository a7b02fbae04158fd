#include "purchase/reds.h"

#include "common/hub/red_rule.h"
#include "purchase/cash_cow.h"
#include "purchase/vip.h"
#include "tables/gifts/ids.h"
#include "tables/purchase/ids.h"

void add_purchase_reds() {
    add_red_rule({.id = RID_MALL_601011, .lit = [] { return vip().has_free_gift(1, getVipLevel()); }});
    refresh_reds_on(EVN_VIP_DATA, {RID_MALL_601011});
    refresh_reds_on(EVN_VIP_GIFT, {RID_MALL_601011});

    add_red_rule({.id = RID_GOLD_700003,
                  .lit = [] { return cash_cow().shakes_left(kFreeShake) > 0; },
                  .built = RedBuilt::OnRefresh});
    refresh_reds_on(EVN_CASH_COW, {RID_GOLD_700003});
}
