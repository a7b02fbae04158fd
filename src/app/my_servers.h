#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "base/owner.h"
#include "protocol/login.h"

/// The servers on which the account has a role; `get_cur_svrid` says on which it is now.
class QvGmSvInfo {
public:
    void addMySvrDT(const std::vector<QvMySvrInf>& servers) {
        for (const QvMySvrInf& server : servers) mMySvrDT[server.mSvrID] = server;
    }
    const std::map<int32_t, QvMySvrInf>& getMySvrDT() const { return mMySvrDT; }

    /// Lets the player go to another server out of the game. The login puts in its list of servers.
    std::function<void()> change_server = [] {};

private:
    std::map<int32_t, QvMySvrInf> mMySvrDT;  // by id
};

inline QvGmSvInfo& GetMyGMSvr() { return session().get<QvGmSvInfo>(); }
