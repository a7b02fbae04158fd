#pragma once

#include "base/event.h"
#include "base/owner.h"
#include "protocol/relic_run_event.h"
#include "relic_run/model/pool.h"
#include "relic_run/model/progress.h"

/// The server's word on a room that was chosen or passed.
struct RoomNews {
    RoomAt at;
    RelicRoomState mState = CNY_ROOM_INIT;
    bool mReset = false;  // the server is behind: floors above it count no longer
    int32_t mRltOP = 0;
    std::string mInfo;
    bool mbCnyEnd = false;  // the run is cleared
};
struct RoomResultNews {
    RoomAt at;
    int32_t mRltOP = 0;
};

inline constexpr EventKey<> RELIC_RUN_UPDATE{"RelicRunUpdate"};  // rooms, prizes or the castle: look again
inline constexpr EventKey<RoomNews> EVN_MSG_748{"CustomCnyMsgRlt748"};
inline constexpr EventKey<RoomResultNews> EVN_MSG_758{"CustomCnyMsgRlt758"};
inline constexpr EventKey<bool> EVN_CNY_ENTRY{"CustomShowCnyEntry"};  // the map shows, or a battle covers it
inline constexpr EventKey<RoomAt> EVN_CNY_WIN{"CustomCnyResultWin"};
inline constexpr EventKey<> EVN_CNY_CLOSE_SEL{"CustomCnyCloseSel"};  // a choice has been accepted
inline constexpr EventKey<> EVN_CNY_REFNUM{"CustomCnyRefNum"};       // a room has brought items

/// What a room has brought that the player should see.
struct RoomGains {
    std::vector<std::vector<CfgCountPair>> items;  // a reward window for each list
    std::vector<QvYJCardCFG> cards;
};

enum class RunFault { None, NoMap, Broken };

/// One run, without any view: the way up, the castle, the cards, and what each of the server's replies does to them.
/// It is filled when its screen opens; screen, map and dialogs read it and use its verbs.
class RelicRun {
public:
    /// In place of all that it knew. Whoever waits across this compares the `number`.
    RunFault update_yij_data(const QvYJSvrInf& record, int32_t reset_flag = 0);
    int number() const { return number_; }

    const RunProgress& progress() const { return progress_; }
    const RunCastle& castle() const { return castle_; }
    const RunLevels& levels() const { return levels_; }
    const CardPool& pool() const { return pool_; }
    const std::vector<QvYJCardCFG>& get_all_help_crds() const { return mHelpCrd; }
    const std::vector<int64_t>& prizes() const { return mPrizeCrd; }  // one of them is to be chosen
    bool has_yj_prize() const { return !mPrizeCrd.empty(); }
    std::optional<QvYJCardCFG> prize_card(int64_t card) const;  // as it would join
    int32_t get_yj_map_id() const { return mMapID; }
    int32_t cave() const { return mCaveID; }
    int32_t free_revives() const { return mfreeNum; }
    int64_t resets_at() const { return mNxtOnTM; }
    bool can_fast_bat() const { return mJoinNum > 1; }
    bool try_close_yji() const { return mRstYJi == 0 && progress_.is_cleared(); }

    // Verbs that send
    void change_open_to_run(RoomAt at);  // the floor changes at once
    void ntf_server_field_pass(RoomAt at) const;
    void save_out_hero_hp(const std::vector<RelicCardHealth>& heroes);

    void set_castle_share(double share) { castle_.set_share_left(share); }

    // The replies
    void take(const QvYJSCCrdPol& part);
    void take(const QvYJSCHelpCrd& squad);
    void take(const QvYJSCCrdSelPol& offer);
    void take(const QvYJSCCardSel& choice);
    bool take(const QvYJSCBuyTicket& revive);  // false: refused
    RoomNews take(const QvYJSCFieldOP& reply);
    RoomGains apply_yij_events_param(const QvYJSCEvent& results);  // whatever its code says

private:
    struct Results;
    void send_field_op_msg(RelicRoomState operation, RoomAt at) const;

    int number_ = 0;
    RunProgress progress_;
    RunCastle castle_;
    RunLevels levels_;
    CardPool pool_;
    std::vector<QvYJCardCFG> mHelpCrd;
    std::vector<int64_t> mPrizeCrd;
    int32_t mRstYJi = 0, mMapID = 1, mCaveID = 0, mfreeNum = 0, mJoinNum = 0;
    int64_t mNxtOnTM = 0;
};

inline RelicRun& relic_run() { return session().get<RelicRun>(); }

// What the player has in his bag
int32_t yj_ticket_item();  // revives the castle
int64_t get_yj_tick_count();
int64_t get_yj_signed_count();  // stamps, which the run's shops take
