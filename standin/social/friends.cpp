// Friends: their points, applications both ways, the black list.

#include <algorithm>

#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/neighbours.h"
#include "standin/pages.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/social/social.h"
#include "tables/constant.h"
#include "tables/social/ids.h"

namespace {

constexpr size_t kFriendsOnAPage = 10, kRecommended = 6;
constexpr int64_t kThinksItOver = 20;  // seconds until a neighbour accepts
constexpr int64_t kBetweenVisits = 300;

bool lists(const std::vector<int64_t>& players, int64_t id) { return std::ranges::find(players, id) != players.end(); }

/// The server's side of the friends' windows.
class FriendDesk {
public:
    explicit FriendDesk(StandIn& servers) : servers_(servers), all_(servers.account.of<Friends>()) {}

    FriendItemStruct* find(int64_t id) const {
        const auto found = std::ranges::find(all_.list, id, &FriendItemStruct::mUid);
        return found == all_.list.end() ? nullptr : &*found;
    }
    bool is_full() const { return std::ssize(all_.list) >= get_const_value(FRIEND_MAX_NUM); }
    bool is_stranger(int64_t id) const { return !find(id) && !lists(all_.black_list, id); }
    bool unfriend(int64_t id) const {
        return std::erase_if(all_.list, [&](const FriendItemStruct& one) { return one.mUid == id; }) > 0;
    }

    Refusal give_point(int64_t id) const {
        FriendItemStruct* one = find(id);
        if (!one || one->mPointSendStatus != kPointsNotGiven) return REFUSED;
        if (all_.given_today >= get_const_value(FRIEND_SHIP_SEND_NUM)) return NO_TRIES_LEFT;
        ++all_.given_today;
        one->mPointSend = 1, one->mPointSendStatus = 0;
        did(servers_, Deed::FriendPointsGiven);
        return GRANTED;
    }

    Refusal take_point(int64_t id) const {
        FriendItemStruct* one = find(id);
        if (!one || one->mPointRecvStatus != POINTS_WAIT) return ALREADY_TAKEN;
        if (all_.taken_today >= get_const_value(FRIEND_GET_SHIP_NUM)) return NO_TRIES_LEFT;
        ++all_.taken_today;
        one->mPointRecvStatus = POINTS_TAKEN;
        change_item(servers_, FRI_R_ITEM, one->mPointRecv);
        did(servers_, Deed::FriendPointsTaken);
        return GRANTED;
    }

    JxGetRecommendListMsgAck recommend(const std::string& name, size_t from) const {
        JxGetRecommendListMsgAck some;
        const auto& people = neighbours(servers_.account);
        for (size_t i = 0; i < people.size() && some.mRecomList.size() < kRecommended; ++i) {
            const FriendsInfoStruct& one = people[(from + i) % people.size()];
            if (!is_stranger(one.mUid) || one.mStrNick.find(name) == std::string::npos) continue;
            some.mRecomList.push_back({one.mUid, lists(all_.applicants, one.mUid) + 2 * all_.asked.contains(one.mUid)});
        }
        return some;
    }

    void accept_applications() const {
        for (const auto& [id, since] : std::map(all_.asked)) {
            if (now_seconds() < since + kThinksItOver || is_full()) continue;
            befriend(servers_, id);
            servers_.push(JxAddFriendsMsgPush{id});
        }
    }

