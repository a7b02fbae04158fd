// The calendar of the server: when it opened, and which events run.

#include "protocol/festival.h"
#include "protocol/good_gift.h"
#include "protocol/opening_chest.h"
#include "protocol/server_opening.h"
#include "protocol/small_activities.h"
#include "protocol/star_plan.h"
#include "protocol/week_card.h"
#include "standin/resets.h"
#include "standin/server.h"

namespace {

constexpr int kDayBegins = 4;  // o'clock
constexpr int32_t kStarPlanLasts = 5 * 86'400 + 3'600;

}  // namespace

void answer_events(StandIn& servers) {
    const Account& account = servers.account;

    servers.on([&](const JexMsgServerKFDataMsg&) {
        const int64_t day = NumberOfDaysInterval(account.server_opened, now_seconds(), kDayBegins);
        return JexMsgServerKFDataMsgAck{account.server_opened, static_cast<int32_t>(day)};
    });
    servers.on([](const JexMsgActKFQHOpMsg& ask) {
        return JexMsgActKFQHOpMsgAck{.mActID = ask.mActID, .mOp = ask.mOp, .mState = 1};
    });

    servers.on([](const CSPCAllSQ&) { return SCPCAllSQ{.mLeftSce = kStarPlanLasts, .mIsEnd = 1}; });
    servers.on(
        [&](const CSRnkUseGET&) { return SCRnkUseGET{.mRnkInf = {.mRnkId = 1, .mStartTime = account.server_opened}}; });

    servers.on([](const CSLumOneYREQ&) { return SCLumOneYREQ{{.mCode = FESTIVAL_OVER}}; });
    servers.on([](const CSLumGMShopREQ&) { return SCLumGMShopREQ{{.mCode = FESTIVAL_OVER}}; });
    servers.on([](const CSLumGiveGiftREQ&) { return SCLumGiveGiftREQ{{.mRet = FESTIVAL_OVER}}; });
    servers.on([](const CSLumChaosGift&) { return SCLumChaosGift{{.mRet = FESTIVAL_OVER}}; });
    servers.on([](const CSLumZKREQ& ask) { return SCLumZKREQ{{.mRet = FESTIVAL_OVER, .mWeekTpye = ask.mWeekTpye}}; });
}
