#include "purchase/vip.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/cells.h"
#include "common/hub/questions.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "purchase/unlock.h"
#include "tables/module_rules.h"
#include "tables/purchase/ids.h"
#include "tables/special_items.h"

namespace {

int32_t times_at(const std::vector<int32_t>& list, int32_t level) {
    return number_at(list, static_cast<size_t>(level));
}

void count_gift(std::vector<int32_t>& list, int32_t level) {
    if (level < 0 || level > max_vip_lv()) return;
    const auto place = static_cast<size_t>(level);
    list.resize(std::max(list.size(), place + 1));
    ++list[place];
    events().raise(EVN_VIP_GIFT);
}

}  // namespace

int32_t Vip::getVipFreeNum(int32_t level) const { return told_ ? times_at(told_->mFreeList, level) : 0; }
int32_t Vip::getVipPaidNum(int32_t level) const { return told_ ? times_at(told_->mPaidList, level) : 0; }

bool Vip::has_free_gift(int32_t from, int32_t to) const {
    for (int32_t level = std::max(from, 1); level <= std::min(to, getVipLevel()); ++level) {
        if (getVipFreeNum(level) == 0) return true;
    }
    return false;
}

void Vip::sendVipDataMsg() const { JexSendMsgToS(JexMsgVipDataMsg{}); }

void Vip::hear(Node& world) {
    on_message(world, [this](const JexMsgVipDataMsgAck& data) {
        if (data.mRet == 0) setVipDate(data);
    });
    on_message(world, [this](const JexMsgVipGetRewMsgAck& taken) {
        if (taken.mRet == 0 && told_) count_gift(told_->mFreeList, taken.mLevel);
    });
    on_message(world, [this](const JexMsgVipBuyRewMsgAck& bought) {
        if (bought.mRet == 0 && told_) count_gift(told_->mPaidList, bought.mLevel);
    });
    world.listen(VIP_EXP_GET, [this] { checkIsUpLevel(); });
    // The first answer may be lost.
    const auto is_wanted = [this] { return told_ || get_modoule_openSt(SID_MIN_WANG); };
    keep_known(JexMsgVipDataMsg{}, {.only_if = is_wanted});
    when_stage_opens(world, SID_MIN_WANG, [this] { sendVipDataMsg(); });
}

void Vip::setVipDate(const JexMsgVipDataMsgAck& data) {
    told_ = data;
    points_ = data.mPoint;
    events().raise(EVN_VIP_DATA);
}

void Vip::checkIsUpLevel() {
    points_ = static_cast<int32_t>(get_battle_bag().get_my_unique_item(ITEM_VIP_EXP));
    const MallCsvVip* row = get_vip_data(getVipLevel());
    if (!row) return;
    if (points_ >= row->mNextExp && getVipLevel() < max_vip_lv()) return sendVipDataMsg();
    events().raise(EVN_VIP_DATA);
}

std::string getVipIconRes(int32_t level) {
    return "mall/vip/vipIcon_" + std::to_string(std::clamp(level / 5 + 1, 1, 5)) + ".png";
}
