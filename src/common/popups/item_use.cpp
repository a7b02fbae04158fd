#include "common/popups/item_use.h"

#include <algorithm>

#include "base/game_text.h"
#include "common/hub/hub.h"
#include "common/hub/unlock_tip.h"
#include "common/popups/item_card.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "tables/hero/ids.h"
#include "tables/item.h"

namespace {

/// Results that say more than yes: the thing is used, and the table of errors has a remark about it.
constexpr int32_t kFirstRemark = 264, kLastRemark = 267;

}  // namespace

JexItemFunSendMsg use_message(int32_t item, int64_t count, const std::vector<BoxPick>& picks) {
    JexItemFunSendMsg message{.mUid = get_role_id(), .mItemId = item, .mItemNum = static_cast<int32_t>(count)};
    for (const auto& [entry, chosen] : picks) {
        if (chosen > 0) message.mGetItems.push_back({entry->mPoolIdx, static_cast<int32_t>(chosen)});
    }
    return message;
}

JexItemFunSendMsg compose_message(int32_t fragment, int64_t count) {
    const JXItemCsv* row = get_item_of(fragment);
    return use_message(fragment, count * (row ? std::max(row->mItemTagNum, 1) : 1), {});
}

bool was_used(const JexItemFuncGetMsg& reply) {
    return reply.mRet == 0 || (reply.mRet >= kFirstRemark && reply.mRet <= kLastRemark);
}

bool has_room_for_hero(std::function<void()> leave) {
    if (get_battle_bag().getCanAddHeroBag(1)) return true;
    const auto to_altar = [leave = std::move(leave)] {
        if (leave) leave();
        events().raise(CLOSE_BAG_VIEW);
        if (MainCtrl* hub = find_main_ctrl()) hub->onGoToMoudle(SID_ALTAR_MOD3);
    };
    popups().openTipBox({.text = get_game_text(1083, "英雄背包已满，请先清理英雄"),
                         .buttons = {{.name = get_game_text(1424, "前往祭坛"), .on_click = to_altar}}});
    return false;
}
