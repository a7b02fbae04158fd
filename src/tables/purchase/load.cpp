#include "tables/load_steps.h"
#include "tables/purchase/chart.h"
#include "tables/purchase/mall.h"
#include "tables/purchase/vip.h"

void add_purchase_tables(std::vector<LoadStep>& steps) {
    steps.push_back({"prices", load_mall_chart});
    steps.push_back({"diamond packs", load_gift_mall});
    steps.push_back({"month cards", load_month_card});
    steps.push_back({"pass", load_pass_card});
    steps.push_back({"VIP levels", load_vip_data});
    steps.push_back({"money trees", load_cash_cow});
}
