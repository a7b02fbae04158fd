#pragma once

#include "base/owner.h"
#include "common/kit/pages.h"
#include "net/message_node.h"
#include "protocol/friends.h"

/// The lists of players that the friends' windows show. They are also the tabs of the management window, and the tags
/// under which their cards are asked for.
enum class M_TYPE : int32_t { ADD = 1, APPLY = 2, DELETE = 3, BLACKLIST = 4 };

inline constexpr EventKey<M_TYPE> FRIENDS_UPDATE{"FriendsUpdate"};  // this list, or its order, is another now

/// The friendship points of today.
struct FriendPoints {
    int32_t sendTime = 0, getTime = 0;  // given and taken
    int64_t pointNum = 0;               // in the bag

    int32_t sends_left() const;
    bool can_take() const;
};

/// The player's friends, who wants to become one, whom he could ask, and whom he never wants to hear of again.
class FriendsModel {
public:
    FriendsModel();

    const FriendPoints& getExtInfo() const { return points_; }
    const std::vector<FriendItemStruct>& getFriendList() const { return friends_; }  // who is online comes first
    const std::vector<int64_t>& getApplyList() const { return applications_; }
    const std::vector<ApplyItemStruct>& getRecomList() const { return recommended_; }
    std::vector<int64_t> players(M_TYPE list) const;

    bool isFriend(int64_t player) const;
    bool isBlack(int64_t player) const;
    bool is_full() const;
    std::string count_text() const;  // "12/50"
    bool points_wait() const;        // and may still be taken today

private:
    void hear_lists();
    void hear_changes();
    void take_applications(std::vector<int64_t> players);
    void take_header(const JxGetFriendsListMsgAck& header);
    void tell(M_TYPE list);
    void sortFriendList();

    FriendPoints points_;
    std::vector<FriendItemStruct> friends_;
    std::vector<int64_t> applications_, black_list_;
    std::vector<ApplyItemStruct> recommended_;
    Pages<FriendItemStruct> pages_;
    QvMsgNode replies_;
    Subscription cards_;
};

inline FriendsModel& get_friend_model() { return session().get<FriendsModel>(); }
