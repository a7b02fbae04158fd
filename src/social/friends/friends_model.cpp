#include "social/friends/friends_model.h"

#include <algorithm>
#include <limits>

#include "base/log.h"
#include "common/hub/player_cards.h"
#include "common/hub/red_dot.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/constant.h"
#include "tables/social/ids.h"
#include "tables/special_items.h"

namespace {

/// Smaller for whoever was online later; those without a card come last.
std::pair<int64_t, std::string_view> place_of_friend(const FriendItemStruct& one) {
    using Limits = std::numeric_limits<int64_t>;
    const FriendsInfoStruct* card = player_cards().find(one.mUid);
    if (!card) return {Limits::max(), {}};
    return {card->mOffLineTime <= 0 ? Limits::min() : -int64_t{card->mOffLineTime}, card->mStrNick};
}

}  // namespace

int32_t FriendPoints::sends_left() const { return std::max(0, get_const_whole(FRIEND_SHIP_SEND_NUM) - sendTime); }
bool FriendPoints::can_take() const { return getTime < get_const_whole(FRIEND_GET_SHIP_NUM); }

FriendsModel::FriendsModel() {
    hear_lists();
    hear_changes();
    cards_ = events().on(PLAYER_CARDS, [this](const CardNews& news) {
        if (!news.last || news.tag != static_cast<int32_t>(M_TYPE::DELETE)) return;
        sortFriendList();
        events().raise(FRIENDS_UPDATE, M_TYPE::DELETE);
    });
}

// What is known -------------------------------------------------------------------------------------------------------

std::vector<int64_t> FriendsModel::players(M_TYPE list) const {
    if (list == M_TYPE::APPLY) return applications_;
    if (list == M_TYPE::BLACKLIST) return black_list_;
    std::vector<int64_t> ids;
    if (list == M_TYPE::ADD) {
        std::ranges::transform(recommended_, std::back_inserter(ids), &ApplyItemStruct::mUid);
    } else {
        std::ranges::transform(friends_, std::back_inserter(ids), &FriendItemStruct::mUid);
    }
    return ids;
}

bool FriendsModel::isFriend(int64_t player) const {
    return std::ranges::find(friends_, player, &FriendItemStruct::mUid) != friends_.end();
}
bool FriendsModel::isBlack(int64_t player) const { return std::ranges::find(black_list_, player) != black_list_.end(); }
bool FriendsModel::is_full() const { return std::ssize(friends_) >= get_const_whole(FRIEND_MAX_NUM); }

std::string FriendsModel::count_text() const {
    return std::to_string(friends_.size()) + "/" + std::to_string(get_const_whole(FRIEND_MAX_NUM));
}

bool FriendsModel::points_wait() const {
    return points_.can_take() && std::ranges::any_of(friends_, [](const FriendItemStruct& one) {
               return one.mPointRecv > 0 && one.mPointRecvStatus == POINTS_WAIT;
           });
}

// What the server says ------------------------------------------------------------------------------------------------

void FriendsModel::hear_lists() {
    replies_.on([this](const JxGetFriendsListMsgAck& header) { take_header(header); });
    replies_.on([this](const JxRecvFriendsListMsgAck& page) {
        auto all = pages_.take(page.mState, page.mFriendsList);
        if (!all) return;
        friends_ = std::move(*all);
        sortFriendList();
        update_red_dot(RID_FRIEND_103004);
        tell(M_TYPE::DELETE);
    });
    replies_.on([this](const JxGetRecommendListMsgAck& list) {
        if (list.mRet != 0) return;
        recommended_ = list.mRecomList;
        tell(M_TYPE::ADD);
    });
    replies_.on([this](const JxGetApplyListMsgAck& list) {
        if (list.mRet != 0) return;
        take_applications(list.mApplyList);
    });
    replies_.on([this](const JxGetBlackListMsgAck& list) {
        if (list.mRet != 0) return;
        black_list_ = list.mBlackList;
        tell(M_TYPE::BLACKLIST);
    });
}

/// A change is confirmed without the list that it leaves, so that is asked for again: also when its window has closed,
/// and after a refusal, where another device or the friend may have been first.
void FriendsModel::hear_changes() {
    const auto after = [this]<class Reply, class... Lists>(Reply, Lists... lists) {
        replies_.on([=](const Reply& reply) {
            if (reply.mRet != 0) log_line(Reply::kName, "msg error ret = " + std::to_string(reply.mRet));
            (JexSendMsgToS(lists), ...);
        });
    };
    after(JxSendFriendsShipMsgAck{}, JxGetFriendsListMsg{});
    after(JxGetFriendsShipMsgAck{}, JxGetFriendsListMsg{});
    after(JxOneKeyFriendsShipMsgAck{}, JxGetFriendsListMsg{});
    after(JxDeleteFriendFromListAck{}, JxGetFriendsListMsg{});
    after(JxAgreeApplyOpMsgAck{}, JxGetFriendsListMsg{}, JxGetApplyListMsg{});
    after(JxIgnoreApplyOpMsgAck{}, JxGetApplyListMsg{});
    after(JxRemovePlayerFromListMsgAck{}, JxGetBlackListMsg{});
    replies_.on([this](const JxJoinBlackListMsgAck& reply) {
        if (reply.mRet != 0) return log_line(reply.kName, "msg error ret = " + std::to_string(reply.mRet));
        if (!isBlack(reply.mUid)) black_list_.push_back(reply.mUid);
        events().raise(FRIENDS_UPDATE, M_TYPE::BLACKLIST);
        if (std::ranges::count(applications_, reply.mUid) > 0) take_applications(applications_);
        if (isFriend(reply.mUid)) JexSendMsgToS(JxGetFriendsListMsg{});  // it has ended the friendship
    });

    replies_.on([](const JxApplyMsgPush&) {
        setRedDotState(RID_FRIEND_103003, true);
        JexSendMsgToS(JxGetApplyListMsg{});
    });
    replies_.on([](const JxUpdateShipPointMsgAck&) { setRedDotState(RID_FRIEND_103004, true); });
    // These show with the next list.
    replies_.on([](const JxAddFriendsMsgPush&) {});
    replies_.on([](const JxFriendsDeleteMsgPush&) {});
    replies_.on([](const JxFriendsPointMsgPush&) {});
    replies_.on([](const JxFriendsStateMsgPush&) {});
}

/// Whoever is on the black list asks in vain.
void FriendsModel::take_applications(std::vector<int64_t> players) {
    std::erase_if(players, [this](int64_t player) { return isBlack(player); });
    applications_ = std::move(players);
    update_red_dot(RID_FRIEND_103003);
    tell(M_TYPE::APPLY);
}

void FriendsModel::take_header(const JxGetFriendsListMsgAck& header) {
    if (header.mRet != 0) return log_line("FriendsModel", "Msg2002 :" + std::to_string(header.mRet));
    pages_.drop();
    points_ = {header.mSendTime, header.mGetTime, get_battle_bag().get_my_unique_item(FRI_R_ITEM)};
}

void FriendsModel::tell(M_TYPE list) {
    player_cards().renew(players(list), static_cast<int32_t>(list));
    events().raise(FRIENDS_UPDATE, list);
}

void FriendsModel::sortFriendList() { std::ranges::stable_sort(friends_, {}, place_of_friend); }
