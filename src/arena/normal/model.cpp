#include "arena/normal/model.h"

#include "common/hub/points.h"
#include "common/kit/toast.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "protocol/battle.h"
#include "protocol/point.h"
#include "tables/arena/ids.h"
#include "tables/constant.h"

namespace {

/// In place of the earlier ones, which may be last week's.
void take_opened_chests(const JexPointGet& points) {
    if (points.mPointKind != PKIND_ARENA) return;
    std::set<int32_t> opened;
    for (const PointReward& chest : points.mPointData) opened.insert(chest.mCfgID);
    if (std::exchange(claimed_point_rewards(PKIND_ARENA), opened) != opened) events().raise(BOX_STATE_STATE);
}

void take_opened_chest(const JexAwardGet& claim) {
    if (claim.mPointKind != PKIND_ARENA) return;
    if (claim.mRet != 0) return sendPointGet(PKIND_ARENA);  // another device may have been first
    if (claim.mPointList.empty()) return;
    if (claimed_point_rewards(PKIND_ARENA).insert(claim.mPointList.front()).second) events().raise(BOX_STATE_STATE);
}

}  // namespace

int32_t weekly_goal() { return get_const_whole(ARENA_NCHAL); }

void ArenaModel::hear(QvMsgNode& world) {
    world.on([this](const JxMsgArenaRst& arena) { take(arena); });
    world.on([this](const JxMsgABriefRst& brief) { take(brief); });
    world.on([this](const ArenSCJump& quick) { take(quick); });
    world.on([this](const JxMsgAUserRefreshRst& others) {
        if (others.mRet != 0) return;
        take_opponents(others.mPlayers);
        events().raise(NOR_PLAYER_UPDATE);
    });
    world.on([](const JxMsgABuyItemRst& bought) {
        if (bought.mRet == 0) events().raise(ITEM_NUM_UPDATE);
    });
    world.on([](const JxMsgBatAgainRst&) {});  // only a refusal is worth a word
    world.on([](const JexPointGet& points) { take_opened_chests(points); });
    world.on([](const JexAwardGet& claim) { take_opened_chest(claim); });
}

std::optional<RewardState> ArenaModel::getBoxDataById(int32_t chest) const {
    const PointCsv* row = get_point_data(chest);
    if (!row || row->mPointKind != PKIND_ARENA) return {};
    if (claimed_point_rewards(PKIND_ARENA).contains(chest)) return REWARD_TAKEN;
    return row->mPointGet <= areNNum ? REWARD_READY : REWARD_NOT_YET;
}

void ArenaModel::set_rankId(int32_t rank) {
    rankId = rank;
    events().raise(RANK_LIST_UPDATE);
}

bool ArenaModel::is_asked_for() const { return get_packet_mgr().is_under_way(JxMsgArenaReq::kId); }

void ArenaModel::sendArenaReq() const { JexSendMsgToS(JxMsgArenaReq{}); }

void ArenaModel::sendABriefReq() const { JexSendMsgToS(JxMsgABriefReq{}); }

void ArenaModel::ask_after_challenge() const {
    sendArenaReq();
    sendABriefReq();
    sendPointGet(PKIND_ARENA);
    JexSendMsgToS(JxMsgAUserRefreshReq{});
}

void ArenaModel::take(const JxMsgArenaRst& arena) {
    if (arena.mRet != 0) return;
    areNScore = arena.mWinPoint;
    areFreeNum = arena.mDFreeNum;
    areNNum = arena.mWChalNum;
    mAreJoin = arena.mJoinNum;
    take_opponents(arena.mPlayers);
    events().raise(ARENA_NOR_UPDATE);
}

void ArenaModel::take(const JxMsgABriefRst& brief) {
    if (brief.mRet != 0) return;
    rankId = brief.mRank;
    areNNum = brief.mWChalNum;
    sesEndTime = brief.mSesEndTime;
    mBatCnt = brief.mBatCnt;
    events().raise(ARENA_BRIEF_UPDATE);
    events().raise(ARENA_NOR_UPDATE);
}

void ArenaModel::take(const ArenSCJump& quick) const {
    if (quick.mResult != 0) return;
    ask_after_challenge();
    if (quick.mWinRlt == 0) show_tips_pop("挑战失败");
}

void ArenaModel::take_opponents(std::vector<ArenaUser> players) {
    arePlayers = std::move(players);
    std::ranges::stable_sort(arePlayers, std::greater(), &ArenaUser::mWinPoint);
}
