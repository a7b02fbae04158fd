// From the account to the gate of the game.

#include "protocol/login.h"
#include "net/heartbeat.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/server.h"

void answer_login(StandIn& servers) {
    Account& account = servers.account;
    const auto welcome = [&account] { return static_cast<int8_t>(account.login_result); };

    servers.on([=, &account](const JxMsgLoginCS& login) {
        return JxMsgLoginSC{.mRet = welcome(), .mUid = login.mUid, .mTokenStr = "game-" + login.mTokenStr};
    });
    servers.on([&account](const JxMsgHistorySvrCS& ask) {
        JxMsgHistorySvrSC mine{.mUid = ask.mUid};
        if (!account.nick.empty()) mine.mMySvrInf = {{account.server_id, account.level, account.nick}};
        return mine;
    });
    servers.on([&](const JxMsgSelectServiceCS& choice) {
        return JxMsgSelectServiceSC{.mRet = 1,
                                    .mUid = choice.mUid,
                                    .mRoleId = account.role_id,
                                    .mWholdId = choice.mWholdId,
                                    .mIpStr = servers.game_host,
                                    .mPort = servers.game_port};
    });
    servers.on([=, &servers, &account](const JxMsgLgnBlockCS&) {
        servers.open_account();
        did(servers, Deed::Login);
        return JxMsgLgnBlockSC{.mRet = welcome(),
                               .mNickName = account.nick,
                               .mRegist = 1,
                               .mPIcom = std::to_string(account.frame),
                               .mRoleTM = account.role_made};
    });
    servers.on([](const JxMsgHeartCS& beat) {
        return JxMsgHeartSC{
            .mKeepNum = beat.mKeepNum, .mPingMsec = beat.mPingMsec, .mServerTime = static_cast<int32_t>(now_seconds())};
    });
}
