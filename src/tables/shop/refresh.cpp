#include "tables/shop/refresh.h"

#include "tables/constant.h"
#include "tables/shop/ids.h"

namespace {

struct RefreshConstants {
    int32_t shop, FreeNum, CostRBase, CostRAdd;
};

constexpr RefreshConstants kRefreshConstants[] = {
    {1, CSHOP_ZHFREE, CSHOP_ZREFCNT, CSHOP_ZARATIO},    {2, CSHOP_JFFREE, CSHOP_JFEFCNT, CSHOP_JFRATIO},
    {3, CSHOP_MGFREE, CSHOP_MGEFCNT, CSHOP_MGRATIO},    {4, CSHOP_GHFREE, CSHOP_GHEFCNT, CSHOP_GHRATIO},
    {5, CSHOP_FJFREE, CSHOP_FJEFCNT, CSHOP_FJRATIO},    {6, CSHOP_JJFREE, CSHOP_JREFCNT, CSHOP_JARATIO},
    {7, CSHOP_JSFREE, CSHOP_JSREFCNT, CSHOP_JSARATIO},  {9, CSHOP_GXFREE, CSHOP_GXREFCNT, CSHOP_GXARATIO},
    {13, CSHOP_TDFREE, CSHOP_TDREFCNT, CSHOP_TDARATIO},
};

}  // namespace

int64_t get_shop_refresh_cost(int32_t shop, int32_t refreshed) {
    for (const RefreshConstants& row : kRefreshConstants) {
        if (row.shop != shop) continue;
        const double paid_before = refreshed - get_const_value(row.FreeNum);
        if (paid_before < 0) return 0;
        return static_cast<int64_t>(get_const_value(row.CostRBase) + paid_before * get_const_value(row.CostRAdd));
    }
    return 0;
}
