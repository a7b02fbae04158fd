#include "activity/kit/goto_task.h"

#include "common/hub/hub.h"
#include "tables/arena/ids.h"
#include "tables/castle/ids.h"
#include "tables/hall/ids.h"
#include "tables/hero/ids.h"
#include "tables/instances/ids.h"
#include "tables/shop/ids.h"
#include "tables/social/ids.h"
#include "tables/system_ids.h"
#include "tables/tavern/ids.h"
#include "tables/territory/ids.h"

void gotoTask(int32_t type) {
    constexpr std::pair<int32_t, int32_t> kPlaces[] = {
        {1, SID_BATTLE},  {5, SID_TEST},        {10, SID_SKY},        {12, SID_HERO},  {13, SID_HERO},
        {14, SID_FRIEND}, {15, SID_PUB},        {16, SID_SKILL},      {19, SID_TRAIN}, {21, SID_FASTGUAJI},
        {22, SID_TASK},   {24, SID_SHOP_10201}, {27, SID_ALTAR_MOD1}, {30, SID_ALTAR}, {31, SID_CHAL},
        {32, SID_TEST},   {33, SID_PUB_HOPE}};
    for (const auto& [known, system] : kPlaces) {
        if (known == type) get_main_ctrl().onGoToMoudle(system);
    }
}