    /// A friend gives a point; every other time, somebody applies too.
    void visit(int64_t turn) const {
        const auto giver = std::ranges::find(all_.list, POINTS_NONE, &FriendItemStruct::mPointRecvStatus);
        if (giver != all_.list.end()) {
            giver->mPointRecv = 1, giver->mPointRecvStatus = POINTS_WAIT;
            servers_.push(JxUpdateShipPointMsgAck{giver->mUid, 1});
        }
        const int64_t id = kFirstNeighbour + turn / 2 * 7 % kNeighbours;
        if (turn % 2 != 0 || !is_stranger(id) || lists(all_.applicants, id)) return;
        all_.applicants.push_back(id);
        servers_.push(JxApplyMsgPush{id});
    }

private:
    StandIn& servers_;
    Friends& all_;
};

void answer_points(StandIn& servers, FriendDesk desk, Friends& all) {
    servers.on([&](const JxGetFriendsListMsg&) {
        const auto points = static_cast<int32_t>(count_held(servers.account, FRI_R_ITEM));
        servers.push(JxGetFriendsListMsgAck{0, points, all.given_today, all.taken_today});
        in_parts(all.list, kFriendsOnAPage, [&](std::vector<FriendItemStruct> some, ListPart part) {
            servers.push(JxRecvFriendsListMsgAck{part, std::move(some)});
        });
    });
    servers.on([desk](const JxSendFriendsShipMsg& ask) {
        return JxSendFriendsShipMsgAck{desk.give_point(ask.mDstUid), ask.mDstUid, 1};
    });
    servers.on([desk](const JxGetFriendsShipMsg& ask) {
        return JxGetFriendsShipMsgAck{desk.take_point(ask.mDstUid), ask.mDstUid, 1};
    });
    servers.on([desk, &all](const JxOneKeyFriendsShipMsg& ask) {
        JxOneKeyFriendsShipMsgAck done;
        for (const int64_t id : ask.mSendUidList) {
            if (desk.give_point(id) == GRANTED) done.mSendSuccUid.push_back(id);
        }
        for (const FriendItemStruct& one : all.list) {
            if (desk.take_point(one.mUid) == GRANTED) done.mRecvSuccUid.push_back(one.mUid);
        }
        done.mPointDelta = static_cast<int32_t>(done.mRecvSuccUid.size());
        return done;
    });
    on_new_day(servers, [&] {
        all.given_today = all.taken_today = 0;
        for (FriendItemStruct& one : all.list) one = {.mUid = one.mUid, .mPointSendStatus = kPointsNotGiven};
    });
}

void answer_applications(StandIn& servers, FriendDesk desk, Friends& all) {
    servers.on([desk, from = size_t{0}](const JxGetRecommendListMsg& ask) mutable {
        if (ask.mType == RECOMMEND_NEW) from += 11;
        return desk.recommend(ask.mStrNick, from);
    });
    servers.on([&, desk](const JxAddFriendsOpMsg& ask) {
        if (desk.is_full()) return JxAddFriendsOpMsgAck{TOO_MANY_FRIENDS};
        JxAddFriendsOpMsgAck done;
        for (const int64_t id : ask.mApplyList) {
            if (!desk.is_stranger(id) || !find_person(servers.account, id)) continue;
            all.asked.try_emplace(id, now_seconds());
            done.mSuccApplyList.push_back(id);
        }
        return done.mSuccApplyList.empty() ? JxAddFriendsOpMsgAck{REFUSED} : done;
    });
    servers.on([&](const JxGetApplyListMsg&) { return JxGetApplyListMsgAck{0, all.applicants}; });
    servers.on([&, desk](const JxAgreeApplyOpMsg& ask) {
        if (desk.is_full()) return JxAgreeApplyOpMsgAck{TOO_MANY_FRIENDS};
        JxAgreeApplyOpMsgAck done;
        for (const int64_t id : ask.mUidList) {
            const bool agreed = lists(all.applicants, id) && !desk.is_full();
            if (agreed) befriend(servers, id);
            done.mOpRetList.push_back({id, agreed ? 0 : 1});
        }
        return done;
    });
    servers.on([&](const JxIgnoreApplyOpMsg& ask) {
        for (const int64_t id : ask.mUidList) std::erase(all.applicants, id);
        return JxIgnoreApplyOpMsgAck{0, ask.mUidList};
    });
}

void answer_partings(StandIn& servers, FriendDesk desk, Friends& all) {
    servers.on([desk](const JxDeleteFriendFromList& ask) {
        return JxDeleteFriendFromListAck{desk.unfriend(ask.mFriUid) ? GRANTED : REFUSED, ask.mFriUid};
    });
    servers.on([&](const JxGetBlackListMsg&) { return JxGetBlackListMsgAck{0, all.black_list}; });
    servers.on([&, desk](const JxJoinBlackListMsg& ask) {
        if (lists(all.black_list, ask.mUid)) return JxJoinBlackListMsgAck{REFUSED, ask.mUid};
        desk.unfriend(ask.mUid);
        std::erase(all.applicants, ask.mUid);
        all.asked.erase(ask.mUid);
        all.black_list.push_back(ask.mUid);
        return JxJoinBlackListMsgAck{0, ask.mUid};
    });
    servers.on([&](const JxRemovePlayerFromListMsg& ask) {
        return JxRemovePlayerFromListMsgAck{std::erase(all.black_list, ask.mUid) > 0 ? GRANTED : REFUSED, ask.mUid};
    });
    servers.on([&](const JxReportPlayerMsg& report) {
        all.reports.push_back(report);
        return JxReportPlayerMsgAck{0, report.mUid};
    });
}

}  // namespace

void befriend(StandIn& servers, int64_t neighbour) {
    Friends& all = servers.account.of<Friends>();
    std::erase(all.applicants, neighbour);
    all.asked.erase(neighbour);
    all.list.push_back({.mUid = neighbour, .mPointSendStatus = kPointsNotGiven});
    did(servers, Deed::FriendMade);
}

void answer_friends(StandIn& servers) {
    Friends& all = servers.account.of<Friends>();
    const FriendDesk desk(servers);
    answer_points(servers, desk, all);
    answer_applications(servers, desk, all);
    answer_partings(servers, desk, all);

    servers.for_veteran([&] {
        for (int32_t i = 0; i < 12; ++i) {
            const bool has_given = i % 4 != 1;
            all.list.push_back(
                {kFirstNeighbour + i, has_given, has_given ? POINTS_WAIT : POINTS_NONE, 0, kPointsNotGiven});
        }
        all.applicants = {kFirstNeighbour + 14, kFirstNeighbour + 21, kFirstNeighbour + 25, kFirstNeighbour + 37};
    });
    on_tick(servers, [&servers, desk, next = int64_t{0}, turn = int64_t{0}]() mutable {
        if (!servers.account.of<ChatLog>().lively) return;
        desk.accept_applications();
        if (now_seconds() < next) return;
        if (std::exchange(next, now_seconds() + kBetweenVisits) != 0) desk.visit(++turn);
    });
}
