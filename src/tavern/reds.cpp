#include "tavern/reds.h"

#include "common/hub/red_rule.h"
#include "player/events.h"
#include "tables/tavern/ids.h"
#include "tavern/rules.h"
#include "tavern/state.h"

namespace {

RedKeys draws_with_dots() {
    RedKeys keys;
    for (const PubCommonProp& draw : kPubCommonProps) {
        if (draw.red) keys.push_back(draw.pubID);
    }
    return keys;
}

bool common_draw_waits(int64_t key) {
    const auto draw = static_cast<int32_t>(key);
    return checkIsOpen(draw) && (isFree(draw) || isCanTenRecruit(draw));
}

bool getPubRaceRed() { return checkPubIsOpen(SID_PUB_RACE) && race_price().can_pay; }

bool getPubWishRed() {
    const DrawPrice ten = wish_price(RECRUIT_TEN);
    return checkPubIsOpen(SID_PUB_WISH) && ten.can_pay && ten.cost.mCfgID == draw_cost(SID_PUB_WISH).ticket.mCfgID;
}

}  // namespace

void add_tavern_reds() {
    add_red_rule({.id = RID_PUB_301011, .keys = draws_with_dots, .lit = common_draw_waits});
    add_red_rule({.id = RID_PUB_301020, .lit = getPubRaceRed});
    add_red_rule({.id = RID_PUB_301030, .lit = getPubWishRed});
    const std::vector<int32_t> all = {RID_PUB_301011, RID_PUB_301020, RID_PUB_301030};
    refresh_reds_on(PUB_UPDATE, all);
    refresh_reds_on(MAIN_STATE_UPDATE, all);
}
