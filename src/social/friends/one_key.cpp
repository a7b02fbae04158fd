#include "social/friends/one_key.h"

#include "base/game_text.h"

std::variant<JxOneKeyFriendsShipMsg, std::string> plan_one_key(const std::vector<FriendItemStruct>& friends,
                                                               const FriendPoints& today) {
    JxOneKeyFriendsShipMsg request;
    bool to_give = false, to_take = false;
    for (const FriendItemStruct& one : friends) {
        to_take |= one.mPointRecvStatus == POINTS_WAIT;
        if (one.mPointSendStatus != kPointsNotGiven) continue;
        to_give = true;
        if (std::ssize(request.mSendUidList) < today.sends_left()) request.mSendUidList.push_back(one.mUid);
    }
    if ((to_take && today.can_take()) || !request.mSendUidList.empty()) return request;
    if (to_give && to_take) return get_game_text(62200016, "有友情点可领取和赠送且友情点领取和赠送均达上限");
    if (to_take) return get_game_text(62200015, "只有友情点可领取（没有可赠送的友情点）且友情点领取达上限");
    if (to_give) return get_game_text(62200014, "只有友情点可赠送（没有可领取的友情点）且友情点赠送达上限");
    return get_game_text(62200017, "领取赠送次数已达上限");
}

std::string points_news(bool given, bool taken) {
    if (given && taken) return get_game_text(62200018, "有友情点可领取且有友情点可赠送");
    if (taken) return get_game_text(62200019, "只有友情点可领取且没达领取上限");
    return given ? get_game_text(62200013, "只有友情点可赠送且没达赠送上限") : "";
}
