#include "purchase/member_privilege.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/owner.h"
#include "base/times.h"
#include "common/hub/questions.h"
#include "common/kit/toast.h"
#include "player/events.h"
#include "protocol/mall.h"
#include "tables/purchase/chart.h"

namespace {

std::optional<MemberPrivilege>& member_privilege() { return session().get<std::optional<MemberPrivilege>>(); }

}  // namespace

const std::optional<MemberPrivilege>& getMemPrivilegeData() { return member_privilege(); }

int64_t getMemPrivilegeTime() {
    return member_privilege() ? std::max<int64_t>(member_privilege()->end - get_local_time(), 0) : 0;
}

void sendMemPrivilegeDataMsg() { JexSendMsgToS(JexMsgMemPrivilegeDataMsg{}); }

void hear_member_privilege(Node& world) {
    on_message(world, [](const JexMsgMemPrivilegeDataMsgAck& data) {
        if (data.mRet != 0) return;
        member_privilege() = {data.mType, data.mCardTime > 0 ? get_local_time() + data.mCardTime : 0,
                              data.mEndTime > 0};
        events().raise(EVN_MEM_PRIVILEGE);
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) {
        if (!is_product_of_kind(paid.mGiftId, PRODUCT_PRIVILEGE)) return;
        sendMemPrivilegeDataMsg();
        show_tips_pop(1430, "会员特权开通成功");
    });
    keep_known(JexMsgMemPrivilegeDataMsg{}, {.only_if = [] { return member_privilege().has_value(); }});
}
